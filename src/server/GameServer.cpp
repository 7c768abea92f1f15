#include "server/GameServer.h"

#include "framework/core/Log.h"
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkOperationFactory.h"

#include <algorithm>
#include <openssl/sha.h>

namespace Dromvex::Server
{
using namespace Network;
using Gameplay::RoomType;

static constexpr int LargestId = 32767; // records store user ids in two bytes
static constexpr int MostFaults = 10;

static bool IsDeviceId(const std::string& text)
{
    constexpr std::size_t shortest = 16, longest = 64;
    const auto isPlain = [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '-' || c == '_'); };
    return text.size() >= shortest && text.size() <= longest && std::all_of(text.begin(), text.end(), isPlain);
}

// Names are inserted into other texts, so this removes line breaks and the brackets of tags, and limits the length.
static std::string CleanName(const std::string& name)
{
    constexpr int longest = 24; // characters
    std::string clean;
    int characters = 0;
    for (const char c : name)
    {
        const bool goesOn = (c & 0xC0) == 0x80; // continuation byte of a UTF-8 character
        if (!goesOn && ++characters > longest)
            break;
        if (goesOn || (static_cast<unsigned char>(c) >= ' ' && c != 127 && c != '<' && c != '>'))
            clean += c;
    }
    return clean.empty() ? "Player" : clean;
}

GameServer::GameServer(Settings settings)
    : _settings(std::move(settings)),
      _socket(Vek::Client::ReliableUdp::Listen(_settings.address, _settings.port, _settings.key, _settings.players)),
      _messageSender(*_socket), _isIdUsed(LargestId + 1),
      _matchMaker(_settings, _messageSender,
                  [this](const OfferedMap& map, int duration, const std::vector<Player*>& players)
                  { _rooms.emplace_back(_settings, _messageSender, map, duration, players, _now); })
{
}

GameServer::~GameServer() = default;

void GameServer::Update()
{
    _now = Vek::TimeInfo::LocalTimestamp();
    for (const auto& notice : _socket->Poll())
        Handle(notice);
    if (_now >= _nextLook)
    {
        _nextLook = _now + 100;
        DropUnauthenticated();
        _matchMaker.Tick(_now);
    }
    for (Room& room : _rooms)
        try
        {
            room.Tick(_now);
        }
        catch (const std::exception& error) // the other rounds continue
        {
            Vek::Log::Error(std::string("a round was ended by an error: ") + error.what());
            room.Close();
        }
    _rooms.remove_if([](const Room& room) { return room.IsEmpty(); });
    _socket->Flush();
}

void GameServer::Handle(const Vek::Client::ReliableUdp::Notice& notice)
{
    using Kind = Vek::Client::ReliableUdp::Notice::Kind;
    if (notice.kind == Kind::Connected)
        Connect(notice.peer);
    else if (notice.kind == Kind::Disconnected)
        Forget(notice.peer);
    else if (const auto player = _players.find(notice.peer); player != _players.end())
        Receive(*player->second, notice.data);
}

void GameServer::Finish()
{
    constexpr int longest = 15 * 60'000; // ms; otherwise a player who stays in a round could delay the end forever
    _isFinishing = true;
    _lastEnd = _now + longest;
    _socket->RejectNewPeers();
    for (const auto& [peer, player] : _players)
        if (!player->room)
            _messageSender.Disconnect(*player);
}

bool GameServer::IsDone() const
{
    const auto isOver = [this](const Room& room) { return room.IsOver(_now); };
    return _isFinishing && (std::ranges::all_of(_rooms, isOver) || _now > _lastEnd);
}

// ---------- Connections

void GameServer::Connect(Peer peer)
{
    auto player = std::make_unique<Player>();
    player->peer = peer;
    player->since = _now;
    _players[peer] = std::move(player);
}

void GameServer::Forget(Peer peer)
{
    const auto found = _players.find(peer);
    if (found == _players.end())
        return;
    Player& player = *found->second;
    LeaveAll(player);
    _isIdUsed[std::size_t(player.userId)] = false;
    std::erase_if(_logins, [&](const auto& login) { return login.second == &player; });
    _players.erase(found);
}

void GameServer::LeaveAll(Player& player)
{
    _matchMaker.Leave(player);
    if (player.room)
        player.room->Leave(player, _now);
}

void GameServer::DropUnauthenticated()
{
    for (const auto& [peer, player] : _players)
        if (!player->userId && !player->isLeaving && _now - player->since >= _settings.login)
            _messageSender.Disconnect(*player);
}

int GameServer::AssignId() // cycles through all ids, so that a released one is reused as late as possible
{
    do
        _lastId = _lastId % LargestId + 1;
    while (_isIdUsed[std::size_t(_lastId)]); // ends, because there are far fewer players than ids
    _isIdUsed[std::size_t(_lastId)] = true;
    return _lastId;
}

// ---------- Requests

