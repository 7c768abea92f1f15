// Rules for the online treasure hunt: a single treasure falls, is caught, may change hands, and is delivered.
#include "server/Referee.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace Dromvex::Server
{
using namespace Network;

static constexpr int TreasureStays = 20000; // ms until another treasure may replace one that nobody takes
static constexpr int WithoutAny = 40000;    // ms without a delivery until another client becomes master
static constexpr float RoadIsNear = 50;     // metres from a destroyed car to the road, where its treasure is dropped
static constexpr int EndDelay = 3000;       // ms, maximum time from the last delivery to the message that ends the game

class Hunt : public Referee
{
    using Referee::Referee;

    std::optional<Vector3> _treasure; // where the treasure lies or falls, if nobody carries it
    const Member* _carrier = nullptr;
    std::int64_t _lastChange = 0; // ms, when the treasure last fell or changed hands; 0: the next can fall at once
    Vector3 _landingSpot{0};      // where the last treasure lands; later drops don't change it
    std::int64_t _fallTime = 0;   // ms, when the treasure appeared; see HasLanded
    const Member* _lastDeliverer = nullptr;
    std::int64_t _lastDelivery = 0; // ms
    std::map<const Member*, int> _deliveries;
    bool _isLast = false; // the last delivery was made after the time was up
    bool _isOver = false;

    // Sets the state of the treasure: carried, lying somewhere, or neither.
    void Move(const Member* carrier, std::optional<Vector3> place, std::int64_t changed)
    {
        _carrier = carrier, _treasure = place, _lastChange = changed;
    }

    // A treasure that appears during the countdown only starts to fall when play begins.
    bool HasLanded(std::int64_t now) const
    {
        const double falls = std::min(double(now - _fallTime), _room.Played(now) * 1000);
        return falls + ClocksDiffer >= Gameplay::GameConfig::Round::TreasureFalls;
    }

    // Returns false if the car has jumped to its position. Without this check, a client could take every treasure by
    // claiming to be there.
    bool HasDriven(const Member& member) const { return member.track.HasDriven(_room.Map().starts); }
    bool IsHome(const Member& member, std::int64_t now) const
    {
        constexpr float near = 12; // metres; treasures never fall this close to a delivery point
        return std::ranges::any_of(_room.Map().homes,
                                   [&](Vector3 home) { return member.track.WasRecentlyNear(home, now, near); });
    }

    // The last position that the carrier has reported, or else where the treasure landed.
    Vector3 PlaceOfCarrier() const { return _carrier->lastCarState ? _carrier->car.Position.Value() : _landingSpot; }

    Recipients Judge(Member& sender, const MainParam& action, std::int64_t now) override
    {
        const bool carries = _carrier == &sender;
        const auto isSender = [&](const IntParam& driver) { return _room.At(driver.Value()) == &sender; };
        switch (action.ActionType())
        {
        case Type::HuntingSpawn:
            // After a while, the master may also replace a treasure that is carried.
            if (!_room.IsMaster(sender) || (_lastChange && now - _lastChange < (_carrier ? WithoutAny : TreasureStays)))
                return Nobody;
            _landingSpot = PointOf(As<HuntingSpawnParam>(action)), _fallTime = now;
            Move(nullptr, _landingSpot, now);
            return All;
        case Type::HuntingCatch:
            if (!_treasure || !HasLanded(now) || !sender.track.WasRecentlyNear(*_treasure, now) || !HasDriven(sender) ||
                !isSender(As<HuntingCatchParam>(action).DriverId))
                return Nobody;
            Move(&sender, {}, now);
            return All;
        case Type::HuntingOwnerChange:
        {
            const Member* const next = _room.At(As<HuntingOwnerChangeParam>(action).DriverId.Value());
            if (!carries || !next || !next->player)
                return Nobody;
            Move(next, {}, now);
            return Others;
        }
        case Type::HuntingDeathDrop:
        {
            const Vector3 place = PointOf(As<HuntingDeathDropParam>(action));
            if (!carries || !sender.track.WasRecentlyNear(place, now, RoadIsNear))
                return Nobody;
            Move(nullptr, place, now);
            return Others;
        }
        case Type::HuntingCollect:
            if (!carries || !isSender(As<HuntingCollectParam>(action).DriverId) || !IsHome(sender, now) ||
                !HasDriven(sender))
                return Nobody;
            Move(nullptr, {}, 0);
            _lastDeliverer = &sender, _lastDelivery = now, _isLast = _room.TimeLeft() <= 0;
            ++_deliveries[&sender];
            return All;
        case Type::HuntingEndGame: // the first delivery after the time is up ends the game
            if (_isOver || _lastDeliverer != &sender || now - _lastDelivery > EndDelay || _room.TimeLeft() >= 1)
                return Nobody;
            _isOver = true;
            return All;
        case Type::DriverFinishedGame:
        case Type::ServerFinishedGame:
            if (const IntParam& index = As<FinishedGameParam>(action).Index; isSender(index))
            {
                const auto result = std::make_shared<DriverFinishedGameParam>(); // deliveries as counted by the server
                result->Index.SetValue(index.Value()), result->Value.SetValue(float(_deliveries[&sender]));
                _room.Broadcast(result);
                sender.finished = now;
            }
            return Nobody;
        default:
            return Nobody;
        }
    }

    // Keeps the round going. A carrier whose game hangs, or who didn't drive to the treasure, loses it. If nobody
    // delivers for too long, another client becomes master: the current master may create no treasures, or only ones
    // that nobody can reach. The server itself ends the game if the last treasure isn't delivered, or if the client
    // that delivered it doesn't end the game.
    void Watch(std::int64_t now) override
    {
        constexpr int silent = 5000;    // ms
        constexpr float overtime = 120; // seconds; in most hunts, the last treasure is delivered within 20
        const bool isStuck = now - std::max(_room.MasterSince(), _lastDelivery) > WithoutAny;
        if (isStuck && _room.SetNextMaster(now) && !_carrier)
            _lastChange = 0;
        // A cheater can jump to the carrier and take the treasure by ramming.
        const bool jumps = _carrier && !HasDriven(*_carrier);
        if (_carrier && (jumps || now - _carrier->lastCarState > silent))
        {
            const Vector3 place = jumps ? _landingSpot : PlaceOfCarrier();
            Move(nullptr, place, _lastChange);
            const auto drop = std::make_shared<HuntingDeathDropParam>();
            SetPoint(*drop, place);
            _room.Broadcast(drop);
        }
        const bool isHome = _isLast && now - _lastDelivery > EndDelay;
        if ((isHome || _room.Played(now) > double(_room.Duration() + overtime)) && !std::exchange(_isOver, true))
            _room.Broadcast(std::make_shared<HuntingEndGameParam>());
    }

    void Leave(const Member& member) override
    {
        if (_carrier == &member)
            Move(nullptr, PlaceOfCarrier(), _lastChange);
    }
};

std::unique_ptr<Referee> HuntReferee(Room& room)
{
    return std::make_unique<Hunt>(room);
}
}
