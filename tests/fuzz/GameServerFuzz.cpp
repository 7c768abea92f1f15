// Damaged client messages for the game server, before and during a round.
#include "Fuzz.h"

#include "framework/core/Log.h"
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkOperationFactory.h"
#include "server/GameServer.h"

using namespace Dromvex;
using namespace Dromvex::Network;
using Gameplay::RoomType;

namespace
{
std::int64_t now = 0; // ms

const Server::Settings& Settings()
{
    static const Server::Settings settings{.port = 0,
                                           .key = "key",
                                           .maps = {{1, "Desert", RoomType::RegularRacing, "", {{0, 0, 9}, {1, 2, 3}}},
                                                    {2, "Field", RoomType::Trashball},
                                                    {3, "Basin", RoomType::Hunting}},
                                           .voteSeconds = 1};
    return settings;
}

template <class T>
FuzzInput Frame(std::function<void(T&)> fill)
{
    T request;
    request.SetTemporaryIdentifier(1);
    fill(request);
    BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
    NetworkOperationFactory().Serialize(writer, request);
    return {writer.Data().begin(), writer.Data().end()};
}

FuzzInput LogIn()
{
    return Frame<AuthRequest>(
        [](AuthRequest& request)
        {
            request.PlatformUid.SetValue("0123456789abcdef"), request.PlatformType.SetValue(PlatformType::Android);
            request.BillingType.SetValue(BillingType::NoBilling);
        });
}

std::vector<FuzzInput> Requests()
{
    RegisterMessages();
    return {LogIn(),
            Frame<JoinMatchMakerRequest>(
                [](auto& request)
                {
                    request.PlayerLevel.SetValue(1), request.PlayerName.SetValue("Ann");
                    request.VehicleConfig.SetValue(ByteArray(VehicleConfig::DataSize));
                    request.BattleType.SetValue(RoomType::Random);
                }),
            Frame<VoteMapRequest>([](auto& request) { request.CurrentType.SetValue(0), request.Value.SetValue(1); }),
            Frame<ChangeTeamRequest>([](auto& request) { request.DesiredTeam.SetValue(1); }),
            Frame<ReturnToLobbyRequest>([](auto&) {}),
            Frame<TimeSyncRequest>([](auto& request) { request.Timestamp.SetValue(5); })};
}

// One action of each type. Its fields are read from a sequence of the 32-bit integer 1.
std::vector<FuzzInput> AllActions()
{
    std::vector<FuzzInput> all;
    for (std::uint8_t type = 1; const auto action = ActionInfoParam::CreateMainParam(ActionInfoParam::Type(type));
         ++type)
    {
        std::vector<std::uint8_t> ones(200);
        for (std::size_t i = 0; i < ones.size(); i += 4)
            ones[i] = 1;
        BinaryCacheReader reader(ones);
        action->Params().Read(reader);
        all.push_back(Frame<ActionInfoRequest>([&](auto& request) { request.ActionInfo.SetMainParam(action); }));
    }
    return all;
}

std::vector<FuzzInput> Moves()
{
    RegisterMessages();
    std::vector<FuzzInput> moves = AllActions();
    moves.insert(
        moves.end(),
        {Frame<CarInfoRequest>(
             [](auto& request)
             {
                 auto& car = request.CarInfo;
                 car.Id.SetValue(1), car.Position.SetValue({1, 2, 3}), car.Rotation.SetValue({0, 90, 0});
                 car.LinearVelocity.SetValue({4, 0, 0}), car.AngularVelocity.SetValue({0, 1, 0});
                 car.Timestamp.SetValue(1), car.SetAcceleration(1), car.TargetSteeringAngle.SetValue(90);
             }),
         Frame<SharedObjectCollisionRequest>(
             [](auto& request)
             { request.Uid.SetValue(1), request.Collided.SetValue(true), request.Timestamp.SetValue(1); }),
         Frame<RoundTimerSetRequest>([](auto& request) { request.Time.SetValue(9), request.Timestamp.SetValue(1); })});
    return moves;
}
}

FUZZ(PlayersOutsideRounds, Requests)
{
    using Notice = Vek::Client::ReliableUdp::Notice;
    static Server::GameServer server(Settings());
    static const std::vector<std::uint8_t> logIn = LogIn();
    static Vek::Client::ReliableUdp::Peer peer = 1 << 20;
    server.Handle({Notice::Kind::Connected, ++peer, {}});
    if (peer % 4)
        server.Handle({Notice::Kind::Received, peer, logIn});
    server.Handle({Notice::Kind::Received, peer, {data.begin(), data.end()}});
    server.Handle({Notice::Kind::Disconnected, peer - 5, {}});
}

FUZZ(PlayersInARound, Moves)
{
    struct Round
    {
        std::unique_ptr<Vek::Client::ReliableUdp> socket = Vek::Client::ReliableUdp::Listen("127.0.0.1", 0, "key", 3);
        Server::MessageSender messageSender{*socket};
        Server::Player ann{.userId = 1}, ben{.userId = 2}, cat{.userId = 3};
        Server::Room room;
        explicit Round(const Server::OfferedMap& map) : room(Settings(), messageSender, map, 0, {&ann, &ben, &cat}, 0)
        {
            for (Server::Player* player : {&ann, &ben, &cat})
                room.Take(*player, ReadyForRoundRequest(), 0);
        }
    };
    static const auto& maps = Settings().maps; // one for each mode
    static Round rounds[] = {Round(maps[0]), Round(maps[1]), Round(maps[2])};
    now += 1;
    for (BinaryCacheReader reader(data); !reader.IsEndOfData();)
        if (const auto operation = NetworkOperationFactory().Deserialize(reader);
            operation && operation->Type() == NetworkOperationType::Request)
            for (Round& round : rounds)
                round.room.Take(round.ann, static_cast<const INetworkRequest&>(*operation), now);
    for (Round& round : rounds)
        round.room.Tick(now);
}
