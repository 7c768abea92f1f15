#include "server/Referee.h"

#include <algorithm>
#include <utility>

namespace Dromvex::Server
{
using namespace Network;

// Milliseconds.
static constexpr int UpdatePeriod = 33, RolesPeriod = 200, InfoPeriod = 1000;
static constexpr int MasterSilent = 1000;

Room::Room(const Settings& settings, MessageSender& messageSender, const OfferedMap& map, int duration,
           const std::vector<Player*>& players, std::int64_t now)
    : _settings(settings), _messageSender(messageSender), _map(map), _referee(Referees.at(map.mode)(*this)),
      _duration(60 * Gameplay::GameConfig::Round::Minutes.at(std::size_t(duration))),
      _laps(Gameplay::GameConfig::Round::Laps.at(std::size_t(duration))), _opened(now)
{
    for (Player* player : players)
    {
        player->room = this;
        _members.emplace_back(player, player->userId);
    }
    SendConfig(duration);
    SetMaster(&_members.front(), now);
}

Room::~Room() = default;

void Room::SendConfig(int duration)
{
    Client::RoomConfig config{{_map.id, _map.name, _map.prefix, duration}, {}};
    for (const Member& member : _members)
        config.Players.push_back({member.userId, member.player->name, member.player->vehicle});
    for (std::size_t i = 0; i < _members.size(); ++i)
    {
        config.Players[i].IsHero = true;
        RoomJoinedEvent event;
        event.RoomConfig.SetValue(Client::RoomConfigParser::Write(config));
        _messageSender.Send(*_members[i].player, event);
        config.Players[i].IsHero = false;
    }
}

Member& Room::Find(const Player& player)
{
    return *std::ranges::find(_members, &player, &Member::player);
}

Member* Room::At(int place)
{
    return place >= 0 && place < int(_members.size()) ? &_members[std::size_t(place)] : nullptr;
}

int Room::Present() const
{
    return int(std::ranges::count_if(_members, [](const Member& member) { return member.player != nullptr; }));
}

bool Room::IsOver(std::int64_t now) const
{
    constexpr int untilAllKnow = 10000; // ms; clients wait up to seven seconds for the results of the others
    return std::ranges::all_of(_members, [=](const Member& member)
                               { return !member.player || (member.finished && now - member.finished > untilAllKnow); });
}

void Room::SendToOthers(const Member* but, const INetworkOperation& operation)
{
    ForOthers(but, [&](const Member& member) { _messageSender.Send(*member.player, operation); });
}

void Room::Dismiss(Member& member)
{
    Player& player = *std::exchange(member.player, nullptr);
    player.room = nullptr;
    _messageSender.Disconnect(player);
}

void Room::Close()
{
    ForOthers(nullptr, [this](Member& member) { Dismiss(member); });
}

// ---------- Loading and start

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
        AnnounceMaster();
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
        Start(now); // nobody is ready: this ends the round
}

void Room::Start(std::int64_t now)
{
    _started = now;
    _nextUpdate = now + _members.front().userId % UpdatePeriod; // spreads the updates of all rooms over time
    StartRoundEvent event;
    event.StartRoundTimestamp.SetValue(now + StartDelay);
    std::vector<int> ids;
    ForOthers(nullptr,
              [&](Member& member)
              {
                  if (member.isReady)
                      return ids.push_back(member.userId);
                  Dismiss(member); // the others start without this player
              });
    event.SetActivePlayerIds(ids);
    SendToOthers(nullptr, event);
    if (!_master || !_master->player)
        SetMaster(nullptr, now);
    else
        AnnounceMaster();
}

void Room::Leave(Player& player, std::int64_t now)
{
    Member& member = Find(player);
    player.room = nullptr;
    member.player = nullptr;
    member.hasMoved = false;
    _referee->Leave(member);
    if (_started)
    {
        PlayerLeftRoomEvent event;
        event.PlayerId.SetValue(member.userId);
        SendToOthers(nullptr, event);
    }
    if (_master == &member)
        SetMaster(nullptr, now);
    if (!_started && !IsEmpty())
        StartWhenReady(now);
}

