// A hunt online: one treasure at a time falls, is caught, changes hands and is brought home.
#include "server/Referee.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace Dromvex::Server
{
using namespace Network;

static constexpr int TreasureStays = 20000; // ms, before another one may fall in its place
static constexpr int WithoutAny = 40000;    // ms that nobody brings one home, until somebody else decides
static constexpr float RoadIsNear = 50;     // metres from a wreck: what it carried lies there
static constexpr int WordsLast = 3000;      // ms: what belongs together comes together

class Hunt : public Referee
{
    using Referee::Referee;

    std::optional<Vector3> _treasure; // where it lies, or falls
    const Member* _carrier = nullptr; // who has it
    std::int64_t _news = 0;           // ms, when it fell or changed hands; 0: the next one may fall at once
    Vector3 _fallen{0};               // where it came from the sky; nobody is at home there
    std::int64_t _falls = 0;          // ms, since when
    const Member* _winner = nullptr;  // who brought the last one home
    std::int64_t _broughtHome = 0;    // ms
    std::map<const Member*, int> _deliveries;
    bool _isLast = false; // the time was up by then
    bool _isOver = false;

    // It lies somewhere, or somebody has it, or there is none.
    void Move(const Member* carrier, std::optional<Vector3> place, std::int64_t news)
    {
        _carrier = carrier, _treasure = place, _news = news;
    }

    // None falls before play begins.
    bool HasLanded(std::int64_t now) const
    {
        const double falls = std::min(double(now - _falls), _room.Played(now) * 1000);
        return falls + ClocksDiffer >= Gameplay::GameConfig::Round::TreasureFalls;
    }

    // Whoever only says that he is there could take each treasure.
    bool HasDriven(const Member& member) const { return member.track.HasDriven(_room.Map().starts); }
    bool IsHome(const Member& member, std::int64_t now) const
    {
        constexpr float near = 12; // metres: a treasure never falls so close
        return std::ranges::any_of(_room.Map().homes,
                                   [&](Vector3 home) { return member.track.IsLatelyAt(home, now, near); });
    }

    // By his own word, if he has said any.
    Vector3 PlaceOfCarrier() const { return _carrier->heard ? _carrier->car.Position.Value() : _fallen; }

    Hearers Judge(Member& teller, const MainParam& told, std::int64_t now) override
    {
        const bool carries = _carrier == &teller;
        const auto isHis = [&](const IntParam& driver) { return _room.At(driver.Value()) == &teller; };
        switch (told.ActionType())
        {
        case Type::HuntingSpawn:
            if (!_room.IsMaster(teller) || (_news && now - _news < (_carrier ? WithoutAny : TreasureStays)))
                return Nobody;
            _fallen = PointOf(As<HuntingSpawnParam>(told)), _falls = now;
            Move(nullptr, _fallen, now);
            return All;
        case Type::HuntingCatch:
            if (!_treasure || !HasLanded(now) || !teller.track.IsLatelyAt(*_treasure, now) || !HasDriven(teller) ||
                !isHis(As<HuntingCatchParam>(told).DriverId))
                return Nobody;
            Move(&teller, {}, now);
            return All;
        case Type::HuntingOwnerChange:
        {
            const Member* const next = _room.At(As<HuntingOwnerChangeParam>(told).DriverId.Value());
            if (!carries || !next || !next->player)
                return Nobody;
            Move(next, {}, now);
            return Others;
        }
        case Type::HuntingDeathDrop:
        {
            const Vector3 place = PointOf(As<HuntingDeathDropParam>(told));
            if (!carries || !teller.track.IsLatelyAt(place, now, RoadIsNear))
                return Nobody;
            Move(nullptr, place, now);
            return Others;
        }
        case Type::HuntingCollect:
            if (!carries || !isHis(As<HuntingCollectParam>(told).DriverId) || !IsHome(teller, now) ||
                !HasDriven(teller))
                return Nobody;
            Move(nullptr, {}, 0);
            _winner = &teller, _broughtHome = now, _isLast = _room.TimeLeft() <= 0;
            ++_deliveries[&teller];
            return All;
        case Type::HuntingEndGame: // by the treasure that comes home after the time
            if (_isOver || _winner != &teller || now - _broughtHome > WordsLast || _room.TimeLeft() >= 1)
                return Nobody;
            _isOver = true;
            return All;
        case Type::DriverFinishedGame:
        case Type::ServerFinishedGame:
            if (const IntParam& index = As<FinishedGameParam>(told).Index; isHis(index))
            {
                const auto result = std::make_shared<DriverFinishedGameParam>(); // as all have heard of it
                result->Index.SetValue(index.Value()), result->Value.SetValue(float(_deliveries[&teller]));
                _room.Tell(result);
                teller.finished = now;
            }
            return Nobody;
        default:
            return Nobody;
        }
    }

    // Who has a game that hangs would keep the treasure for good, and somebody who only drives about with it, or
    // doesn't say that the last one is home, the end. And whoever decides about it could let none fall, or only where
    // nobody gets: he decides no longer.
    void Watch(std::int64_t now) override
    {
        constexpr int silent = 5000;    // ms
        constexpr float overtime = 120; // seconds: the last treasure was home within 20 in most hunts
        const bool isStuck = now - std::max(_room.MasterSince(), _broughtHome) > WithoutAny;
        if (isStuck && _room.SetNextMaster(now) && !_carrier)
            _news = 0;
        const bool jumps = _carrier && !HasDriven(*_carrier); // who is rammed by him loses it to him
        if (_carrier && (jumps || now - _carrier->heard > silent))
        {
            const Vector3 place = jumps ? _fallen : PlaceOfCarrier();
            Move(nullptr, place, _news);
            const auto drop = std::make_shared<HuntingDeathDropParam>();
            SetPoint(*drop, place);
            _room.Tell(drop);
        }
        const bool isHome = _isLast && now - _broughtHome > WordsLast;
        if ((isHome || _room.Played(now) > double(_room.Duration() + overtime)) && !std::exchange(_isOver, true))
            _room.Tell(std::make_shared<HuntingEndGameParam>());
    }

    void Leave(const Member& member) override
    {
        if (_carrier == &member)
            Move(nullptr, PlaceOfCarrier(), _news);
    }
};

std::unique_ptr<Referee> HuntReferee(Room& room)
{
    return std::make_unique<Hunt>(room);
}
}
