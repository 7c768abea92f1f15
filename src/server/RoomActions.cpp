// Who may tell what in a round, and who hears it. A game decides only about its own player.
#include "server/Room.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace Dromvex::Server
{
using namespace Network;
using Type = ActionInfoParam::Type;
using MainParam = ActionInfoParam::MainParam;

static constexpr int GoalScene = 4500;      // ms: no second goal meanwhile
static constexpr int BallStays = 300;       // ms with whoever caught it first
static constexpr int TreasureStays = 20000; // ms, before another one may fall in its place
static constexpr float RoadIsNear = 50;     // metres from a wreck: what it carried lies there
static constexpr int WordsLast = 3000;      // ms: what belongs together comes together
static constexpr int ClocksDiffer = 1000;   // ms
static constexpr int MostObjects = 50;      // a level has a dozen barrels, numbered from 1

template <class Param>
static Vector3 PointOf(const Param& action)
{
    return {action.PointX.Value(), action.PointY.Value(), action.PointZ.Value()};
}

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

// What a hunter has brought home counts as all have heard of it.
static std::shared_ptr<MainParam> HuntResult(const FinishedGameParam& told, int deliveries)
{
    const auto result = std::make_shared<DriverFinishedGameParam>();
    result->Index.SetValue(told.Index.Value());
    result->Value.SetValue(float(deliveries));
    return result;
}

void Room::TakeAction(Member& member, Action action, std::int64_t now)
{
    if (!member.tells.Use(now) || !IsSound(*action) || TellerOf(*action).value_or(member.userId) != member.userId ||
        !IsAllowed(member, *action, now))
        return;
    const bool isFinish =
        action->ActionType() == Type::DriverFinishedGame || action->ActionType() == Type::ServerFinishedGame;
    if (_map.mode == Gameplay::RoomType::Hunting && isFinish)
        action = HuntResult(As<FinishedGameParam>(*action), member.deliveries);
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
    case Type::TeslaSplash:
    {
        const IntParam& victim = As<TeslaSplashParam>(action).ToCarId;
        return !victim.IsInitialized() || MayHurt(member, victim.Value(), now);
    }
    case Type::Checkpoint:
        return PassGate(member, As<CheckpointParam>(action), now);
    case Type::NonCarMessage:
    {
        const std::int64_t told = As<NonCarMessageParam>(action).Timestamp.Value();
        return PossibleTime(told, now + ClocksDiffer) == told;
    }
    case Type::Ability:
        return member.uses[std::size_t(As<AbilityParam>(action).PowerupId.Value())].Use(now);
    case Type::SendDamage:
        return MayHurt(member, As<SendDamageParam>(action).ToDamage.Value(), now);
    case Type::NonCarOwner:
        return OwnObject(As<NonCarOwnerParam>(action).ObjectId.Value(), place);
    case Type::FootballGoal:
        return isMaster && ScoreGoal(member, now);
    case Type::FootballCatch:
        return CatchBall(member, As<FootballCatchParam>(action).Driver.Value(), now);
    case Type::FootballKick: // somebody may have taken it from him meanwhile
        return _ballCarrier == place || (_ballCarrier < 0 && member.track.IsLatelyAt(_ball, now));
    case Type::FootballKickExplosion: // it would put the ball anywhere; games tell of their blasts in other ways
        return false;
    case Type::HuntingSpawn:
        if (!isMaster || (_treasureNews && now - _treasureNews < TreasureStays))
            return false;
        _treasureNews = now;
        _carrier = -1;
        _treasure = _fallen = PointOf(As<HuntingSpawnParam>(action));
        return true;
    case Type::HuntingCatch:
        if (!_treasure || !member.track.IsLatelyAt(*_treasure, now) ||
            As<HuntingCatchParam>(action).DriverId.Value() != place)
            return false;
        _treasure.reset();
        _treasureNews = now;
        _carrier = place;
        return true;
    case Type::HuntingDeathDrop:
        if (_carrier != place || !member.track.IsLatelyAt(PointOf(As<HuntingDeathDropParam>(action)), now, RoadIsNear))
            return false;
        _carrier = -1;
        _treasureNews = now;
        _treasure = PointOf(As<HuntingDeathDropParam>(action));
        return true;
    case Type::HuntingCollect:
        if (_carrier != place || As<HuntingCollectParam>(action).DriverId.Value() != place ||
            !member.track.IsLatelyAway(_fallen, now))
            return false;
        _carrier = -1;
        _treasureNews = 0;
        _lastCarrier = place, _broughtHome = now;
        ++member.deliveries;
        return true;
    case Type::HuntingEndGame: // by the treasure that comes home after the time
        return _lastCarrier == place && now - _broughtHome < WordsLast && _timeLeft < 1;
    case Type::HuntingOwnerChange:
    {
        const int next = As<HuntingOwnerChangeParam>(action).DriverId.Value();
        if (_carrier != place || next < 0 || next >= int(_members.size()) || !_members[std::size_t(next)].player)
            return false;
        _carrier = next;
        _treasureNews = now;
        return true;
    }
    case Type::DriverFinishedGame:
    case Type::ServerFinishedGame:
    {
        const int index = As<FinishedGameParam>(action).Index.Value();
        if (_map.mode == Gameplay::RoomType::Trashball) // both teams end at once, when the master says so
            return isMaster && index >= 0 && index < int(_members.size()) && _timeLeft < 1;
        return index == place && (_map.mode != Gameplay::RoomType::RegularRacing ||
                                  IsFinishTime(member, As<FinishedGameParam>(action).Value.Value(), now));
    }
    default:
        return true;
    }
}

