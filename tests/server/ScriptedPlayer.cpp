#include "ScriptedPlayer.h"

using namespace Dromvex;
using namespace Dromvex::Network;

void ScriptedPlayer::Update()
{
    using Kind = Vek::Client::ReliableUdp::Notice::Kind;
    for (const auto& notice : _socket->Poll())
    {
        if (notice.kind == Kind::Connected)
            isConnected = true, _server = notice.peer;
        if (notice.kind == Kind::Disconnected)
            isOut = true;
        if (notice.kind != Kind::Received)
            continue;
        BinaryCacheReader reader(notice.data);
        while (!reader.IsEndOfData())
            received.push_back(NetworkOperationFactory().Deserialize(reader));
    }
}

void ScriptedPlayer::Send(INetworkRequest& request)
{
    request.SetTemporaryIdentifier(++_identifier);
    BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
    NetworkOperationFactory().Serialize(writer, request);
    _socket->Send(_server, writer.Data(),
                  Vek::Client::UdpSocket::GetSendOptions(request.IsReliable, request.IsOrdered));
}

void ScriptedPlayer::SendBytes(std::span<const std::uint8_t> bytes)
{
    _socket->Send(_server, bytes, Vek::Client::Delivery::ReliableOrdered);
}

void ScriptedPlayer::Tell(std::shared_ptr<ActionInfoParam::MainParam> action)
{
    ActionInfoRequest request;
    request.ActionInfo.SetMainParam(std::move(action));
    Send(request);
}

void ScriptedPlayer::LogIn()
{
    AuthRequest request;
    request.PlatformUid.SetValue(device);
    request.PlatformType.SetValue(PlatformType::Android);
    request.BillingType.SetValue(BillingType::NoBilling);
    Send(request);
}

void ScriptedPlayer::Join(Gameplay::RoomType mode)
{
    JoinMatchMakerRequest request;
    request.PlayerLevel.SetValue(1);
    request.PlayerName.SetValue("<b>" + device.substr(0, 3) + "\n");
    ByteArray vehicle(VehicleConfig::DataSize, 255);
    std::fill_n(vehicle.begin(), 19, std::uint8_t(device[0])); // so that tests recognise this player's loadout
    request.VehicleConfig.SetValue(vehicle);
    request.BattleType.SetValue(mode);
    Send(request);
}

void ScriptedPlayer::Vote(VoteMapRequest::VoteType type, int value)
{
    VoteMapRequest request;
    request.CurrentType.SetValue(std::uint8_t(type));
    request.Value.SetValue(std::int16_t(value));
    Send(request);
}

void ScriptedPlayer::Drive(std::int64_t time, Vector3 place)
{
    CarInfoRequest request;
    CarInfoParam& car = request.CarInfo;
    car.Id.SetValue(Id());
    car.Position.SetValue(place);
    car.Rotation.SetValue({0, 90, 0});
    car.LinearVelocity.SetValue({4, 0, 0});
    car.AngularVelocity.SetValue({0, 1, 0});
    car.Timestamp.SetValue(time);
    car.SetAcceleration(-1);
    car.TargetSteeringAngle.SetValue(90);
    Send(request);
}

std::vector<std::shared_ptr<ActionInfoParam::MainParam>> ScriptedPlayer::Actions() const
{
    std::vector<std::shared_ptr<ActionInfoParam::MainParam>> actions;
    for (const auto& update : All<WorldUpdateEvent>())
        for (const ActionInfoParam& action : update->ActionsInfoParam.Params())
            actions.push_back(action.GetMainParam());
    return actions;
}

int ScriptedPlayer::Id() const
{
    const auto event = Last<AuthEvent>();
    return event ? event->UserId.Value() : 0;
}

std::optional<Client::MatchMakerModel> ScriptedPlayer::Group() const
{
    const auto event = Last<RefreshMatchMakerEvent>();
    return event ? Client::MatchMakerParser::ParseMatchMakerGroupInfo(event->GroupInfo.Value()) : std::nullopt;
}

bool ScriptedPlayer::IsSlave() const
{
    const auto event = Last<SharedPlayerTypeEvent>();
    return event && event->Slave.Value();
}
