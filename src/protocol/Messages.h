#pragma once
// All messages between the game and its server: requests, responses, events. Members stand in the order of the wire.
// A new one has its code in Request or Event, its class below, and a place in the list of RegisterMessages.
// Older games and servers don't know of any change: it raises the number in Version.h.
// What happens once in a round needs none: it is an action, see ActionInfoParam.h.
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
        CarInfo = 100, // from here to 106 nothing is answered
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

void RegisterMessages(); // before the first connection

// Requests

struct AuthRequest : NetworkRequest<AuthRequest>
{
    StringParam PlatformUid; // names the player to this server, and proves it: a secret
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
    ShortParam Value; // a map's id, or the number of the length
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
    BoolParam Collided; // false: the car let go of it
    TimeParam Timestamp;
    SharedObjectCollisionRequest();
};

struct RoundTimerSetRequest : NetworkRequest<RoundTimerSetRequest>
{
    FloatParam Time; // s on the round's clock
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
struct PlainResponse : NetworkResponse<PlainResponse<code>> // only whether it went well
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
    TimeParam ServerTimestamp; // when the request came
    TimeSyncResponse();
};

// Events

struct AuthEvent : NetworkEvent<AuthEvent>
{
    IntParam UserId;
    AuthEvent();
};

inline constexpr int RecordMaxSize = 2048;    // bytes
inline constexpr int RecordBufferSize = 4096; // of whoever reads one: a shorter one ends in zeros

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
    TimeParam StartRoundTimestamp; // when the countdown begins; play begins when it is over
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
    BoolParam Slave; // somebody else's game decides about ball, treasure and clock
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
    FloatParam Time{0, 1e6f, Required}; // s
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
    std::optional<std::string> StringValue() const; // none when it is empty
    std::int32_t IntValue() const;                  // what is missing reads as zero
    std::int16_t ShortValue() const;
    std::uint8_t ByteValue() const;
};

struct TimeSyncEvent : NetworkEvent<TimeSyncEvent>
{
    TimeParam ServerTimestamp; // when it was sent
    TimeSyncEvent();
};
}
