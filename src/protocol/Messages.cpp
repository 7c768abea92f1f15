#include "protocol/Messages.h"

#include "framework/network/BufferedBinaryReader.h"
#include "framework/network/NetworkOperationFactory.h"

namespace Dromvex::Network
{
// Late messages are dropped, and lost ones aren't sent again.
static void MakeSequenced(INetworkOperation& operation)
{
    operation.IsReliable = false;
}

template <class... Params>
static void Add(INetworkOperation& operation, Params&... params)
{
    (operation.AddParam(params), ...);
}

AuthRequest::AuthRequest() : NetworkRequest(Request::Auth)
{
    Add(*this, PlatformUid, PlatformType, BillingType, SocialNetworkUid, SocialNetworkType, IsBot);
}

JoinMatchMakerRequest::JoinMatchMakerRequest() : NetworkRequest(Request::JoinMatchMaker)
{
    Add(*this, PlayerLevel, PlayerName, VehicleConfig, BattleType);
}

VoteMapRequest::VoteMapRequest() : NetworkRequest(Request::VoteMap)
{
    Add(*this, CurrentType, Value);
}

ChangeTeamRequest::ChangeTeamRequest() : NetworkRequest(Request::ChangeTeam)
{
    Add(*this, DesiredTeam);
}

CarInfoRequest::CarInfoRequest() : NetworkRequest(Request::CarInfo)
{
    MakeSequenced(*this);
    Add(*this, CarInfo);
}

ObjectInfoRequest::ObjectInfoRequest() : NetworkRequest(Request::ObjectInfo)
{
    MakeSequenced(*this);
    Add(*this, ObjectInfo);
}

ActionInfoRequest::ActionInfoRequest() : NetworkRequest(Request::ActionInfo)
{
    Add(*this, ActionInfo);
}

SharedObjectInfoRequest::SharedObjectInfoRequest() : NetworkRequest(Request::SharedObjectInfo)
{
    MakeSequenced(*this);
    Add(*this, SharedObjectInfo);
}

SharedObjectCollisionRequest::SharedObjectCollisionRequest() : NetworkRequest(Request::SharedObjectCollision)
{
    MakeSequenced(*this);
    Add(*this, Uid, Collided, Timestamp);
}

RoundTimerSetRequest::RoundTimerSetRequest() : NetworkRequest(Request::RoundTime)
{
    MakeSequenced(*this);
    Add(*this, Time, Timestamp);
}

TimeSyncRequest::TimeSyncRequest() : NetworkRequest(Request::TimeSync)
{
    Add(*this, Timestamp);
}

TimeSyncResponse::TimeSyncResponse() : NetworkResponse(Request::TimeSync)
{
    Add(*this, ServerTimestamp);
}

AuthEvent::AuthEvent() : NetworkEvent(Event::Auth)
{
    Add(*this, UserId);
}

RefreshMatchMakerEvent::RefreshMatchMakerEvent() : NetworkEvent(Event::RefreshMatchMaker)
{
    Add(*this, GroupInfo);
}

WorldUpdateEvent::WorldUpdateEvent() : NetworkEvent(Event::WorldUpdate)
{
    Add(*this, CarsInfoParam, ObjectsInfoParam, ActionsInfoParam);
}

RoomJoinedEvent::RoomJoinedEvent() : NetworkEvent(Event::RoomJoined)
{
    Add(*this, RoomConfig);
}

StartRoundEvent::StartRoundEvent() : NetworkEvent(Event::StartRound)
{
    Add(*this, StartRoundTimestamp, activePlayers);
}

std::vector<int> StartRoundEvent::ActivePlayerIds() const
{
    std::vector<int> ids;
    for (const IntParam& id : activePlayers.Params())
        ids.push_back(id.Value());
    return ids;
}

void StartRoundEvent::SetActivePlayerIds(const std::vector<int>& ids)
{
    activePlayers.SetParams({});
    for (const int id : ids)
        activePlayers.Params().emplace_back().SetValue(id);
}

PlayerLeftRoomEvent::PlayerLeftRoomEvent() : NetworkEvent(Event::PlayerLeftRoom)
{
    Add(*this, PlayerId);
}

SharedObjectInfoEvent::SharedObjectInfoEvent() : NetworkEvent(Event::SharedObjectUpdate)
{
    Add(*this, Slave, SharedObjects);
}

SharedPlayerTypeEvent::SharedPlayerTypeEvent() : NetworkEvent(Event::SharedPlayerType)
{
    Add(*this, Slave, MasterName);
}

PlayersInRoomInfoEvent::PlayersInRoomInfoEvent() : NetworkEvent(Event::PlayersInfo)
{
    Add(*this, PlayerInfo);
}

RoundTimerGetEvent::RoundTimerGetEvent() : NetworkEvent(Event::RoundTime)
{
    Add(*this, Time, Timestamp);
}

SyncPropertyEvent::SyncPropertyEvent() : NetworkEvent(Event::SyncProperty)
{
    Add(*this, PropertyId, PropertyValue);
}

std::optional<std::string> SyncPropertyEvent::StringValue() const
{
    if (PropertyValue.Value().empty())
        return {};
    return DecodeUTF8(PropertyValue.Value());
}

template <class T>
static T FirstBytes(const ByteArray& bytes)
{
    T value = 0;
    std::memcpy(&value, bytes.data(), std::min(bytes.size(), sizeof value));
    return value;
}

std::int32_t SyncPropertyEvent::IntValue() const
{
    return FirstBytes<std::int32_t>(PropertyValue.Value());
}

std::int16_t SyncPropertyEvent::ShortValue() const
{
    return FirstBytes<std::int16_t>(PropertyValue.Value());
}

std::uint8_t SyncPropertyEvent::ByteValue() const
{
    return FirstBytes<std::uint8_t>(PropertyValue.Value());
}

TimeSyncEvent::TimeSyncEvent() : NetworkEvent(Event::TimeSync)
{
    IsReliable = IsOrdered = false;
    Add(*this, ServerTimestamp);
}

void RegisterMessages()
{
    NetworkOperationFactory::Init<
        AuthRequest, JoinMatchMakerRequest, ReturnToLobbyRequest, VoteMapRequest, ChangeTeamRequest, CarInfoRequest,
        ObjectInfoRequest, ActionInfoRequest, ReadyForRoundRequest, SharedObjectInfoRequest,
        SharedObjectCollisionRequest, RoundTimerSetRequest, TimeSyncRequest, //
        AuthResponse, JoinMatchMakerResponse, ReturnToLobbyResponse, VoteMapResponse, ChangeTeamResponse,
        TimeSyncResponse, //
        AuthEvent, RefreshMatchMakerEvent, WorldUpdateEvent, RoomJoinedEvent, StartRoundEvent, PlayerLeftRoomEvent,
        SharedObjectInfoEvent, SharedPlayerTypeEvent, PlayersInRoomInfoEvent, RoundTimerGetEvent, KickOutEvent,
        SyncPropertyEvent, TimeSyncEvent>();
}
}