// ---------- Master

void Room::SetMaster(Member* member, std::int64_t now)
{
    if (!member) // choose the first player who hasn't left; once any player was ready, only ready ones
    {
        const auto next = std::find_if(_members.begin(), _members.end(),
                                       [&](const Member& one) { return one.player && (one.isReady || !_firstReady); });
        member = next == _members.end() ? nullptr : &*next;
    }
    _master = member;
    _masterSince = now;
    AnnounceMaster();
}

bool Room::SetNextMaster(std::int64_t now)
{
    if (!_master)
        return false;
    const std::size_t current = std::size_t(_master - _members.data());
    for (std::size_t i = 1; i < _members.size(); ++i)
        if (Member& next = _members[(current + i) % _members.size()]; IsResponding(next, now))
        {
            SetMaster(&next, now);
            return true;
        }
    return false;
}

bool Room::IsResponding(const Member& member, std::int64_t now)
{
    return member.player && now - member.lastClock < MasterSilent;
}

void Room::AnnounceMaster()
{
    if (!_master || !_master->player)
        return;
    SharedPlayerTypeEvent event;
    event.MasterName.SetValue(_master->player->name);
    for (const Member& member : _members)
        if (member.player)
        {
            event.Slave.SetValue(&member != _master);
            _messageSender.Send(*member.player, event);
        }
}

// ---------- Messages

void Room::Take(Player& player, const INetworkRequest& request, std::int64_t now)
{
    Member& member = Find(player);
    if (request.OperationCode() == Request::ReadyForRound)
        return GetReady(member, now);
    if (!_started) // clients send car states as soon as their level is loaded
        return;
    switch (request.OperationCode())
    {
    case Request::CarInfo:
        return TakeCar(member, static_cast<const CarInfoRequest&>(request).CarInfo, now);
    case Request::ObjectInfo:
        return TakeObject(member, static_cast<const ObjectInfoRequest&>(request).ObjectInfo, now);
    case Request::ActionInfo:
        return TakeAction(member, static_cast<const ActionInfoRequest&>(request).ActionInfo.GetMainParam(), now);
    case Request::RoundTime:
        return TakeClock(member, static_cast<const RoundTimerSetRequest&>(request), now);
    default:
        return _referee->Take(member, request, now);
    }
}

void Room::TakeCar(Member& member, const CarInfoParam& car, std::int64_t now)
{
    const std::int64_t time = PossibleTime(car.Timestamp.Value(), now);
    if (car.Id.Value() != member.userId || !car.IsSound() ||
        (member.lastCarState && time <= member.car.Timestamp.Value()))
        return;
    member.car = car;
    member.car.Timestamp.SetValue(time);
    member.hasMoved = true;
    member.lastCarState = now;
    member.track.Add(car.Position.Value(), time);
}

void Room::TakeClock(Member& member, const RoundTimerSetRequest& clock, std::int64_t now)
{
    member.lastClock = now;
    if (!IsMaster(member) || !std::isfinite(clock.Time.Value()))
        return;
    _timeLeft = _referee->HasClock() ? PossibleTimeLeft(clock.Time.Value(), now) : 0;
    RoundTimerGetEvent event;
    event.IsReliable = false;
    event.Time.SetValue(_timeLeft);
    event.Timestamp.SetValue(PossibleTime(clock.Timestamp.Value(), now));
    SendToOthers(&member, event);
}

void Room::TakeObject(Member& member, const ObjectInfoParam& object, std::int64_t now)
{
    const auto found = _objects.find(object.Id.Value());
    if (found == _objects.end() || found->second.owner != &member)
        return;
    found->second.state = object;
    found->second.state.Timestamp.SetValue(PossibleTime(object.Timestamp.Value(), now));
    found->second.hasMoved = true;
}

