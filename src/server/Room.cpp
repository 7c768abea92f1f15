#include "server/Room.h"

#include <algorithm>
#include <utility>

namespace Dromvex::Server
{
using namespace Network;

// Milliseconds.
static constexpr int UpdatePeriod = 33, RolesPeriod = 200, InfoPeriod = 1000;
static constexpr int MasterStays = 200, MasterSilent = 1000;

Room::Room(const Settings& settings, Post& post, const OfferedMap& map, int duration,
           const std::vector<Player*>& players, std::int64_t now)
    : _settings(settings), _post(post), _mode(map.mode), _opened(now)
{
    for (Player* player : players)
    {
        player->room = this;
        _members.push_back({player, player->userId});
    }
    SendConfig(map, duration);
    SetMaster(&_members.front(), now);
}

void Room::SendConfig(const OfferedMap& map, int duration)
{
    Client::RoomConfig config{{map.id, map.name, map.prefix, duration}, {}};
    for (const Member& member : _members)
        config.Players.push_back({member.userId, member.player->name, member.player->vehicle});
    for (std::size_t i = 0; i < _members.size(); ++i)
    {
        config.Players[i].IsHero = true;
        RoomJoinedEvent event;
        event.RoomConfig.SetValue(Client::RoomConfigParser::Write(config));
        _post.Send(*_members[i].player, event);
        config.Players[i].IsHero = false;
    }
}

Room::Member* Room::Find(const Player& player)
{
    const auto found =
        std::find_if(_members.begin(), _members.end(), [&](const Member& member) { return member.player == &player; });
    return found == _members.end() ? nullptr : &*found;
}

template <class Do>
void Room::ForOthers(const Member* but, Do action)
{
    for (Member& member : _members)
        if (member.player && &member != but)
            action(member);
}

void Room::SendToOthers(const Member* but, const INetworkOperation& operation)
{
    ForOthers(but, [&](const Member& member) { _post.Send(*member.player, operation); });
}

bool Room::IsEmpty() const
{
    return std::none_of(_members.begin(), _members.end(), [](const Member& member) { return member.player; });
}

// ---------- From the loading screen to the start

void Room::GetReady(Member& member, std::int64_t now)
{
    if (_started || member.isReady)
        return;
    member.isReady = true;
    if (!_firstReady)
    {
        _firstReady = now;
        SetMaster(&member, now);
    }
    else
        TellMaster();
    SendPlayersInfo(now);
    StartWhenReady(now);
}

void Room::StartWhenReady(std::int64_t now)
{
    bool allReady = true;
    ForOthers(nullptr, [&](const Member& member) { allReady = allReady && member.isReady; });
    if (_firstReady && (allReady || now - _firstReady >= _settings.othersReady))
        Start(now);
    else if (!_firstReady && now - _opened >= _settings.firstReady)
        Start(now); // without anybody: it ends
}

void Room::Start(std::int64_t now)
{
    _started = now;
    _nextUpdate = now + _members.front().userId % UpdatePeriod; // not all rooms at the same moment
    StartRoundEvent event;
    event.StartRoundTimestamp.SetValue(now + StartDelay);
    std::vector<int> ids;
    ForOthers(nullptr,
              [&](Member& member)
              {
                  if (member.isReady)
                      return ids.push_back(member.userId);
                  Player& late = *std::exchange(member.player, nullptr); // the others do without him
                  late.room = nullptr;
                  _post.Disconnect(late);
              });
    event.SetActivePlayerIds(ids);
    SendToOthers(nullptr, event);
    if (!_master || !_master->player)
        SetMaster(nullptr, now);
    else
        TellMaster();
}

void Room::Leave(Player& player, std::int64_t now)
{
    player.room = nullptr;
    Member* const member = Find(player);
    if (!member)
        return;
    member->player = nullptr;
    member->hasMoved = false;
    if (_carrier == PlaceOf(*member))
        _carrier = -1;
    if (_started)
    {
        PlayerLeftRoomEvent event;
        event.PlayerId.SetValue(member->userId);
        SendToOthers(nullptr, event);
    }
    if (_master == member)
        SetMaster(nullptr, now);
    if (!_started && !IsEmpty())
        StartWhenReady(now);
}

// ---------- Who decides about what belongs to nobody

void Room::SetMaster(Member* member, std::int64_t now)
{
    if (!member) // the first who is there
    {
        const auto next = std::find_if(_members.begin(), _members.end(),
                                       [&](const Member& one) { return one.player && (one.isReady || !_firstReady); });
        member = next == _members.end() ? nullptr : &*next;
    }
    _master = member;
    _masterSince = now;
    TellMaster();
}

void Room::TellMaster()
{
    if (!_master || !_master->player)
        return;
    SharedPlayerTypeEvent event;
    event.MasterName.SetValue(_master->player->name);
    for (const Member& member : _members)
        if (member.player)
        {
            event.Slave.SetValue(&member != _master);
            _post.Send(*member.player, event);
        }
}

// ---------- Messages

void Room::Take(Player& player, const INetworkRequest& request, std::int64_t now)
{
    Member* const member = Find(player);
    if (!member)
        return;
    if (request.OperationCode() == Request::ReadyForRound)
        return GetReady(*member, now);
    if (!_started) // games tell about their cars as soon as they have them
        return;
    const bool isMaster = member == _master;
    switch (request.OperationCode())
    {
    case Request::CarInfo:
        return TakeCar(*member, static_cast<const CarInfoRequest&>(request).CarInfo, now);
    case Request::ObjectInfo:
        return TakeObject(*member, static_cast<const ObjectInfoRequest&>(request).ObjectInfo, now);
    case Request::ActionInfo:
        return TakeAction(*member, static_cast<const ActionInfoRequest&>(request).ActionInfo.GetMainParam(), now);
    case Request::SharedObjectInfo:
        if (isMaster)
            PassOnBall(*member, static_cast<const SharedObjectInfoRequest&>(request).SharedObjectInfo, now);
        return;
    case Request::SharedObjectCollision:
        if (static_cast<const SharedObjectCollisionRequest&>(request).Collided.Value() && !isMaster &&
            now - _masterSince >= MasterStays)
            SetMaster(member, now);
        return;
    case Request::RoundTime:
        member->toldTime = now;
        if (const auto& clock = static_cast<const RoundTimerSetRequest&>(request);
            isMaster && std::isfinite(clock.Time.Value()))
        {
            _timeLeft = clock.Time.Value();
            RoundTimerGetEvent event;
            event.IsReliable = false;
            event.Time.SetValue(clock.Time.Value());
            event.Timestamp.SetValue(std::min(clock.Timestamp.Value(), now));
            SendToOthers(member, event);
        }
        return;
    }
}

void Room::TakeCar(Member& member, const CarInfoParam& car, std::int64_t now)
{
    const std::int64_t time = std::min(car.Timestamp.Value(), now); // nobody is ahead of the clock
    if (car.Id.Value() != member.userId || (member.heard && time <= member.car.Timestamp.Value()))
        return;
    member.car = car;
    member.car.Timestamp.SetValue(time);
    member.hasMoved = true;
    member.heard = now;
}

void Room::PassOnBall(const Member& master, const SharedObjectInfoParam& ball, std::int64_t now)
{
    const std::int64_t time = std::min(ball.Timestamp.Value(), now);
    if (time <= _ballSeen) // of before another one touched it
        return;
    _ballSeen = time;
    SharedObjectInfoEvent event;
    event.IsReliable = false;
    event.Slave.SetValue(true);
    SharedObjectInfoParam& state = event.SharedObjects.Params().emplace_back();
    state = ball;
    state.Timestamp.SetValue(time);
    SendToOthers(&master, event);
}

void Room::TakeObject(Member& member, const ObjectInfoParam& object, std::int64_t now)
{
    const auto found = _objects.find(object.Id.Value());
    if (found == _objects.end() || found->second.owner != PlaceOf(member))
        return;
    found->second.state = object;
    found->second.state.Timestamp.SetValue(std::min(object.Timestamp.Value(), now));
    found->second.hasMoved = true;
}

// ---------- Updates

void Room::Tick(std::int64_t now)
{
    if (!_started)
        StartWhenReady(now);
    if (now >= _nextInfo)
    {
        _nextInfo = now + InfoPeriod;
        SendPlayersInfo(now);
    }
    if (!_started || now < _nextUpdate)
        return;
    _nextUpdate = std::max(_nextUpdate + UpdatePeriod, now); // after a pause it doesn't make up for what it missed
    SendWorld();
    if (now >= _nextRoles)
    {
        _nextRoles = now + RolesPeriod; // games take the role for themselves when they touch the ball
        const auto speaks = [&](const Member& one) { return one.player && now - one.toldTime < MasterSilent; };
        if (const auto next = std::find_if(_members.begin(), _members.end(), speaks);
            _master && !speaks(*_master) && now - _masterSince >= MasterSilent && next != _members.end())
            SetMaster(&*next, now); // or the clock would stand still for all
        TellMaster();
    }
}

void Room::SendWorld()
{
    for (Member& member : _members)
    {
        if (!member.player)
            continue;
        SendActions(member);
        WorldUpdateEvent event; // also when nothing moves: it is the sign that the line stands
        event.IsReliable = false;
        ForOthers(&member,
                  [&](const Member& other)
                  {
                      if (other.hasMoved)
                          event.CarsInfoParam.Params().push_back(other.car);
                  });
        for (const auto& [id, object] : _objects)
            if (object.hasMoved && object.owner != PlaceOf(member))
                event.ObjectsInfoParam.Params().push_back(object.state);
        _post.Send(*member.player, event);
    }
    for (Member& member : _members)
        member.hasMoved = false;
    for (auto& [id, object] : _objects)
        object.hasMoved = false;
}

// They must arrive, and in order; a car's state must not wait for them.
void Room::SendActions(Member& member)
{
    constexpr std::size_t together = 3; // the largest have two kilobytes each
    for (std::size_t from = 0; from < member.actions.size(); from += together)
    {
        WorldUpdateEvent event;
        for (std::size_t i = from; i < std::min(from + together, member.actions.size()); ++i)
            event.ActionsInfoParam.Params().emplace_back().SetMainParam(member.actions[i]);
        _post.Send(*member.player, event);
    }
    member.actions.clear();
}

void Room::SendPlayersInfo(std::int64_t now)
{
    constexpr std::int64_t most = 32767;
    PlayersInRoomInfoEvent event;
    ForOthers(nullptr,
              [&](const Member& member)
              {
                  RoomPlayerInfoParam& info = event.PlayerInfo.Params().emplace_back();
                  info.PlayerId.SetValue(member.userId);
                  info.Ping.SetValue(std::int16_t(std::min<std::int64_t>(_post.RoundTrip(*member.player), most)));
                  info.LastCarInfoRecieved.SetValue(std::int16_t(std::min(now - member.heard, most)));
                  info.ReadyForBattle.SetValue(member.isReady);
              });
    SendToOthers(nullptr, event);
}
}
