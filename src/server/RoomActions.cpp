// Who may tell what in a round, and who hears it. A game decides only about its own player.
#include "server/Room.h"

#include <algorithm>
#include <optional>

namespace Dromvex::Server
{
using namespace Network;
using Type = ActionInfoParam::Type;
using MainParam = ActionInfoParam::MainParam;

static constexpr int GoalScene = 4500; // ms: no second goal meanwhile
static constexpr int BallStays = 300;  // ms with whoever caught it first
static constexpr int UsesASecond = 30;
static constexpr int WordsLast = 3000;          // ms: what belongs together comes together
static constexpr std::size_t MostObjects = 200; // all of them fit into one update

// The player in whose name it speaks, if in anybody's.
static std::optional<int> TellerOf(const MainParam& action)
{
    switch (action.ActionType())
    {
    case Type::TeslaSplash:
        return As<TeslaSplashParam>(action).DamageOwner.Value();
    case Type::Checkpoint:
        return As<CheckpointParam>(action).DriverId.Value();
    case Type::NonCarMessage:
        return As<NonCarMessageParam>(action).OwnerId.Value();
    case Type::NonCarOwner:
        return As<NonCarOwnerParam>(action).OwnerId.Value();
    case Type::DropEnter:
        return As<DropEnterParam>(action).PlayerId.Value();
    case Type::Ability:
        return As<AbilityParam>(action).PlayerId.Value();
    case Type::SendDamage:
        return As<SendDamageParam>(action).FromDamage.Value();
    case Type::Respawn:
        return As<RespawnParam>(action).PlayerId.Value();
    case Type::DamageReceived:
        return As<DamageReceivedParam>(action).PlayerId.Value();
    case Type::Death:
        return As<DeathParam>(action).PlayerId.Value();
    default:
        return {};
    }
}

void Room::TakeAction(Member& member, const Action& action, std::int64_t now)
{
    if (!IsSound(*action) || TellerOf(*action).value_or(member.userId) != member.userId ||
        !IsAllowed(member, *action, now))
        return;
    for (Member& other : _members)
        if (other.player && Hears(other, member, *action))
            other.actions.push_back(action);
}

bool Room::Hears(const Member& member, const Member& teller, const MainParam& action) const
{
    switch (action.ActionType())
    {
    case Type::SendDamage: // whom it hits, and nobody else: also the shooter himself
        return member.userId == As<SendDamageParam>(action).ToDamage.Value();
    case Type::FootballGoal: // of ball and treasure all believe the server alone, whoever tells it
    case Type::FootballCatch:
    case Type::HuntingSpawn:
    case Type::HuntingCatch:
    case Type::HuntingCollect:
    case Type::HuntingEndGame:
    case Type::NonCarOwner: // of two who take a thing at once, all name the second
    case Type::DriverFinishedGame:
    case Type::ServerFinishedGame:
        return true;
    case Type::DamageReceived: // a death counts for all in the same order
        return &member != &teller || As<DamageReceivedParam>(action).HealthValue.Value() <= 0;
    default:
        return &member != &teller;
    }
}

bool Room::IsAllowed(Member& member, const MainParam& action, std::int64_t now)
{
    const bool isMaster = &member == _master;
    const int place = PlaceOf(member);
    switch (action.ActionType())
    {
    case Type::Ability: // no car has three weapons that need more
    case Type::SendDamage:
        if (now - member.second >= 1000)
            member.second = now, member.uses = 0;
        return ++member.uses <= UsesASecond;
    case Type::NonCarOwner:
        return OwnObject(As<NonCarOwnerParam>(action).ObjectId.Value(), place);
    case Type::FootballGoal:
        if (!isMaster || (_lastGoal && now - _lastGoal < GoalScene))
            return false;
        _lastGoal = now;
        return true;
    case Type::FootballCatch:
        return CatchBall(member, As<FootballCatchParam>(action).Driver.Value(), now);
    case Type::FootballKick: // somebody may have taken it from him meanwhile
        return _ballCarrier < 0 || _ballCarrier == place;
    case Type::HuntingSpawn:
        if (isMaster)
            _carrier = -1;
        return isMaster;
    case Type::HuntingCatch:
        if (_carrier >= 0 || As<HuntingCatchParam>(action).DriverId.Value() != place)
            return false;
        _carrier = place;
        return true;
    case Type::HuntingDeathDrop:
        return _carrier == place && (_carrier = -1, true);
    case Type::HuntingCollect:
        if (_carrier != place)
            return false;
        _carrier = -1;
        _lastCarrier = place, _broughtHome = now;
        return true;
    case Type::HuntingEndGame: // by the treasure that comes home after the time
        return _lastCarrier == place && now - _broughtHome < WordsLast && _timeLeft < 1;
    case Type::HuntingOwnerChange:
    {
        const int next = As<HuntingOwnerChangeParam>(action).DriverId.Value();
        if (_carrier != place || next < 0 || next >= int(_members.size()) || !_members[std::size_t(next)].player)
            return false;
        _carrier = next;
        return true;
    }
    case Type::DriverFinishedGame:
    case Type::ServerFinishedGame:
    {
        const int index = As<FinishedGameParam>(action).Index.Value();
        if (_mode == Gameplay::RoomType::Trashball) // both teams end at once, when the master says so
            return isMaster && index >= 0 && index < int(_members.size());
        return index == place &&
               (_mode != Gameplay::RoomType::RegularRacing || IsNow(As<FinishedGameParam>(action).Value.Value(), now));
    }
    default:
        return true;
    }
}

// A race is won by time, so nobody may name another one than that of the server's clock. His word can be late.
bool Room::IsNow(float playTime, std::int64_t now) const
{
    constexpr double latest = 6, ahead = 1; // seconds; who is silent for longer is out
    const double played = double(now - _started - StartDelay - Gameplay::GameConfig::Round::Countdown) / 1000;
    return playTime > played - latest && playTime < played + ahead;
}

// A mine or a barrel belongs to whoever pushed it last.
bool Room::OwnObject(int id, int place)
{
    const auto found = _objects.find(id);
    if (found == _objects.end() && _objects.size() >= MostObjects)
        return false;
    _objects[id].owner = place;
    return true;
}

bool Room::CatchBall(Member& member, int driver, std::int64_t now)
{
    const bool mayTell = driver == PlaceOf(member) || &member == _master;
    if (!mayTell || (_lastCatch && now - _lastCatch < BallStays))
        return false;
    _lastCatch = now;
    _ballCarrier = driver;
    if (&member != _master)
        SetMaster(&member, now); // before the others hear of the catch: they are told to follow
    return true;
}
}