double Room::Played(std::int64_t now) const
{
    return double(now - _started - StartDelay - Gameplay::GameConfig::Round::Countdown) / 1000;
}

float Room::PossibleTimeLeft(float reported, std::int64_t now) const
{
    constexpr float differs = 2, // seconds between the clocks of clients
        start = 10;              // seconds by which the master's game may start late
    const float runs = _duration - float(Played(now));
    const float atLeast = std::clamp(runs - differs, 0.f, _duration);
    const float atMost = std::clamp(runs + start + _stood, 0.f, _duration);
    return std::clamp(reported, atLeast, atMost);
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
    _nextUpdate = std::max(_nextUpdate + UpdatePeriod, now); // don't make up for updates missed in a pause
    SendWorld();
    if (now >= _nextRoles)
    {
        _nextRoles = now + RolesPeriod; // repeated, because clients take the role themselves when they touch the ball
        const auto next = std::ranges::find_if(_members, [&](const Member& one) { return IsResponding(one, now); });
        if (_master && !IsResponding(*_master, now) && now - _masterSince >= MasterSilent && next != _members.end())
            SetMaster(&*next, now); // otherwise the clock would stop for everyone
        AnnounceMaster();
        _referee->Watch(now);
    }
}

// News for one player, split into messages that fit into one datagram, unless a single item is larger.
class News
{
public:
    News(MessageSender& messageSender, const Player& to, bool isReliable) : _messageSender(messageSender), _to(to)
    {
        _event.IsReliable = isReliable;
    }
    template <class Param>
    void Add(DynamicTypedArrayParam<Param> WorldUpdateEvent::* list, const Param& thing)
    {
        constexpr std::size_t most = Vek::Client::ReliableUdp::DatagramSize - 100; // leaves room for the headers
        const std::size_t size = _messageSender.SizeOf(thing);
        if (_size > 0 && _size + size > most)
            Send();
        (_event.*list).Params().push_back(thing);
        _size += size;
    }
    void Send()
    {
        _messageSender.Send(_to, _event);
        _event.CarsInfoParam.Params().clear(), _event.ObjectsInfoParam.Params().clear();
        _event.ActionsInfoParam.Params().clear();
        _size = 0;
    }
    bool IsEmpty() const { return _size == 0; }

private:
    MessageSender& _messageSender;
    const Player& _to;
    WorldUpdateEvent _event;
    std::size_t _size = 0; // bytes
};

void Room::SendWorld()
{
    for (Member& member : _members)
    {
        if (!member.player)
            continue;
        // Actions arrive in order. Car states don't have to wait for them.
        News reliable(_messageSender, *member.player, /*isReliable*/ true);
        for (const Action& action : std::exchange(member.actions, {}))
        {
            ActionInfoParam param;
            param.SetMainParam(action);
            reliable.Add(&WorldUpdateEvent::ActionsInfoParam, param);
        }
        if (!reliable.IsEmpty())
            reliable.Send();
        News unreliable(_messageSender, *member.player, /*isReliable*/ false);
        ForOthers(&member,
                  [&](const Member& other)
                  {
                      if (other.hasMoved)
                          unreliable.Add(&WorldUpdateEvent::CarsInfoParam, other.car);
                  });
        for (const auto& [id, object] : _objects)
            if (object.hasMoved && object.owner != &member)
                unreliable.Add(&WorldUpdateEvent::ObjectsInfoParam, object.state);
        unreliable.Send(); // even if nothing moves: it shows the client that the connection works
    }
    for (Member& member : _members)
        member.hasMoved = false;
    for (auto& [id, object] : _objects)
        object.hasMoved = false;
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
                  info.Ping.SetValue(
                      std::int16_t(std::min<std::int64_t>(_messageSender.RoundTrip(*member.player), most)));
                  info.LastCarInfoRecieved.SetValue(std::int16_t(std::min(now - member.lastCarState, most)));
                  info.ReadyForBattle.SetValue(member.isReady);
              });
    SendToOthers(nullptr, event);
}
}