void GameServer::Receive(Player& player, std::span<const std::uint8_t> data)
{
    BinaryCacheReader reader(data);
    try
    {
        while (!player.isLeaving && !reader.IsEndOfData())
        {
            const auto operation = NetworkOperationFactory().Deserialize(reader);
            if (!player.messages.Use(_now))
                return _messageSender.Disconnect(player);
            if (operation && operation->Type() == NetworkOperationType::Request)
                Take(player, static_cast<const INetworkRequest&>(*operation));
            else
                CountFault(player);
        }
    }
    catch (const std::exception& error) // the rest of the datagram can't be parsed
    {
        CountFault(player);
    }
}

void GameServer::CountFault(Player& player)
{
    if (++player.faults >= MostFaults)
        _messageSender.Disconnect(player);
}

void GameServer::Take(Player& player, const INetworkRequest& request)
{
    const std::uint8_t code = request.OperationCode();
    if (code >= Request::CarInfo && code <= Request::RoundTime) // these get no response
    {
        if (player.room)
            player.room->Take(player, request, _now);
        return;
    }
    if (code == Request::TimeSync)
        return player.userId ? SyncTime(player, static_cast<const TimeSyncRequest&>(request)) : CountFault(player);
    const auto response = NetworkOperationFactory().CreateResponse(request);
    const std::uint8_t error = CheckRequest(player, request);
    if (error != ErrorCode::NoError)
        response->SetErrorCode(error);
    _messageSender.Send(player, *response);

    // Respond first: Do() may disconnect the player, and nothing is sent after that.
    if (error == ErrorCode::NoError)
        Do(player, request);
}

std::uint8_t GameServer::CheckRequest(const Player& player, const INetworkRequest& request) const
{
    const auto check = [](bool isRight) { return isRight ? ErrorCode::NoError : ErrorCode::InvalidParam; };
    const std::uint8_t code = request.OperationCode();
    if (code == Request::ReturnToLobby) // allowed at any time, even twice
        return ErrorCode::NoError;
    if (code == Request::Auth)
        return check(!player.userId && IsDeviceId(static_cast<const AuthRequest&>(request).PlatformUid.Value()));
    if (!player.userId)
        return ErrorCode::UnknownError;
    switch (code)
    {
    case Request::JoinMatchMaker:
    {
        const RoomType mode = static_cast<const JoinMatchMakerRequest&>(request).BattleType.Value();
        return check(!player.room && !_isFinishing && _matchMaker.HasMaps(mode));
    }
    case Request::VoteMap:
    {
        const auto& vote = static_cast<const VoteMapRequest&>(request);
        return check(
            _matchMaker.MayVote(player, VoteMapRequest::VoteType(vote.CurrentType.Value()), vote.Value.Value()));
    }
    case Request::ChangeTeam: // no effect: teams are formed when the round starts
    {
        const int team = static_cast<const ChangeTeamRequest&>(request).DesiredTeam.Value();
        return check(player.group && (team == 0 || team == 1));
    }
    default:
        return ErrorCode::NoHandlerForOperationCode;
    }
}

void GameServer::Do(Player& player, const INetworkRequest& request)
{
    switch (request.OperationCode())
    {
    case Request::Auth:
        return LogIn(player, static_cast<const AuthRequest&>(request));
    case Request::JoinMatchMaker:
    {
        const auto& join = static_cast<const JoinMatchMakerRequest&>(request);
        player.name = CleanName(join.PlayerName.Value());
        player.vehicle.SetFromByteArray(join.VehicleConfig.Value());
        return _matchMaker.Join(player, join.BattleType.Value(), _now);
    }
    case Request::VoteMap:
    {
        const auto& vote = static_cast<const VoteMapRequest&>(request);
        return _matchMaker.Vote(player, VoteMapRequest::VoteType(vote.CurrentType.Value()), vote.Value.Value());
    }
    case Request::ReturnToLobby:
        LeaveAll(player);
        if (_isFinishing)
            _messageSender.Disconnect(player);
    }
}

void GameServer::LogIn(Player& player, const AuthRequest& request)
{
    const std::string& device = request.PlatformUid.Value();
    player.login.resize(SHA256_DIGEST_LENGTH);
    SHA256(reinterpret_cast<const unsigned char*>(device.data()), device.size(),
           reinterpret_cast<unsigned char*>(player.login.data()));
    // If an old client with this login is silent, its game has crashed or lost the connection: replace it. If it still
    // sends, the player has copied the profile to another machine: keep both, or they would disconnect each other
    // again and again.
    constexpr int silent = 1000; // ms
    const auto [first, last] = _logins.equal_range(player.login);
    for (auto known = first; known != last; ++known)
        if (_messageSender.Silence(*known->second) > silent)
        {
            LeaveAll(*known->second);
            _messageSender.Disconnect(*known->second);
        }
    _logins.emplace(player.login, &player);
    player.userId = AssignId();
    AuthEvent event;
    event.UserId.SetValue(player.userId);
    _messageSender.Send(player, event);
}

void GameServer::SyncTime(const Player& player, const TimeSyncRequest& request)
{
    TimeSyncResponse response;
    response.SetTemporaryIdentifier(request.TemporaryIdentifier());
    response.ServerTimestamp.SetValue(_now);
    _messageSender.Send(player, response);
    TimeSyncEvent event;
    event.ServerTimestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
    _messageSender.Send(player, event);
}
}
