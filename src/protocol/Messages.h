#pragma once
// All messages between the game and its server: requests, responses and events. Members are in wire order.
// To add one, add its code to Request or Event, its class below, and the class to the list in RegisterMessages. After
// any change in this file, raise the number in Version.h, because older games and servers can't read the new format.
// Single events in a round, such as a hit or a goal, don't need a message of their own: see ActionInfoParam.h.
#include "framework/network/NetworkOperation.h"
#include "protocol/ActionInfoParam.h"

namespace Dromvex::Network
{
struct Request
{
    enum OperationCode : std::uint8_t
    {
        Auth = 0,
        JoinMatchMaker = 50,
        ReturnToLobby = 51,
        VoteMap = 52,
        ChangeTeam = 53,
        CarInfo = 100, // 100 to 106 get no response
        ObjectInfo = 101,
        ActionInfo = 102,
        ReadyForRound = 103,
        SharedObjectInfo = 104,
        SharedObjectCollision = 105,
        RoundTime = 106,
        TimeSync = 200
    };
};

struct Event
{
    enum OperationCode : std::uint8_t
    {
        Auth = 0,
        RefreshMatchMaker = 50,
        WorldUpdate = 100,
        RoomJoined = 101,
        StartRound = 102,
        PlayerLeftRoom = 103,
        SharedObjectUpdate = 104,
        SharedPlayerType = 105,
        PlayersInfo = 106,
        RoundTime = 107,
        KickOut = 200,
        SyncProperty = 201,
        TimeSync = 202
    };
};

void RegisterMessages(); // call it before the first connection

// Requests

struct AuthRequest : NetworkRequest<AuthRequest>
{
    StringParam PlatformUid; // identifies and authenticates the player on this server: keep it secret
    PlatformTypeParam PlatformType;
    BillingTypeParam BillingType;
    StringParam SocialNetworkUid{Optional};
    SocialNetworkTypeParam SocialNetworkType{Optional};
    BoolParam IsBot{Optional};
    AuthRequest();
};

struct JoinMatchMakerRequest : NetworkRequest<JoinMatchMakerRequest>
{
    ShortParam PlayerLevel;
    StringParam PlayerName;
    FixedByteArrayParam VehicleConfig{Dromvex::VehicleConfig::DataSize, Required};
    RoomTypeParam BattleType;
    JoinMatchMakerRequest();
};

struct ReturnToLobbyRequest : NetworkRequest<ReturnToLobbyRequest>
{
    ReturnToLobbyRequest() : NetworkRequest(Request::ReturnToLobby) {}
};

struct VoteMapRequest : NetworkRequest<VoteMapRequest>
{
    enum class VoteType : std::uint8_t
    {
        Map = 0,
        Duration = 1
    };
    ByteParam CurrentType;
    ShortParam Value; // map id, or index of the duration
    VoteMapRequest();
};

struct ChangeTeamRequest : NetworkRequest<ChangeTeamRequest>
{
    ShortParam DesiredTeam;
    ChangeTeamRequest();
};

struct CarInfoRequest : NetworkRequest<CarInfoRequest>
{
    CarInfoParam CarInfo;
    CarInfoRequest();
};

struct ObjectInfoRequest : NetworkRequest<ObjectInfoRequest>
{
    ObjectInfoParam ObjectInfo;
    ObjectInfoRequest();
};

struct ActionInfoRequest : NetworkRequest<ActionInfoRequest>
{
    ActionInfoParam ActionInfo;
    ActionInfoRequest();
};

struct ReadyForRoundRequest : NetworkRequest<ReadyForRoundRequest>
{
    ReadyForRoundRequest() : NetworkRequest(Request::ReadyForRound) {}
};

struct SharedObjectInfoRequest : NetworkRequest<SharedObjectInfoRequest>
{
    SharedObjectInfoParam SharedObjectInfo;
    SharedObjectInfoRequest();
};

struct SharedObjectCollisionRequest : NetworkRequest<SharedObjectCollisionRequest>
{
    ByteParam Uid;
    BoolParam Collided; // false when the car loses contact
    TimeParam Timestamp;
    SharedObjectCollisionRequest();
};

struct RoundTimerSetRequest : NetworkRequest<RoundTimerSetRequest>
{
    FloatParam Time; // seconds left on the round clock
    TimeParam Timestamp;
    RoundTimerSetRequest();
};

struct TimeSyncRequest : NetworkRequest<TimeSyncRequest>
{
    TimeParam Timestamp;
    TimeSyncRequest();
};

// Responses

template <std::uint8_t code>
struct PlainResponse : NetworkResponse<PlainResponse<code>>
{
    PlainResponse() : NetworkResponse<PlainResponse<code>>(code) {}
};
using AuthResponse = PlainResponse<Request::Auth>;
using JoinMatchMakerResponse = PlainResponse<Request::JoinMatchMaker>;
using ReturnToLobbyResponse = PlainResponse<Request::ReturnToLobby>;
using VoteMapResponse = PlainResponse<Request::VoteMap>;
using ChangeTeamResponse = PlainResponse<Request::ChangeTeam>;

struct TimeSyncResponse : NetworkResponse<TimeSyncResponse>
{
    TimeParam ServerTimestamp; // when the server received the request
    TimeSyncResponse();
};

// Events

struct AuthEvent : NetworkEvent<AuthEvent>
{
    IntParam UserId;
    AuthEvent();
};

inline constexpr int RecordMaxSize = 2048;    // bytes
inline constexpr int RecordBufferSize = 4096; // bytes, of the reader's buffer; shorter records are padded with zeros

struct RefreshMatchMakerEvent : NetworkEvent<RefreshMatchMakerEvent>
{
    DynamicByteArrayParam GroupInfo{RecordMaxSize, Required}; // a MatchMakerModel
    RefreshMatchMakerEvent();
};

struct WorldUpdateEvent : NetworkEvent<WorldUpdateEvent>
{
    DynamicTypedArrayParam<CarInfoParam> CarsInfoParam;
    DynamicTypedArrayParam<ObjectInfoParam> ObjectsInfoParam;
    DynamicTypedArrayParam<ActionInfoParam> ActionsInfoParam;
    WorldUpdateEvent();
};

struct RoomJoinedEvent : NetworkEvent<RoomJoinedEvent>
{
    DynamicByteArrayParam RoomConfig{RecordMaxSize, Required}; // a RoomConfig
    RoomJoinedEvent();
};

struct StartRoundEvent : NetworkEvent<StartRoundEvent>
{
    TimeParam StartRoundTimestamp; // start of the countdown; play begins when it ends
    DynamicTypedArrayParam<IntParam> activePlayers;
    StartRoundEvent();
    std::vector<int> ActivePlayerIds() const;
    void SetActivePlayerIds(const std::vector<int>& ids);
};

struct PlayerLeftRoomEvent : NetworkEvent<PlayerLeftRoomEvent>
{
    IntParam PlayerId;
    PlayerLeftRoomEvent();
};

struct SharedObjectInfoEvent : NetworkEvent<SharedObjectInfoEvent>
{
    BoolParam Slave;
    DynamicTypedArrayParam<SharedObjectInfoParam> SharedObjects;
    SharedObjectInfoEvent();
};

struct SharedPlayerTypeEvent : NetworkEvent<SharedPlayerTypeEvent>
{
    BoolParam Slave; // false for the master, which simulates the ball, creates the treasures and runs the clock
    StringParam MasterName;
    SharedPlayerTypeEvent();
};

struct PlayersInRoomInfoEvent : NetworkEvent<PlayersInRoomInfoEvent>
{
    DynamicTypedArrayParam<RoomPlayerInfoParam> PlayerInfo;
    PlayersInRoomInfoEvent();
};

struct RoundTimerGetEvent : NetworkEvent<RoundTimerGetEvent>
{
    FloatParam Time{0, 1e6f, Required}; // seconds left on the round clock
    TimeParam Timestamp;
    RoundTimerGetEvent();
};

struct KickOutEvent : NetworkEvent<KickOutEvent>
{
    KickOutEvent() : NetworkEvent(Event::KickOut) {}
};

enum class SyncPropertyId : std::uint8_t
{
    Context = 0,
    UserId = 1,
    Nickname = 2
};

struct SyncPropertyEvent : NetworkEvent<SyncPropertyEvent>
{
    GenericByteParam<SyncPropertyId> PropertyId{SyncPropertyId::Context, Required};
    DynamicByteArrayParam PropertyValue{4096, Required};
    SyncPropertyEvent();
    std::optional<std::string> StringValue() const; // null if empty
    std::int32_t IntValue() const;                  // missing bytes read as zero
    std::int16_t ShortValue() const;
    std::uint8_t ByteValue() const;
};

struct TimeSyncEvent : NetworkEvent<TimeSyncEvent>
{
    TimeParam ServerTimestamp; // when the server sent this event
    TimeSyncEvent();
};
}