double Room::Played(std::int64_t now) const
{
    return double(now - _started - StartDelay - Gameplay::GameConfig::Round::Countdown) / 1000;
}

// A race is won by time: by that of the last gate, or a later one for who did not get there.
bool Room::IsFinishTime(const Member& member, float playTime, std::int64_t now) const
{
    constexpr double differs = 0.2; // seconds
    return double(playTime) > Played(member.gateTime) - differs && double(playTime) < Played(now + ClocksDiffer);
}

// Clocks of games differ a little. A race has none; others stand still only for goals, and the kick-off after each.
float Room::TimeLeft(float told, std::int64_t now) const
{
    constexpr float differs = 2, start = 10, goal = 8; // seconds; cheers and a new kick-off take 7
    const float runs = _duration - float(Played(now));
    const float atLeast = std::clamp(runs - differs, 0.f, _duration);
    const float atMost = std::clamp(runs + start + goal * float(_goals), 0.f, _duration);
    return _map.mode == Gameplay::RoomType::RegularRacing ? 0 : std::clamp(told, atLeast, atMost);
}

// One after the other, when his car was there, and not sooner than a car gets there. One in between may be missing: the
// others count laps at the last one.
bool Room::PassGate(Member& member, const CheckpointParam& word, std::int64_t now) const
{
    const int count = int(_map.gates.size()), gate = word.CheckPointIndex.Value();
    const std::int64_t time = word.Timestamp.Value();
    if (gate >= count || time > now + ClocksDiffer || !member.track.IsAt(_map.gates[std::size_t(gate)], time))
        return false;
    if (member.lastGate >= 0)
    {
        const int steps = (gate - member.lastGate + count) % count;
        const float way = Distance(_map.gates[std::size_t(gate)], _map.gates[std::size_t(member.lastGate)]);
        if (steps < 1 || steps > 2 || float(time - member.gateTime) < way / Track::Fastest * 1000)
            return false;
    }
    member.lastGate = gate;
    member.gateTime = time;
    return true;
}

// Who has a game that hangs would keep the treasure for good, and somebody who only drives about with it, the end. And
// whoever decides about it could let none fall, or only where nobody gets: he decides no longer.
void Room::WatchHunt(std::int64_t now)
{
    constexpr int withoutAny = 40000, silent = 5000; // ms
    constexpr float overtime = 120;                  // seconds: the last treasure was home within 20 in most hunts
    const auto tell = [this](const Action& action)
    { ForOthers(nullptr, [&](Member& member) { member.actions.push_back(action); }); };
    const bool isStuck = _master && now - std::max(_masterSince, _broughtHome) > withoutAny;
    for (std::size_t i = 1; isStuck && i < _members.size(); ++i)
        if (Member& next = _members[(std::size_t(PlaceOf(*_master)) + i) % _members.size()]; Speaks(next, now))
        {
            SetMaster(&next, now);
            _treasureNews = 0;
            break;
        }
    if (_carrier >= 0 && now - _members[std::size_t(_carrier)].heard > silent)
    {
        const Member& gone = _members[std::size_t(_carrier)];
        _treasure = gone.heard ? gone.car.Position.Value() : _fallen;
        _carrier = -1;
        const auto drop = std::make_shared<HuntingDeathDropParam>();
        drop->PointX.SetValue(_treasure->x), drop->PointY.SetValue(_treasure->y), drop->PointZ.SetValue(_treasure->z);
        tell(drop);
    }
    if (Played(now) > double(_duration + overtime) && !std::exchange(_isOver, true))
        tell(std::make_shared<HuntingEndGameParam>());
}

// Nobody hits across the whole track.
bool Room::MayHurt(const Member& member, int victim, std::int64_t now) const
{
    constexpr float reach = 100; // metres: weapons aim at 30, but a barrel goes off when who lit it has driven on
    const auto hurt = std::ranges::find(_members, victim, &Member::userId);
    return hurt != _members.end() && hurt->track.IsLatelyNear(member.track, reach, now);
}

// A mine or a barrel belongs to whoever pushed it last.
bool Room::OwnObject(int id, int place)
{
    if (id < 0 || id >= MostObjects) // things that are nowhere must not take the places of the others
        return false;
    _objects[id].owner = place;
    return true;
}

bool Room::CatchBall(Member& member, int driver, std::int64_t now)
{
    const bool mayTell = driver == PlaceOf(member) || &member == _master;
    if (!mayTell || (_lastCatch && now - _lastCatch < BallStays) || driver < 0 || driver >= int(_members.size()) ||
        !_members[std::size_t(driver)].track.IsLatelyAt(_ball, now))
        return false;
    _lastCatch = now;
    _ballCarrier = driver;
    if (&member != _master)
        SetMaster(&member, now); // before the others hear of the catch: they are told to follow
    return true;
}

// The ball lies before a goal by what the others have seen, unless the teller's line stood still.
bool Room::ScoreGoal(const Member& teller, std::int64_t now)
{
    constexpr float nearest = 30; // metres from the middle; the lines lie at 42
    const float rolled = _ballSpeed * float(now - _ballSeen) / 1000;
    const bool isThere = Length(Flat(_ball)) + rolled > nearest || teller.track.HasGaps(now);
    if (now - _lastGoal < GoalScene || !isThere || !_goalsAllowed.Use(now))
        return false;
    _lastGoal = now;
    _ball = Vector3(0), _ballSpeed = 0;
    ++_goals;
    return true;
}
}
