#pragma once
// Actions: single events in a round, such as a hit, a goal or a respawn.
//   auto damage = std::make_shared<SendDamageParam>();
//   damage->ToDamage.SetValue(victim);  ...
//   action.SetMainParam(damage);
// To add one, add its type to Type, its fields below, its class to CreateMainParam, and its handler to
// MultiplayerController::HandleActionInfo. After any change in this file, raise the number in Version.h, because older
// games and servers can't read the new format.
// The server forwards an action only if Room::Judge or the referee of the mode allows it.
#include "framework/network/ListParams.h"
#include "protocol/StateParams.h"

#include <memory>

namespace Dromvex::Network
{
class ActionInfoParam : public BaseParam
{
public:
    enum class Type : std::uint8_t
    {
        Undefined = 0, // never sent
        TeslaSplash = 1,
        Checkpoint = 2,
        NonCarMessage = 3,
        NonCarOwner = 4,
        DropEnter = 5,
        Ability = 6,
        SendDamage = 7,
        Respawn = 8,
        DamageReceived = 9,
        Death = 10,
        FootballGoal = 11,
        FootballKickExplosion = 12,
        FootballKick = 13,
        FootballCatch = 14,
        HuntingEndGame = 15,
        HuntingSpawn = 16,
        HuntingCatch = 17,
        HuntingDeathDrop = 18,
        HuntingOwnerChange = 19,
        HuntingCollect = 20,
        DriverFinishedGame = 21,
        ServerFinishedGame = 22
    };

    class MainParam // fields of one action type; base class
    {
    public:
        virtual ~MainParam() = default;
        Type ActionType() const { return _type; }
        bool IsBy(int player) const { return !_sender || _sender->Value() == player; }
        const ParamsCollection& Params() const { return _params; }
        ParamsCollection& Params() { return _params; }

    protected:
        explicit MainParam(Type type, const IntParam* sender = nullptr) : _type(type), _sender(sender) {}
        template <class... Fields>
        void Add(Fields&... fields)
        {
            (_params.Add(fields), ...);
        }

    private:
        Type _type;
        const IntParam* _sender; // the field that holds the sender's player id, null if there is none
        ParamsCollection _params;
    };

    explicit ActionInfoParam(bool isOptional = Required) : BaseParam(isOptional) {}
    void SetMainParam(std::shared_ptr<MainParam> main) { _mainParam = std::move(main); }
    const std::shared_ptr<MainParam>& GetMainParam() const { return _mainParam; }
    Type ActionType() const { return _mainParam ? _mainParam->ActionType() : Type::Undefined; }
    static std::shared_ptr<MainParam> CreateMainParam(Type type); // null for an unknown type, which is logged

    bool IsInitialized() const override;
    bool IsValid() const override { return true; }
    void Write(IWriter& writer) const override;
    void Read(IReader& reader) override; // throws on an unknown type, because the length of an action isn't stored

private:
    std::shared_ptr<MainParam> _mainParam; // shared between copies, so don't change it after sending
};

template <class T>
const T& As(const ActionInfoParam::MainParam& action)
{
    return static_cast<const T&>(action);
}

Vector3 PointOf(const auto& action)
{
    return {action.PointX.Value(), action.PointY.Value(), action.PointZ.Value()};
}
void SetPoint(auto& action, Vector3 point)
{
    action.PointX.SetValue(point.x), action.PointY.SetValue(point.y), action.PointZ.SetValue(point.z);
}

// Checks numbers and the length of strings, but not the ids of players and objects.
bool IsSound(const ActionInfoParam::MainParam& action);

struct CoordinateParam : FloatParam // for positions (m), directions and kicks
{
    CoordinateParam() : FloatParam(-1000, 1000, Required) {}
};

// Most actions identify players by their id from the server. Only football, hunts and results use the driver's index in
// the list of participants, in the fields Driver, DriverId and Index.

struct TeslaSplashParam : ActionInfoParam::MainParam // exactly one "From" field and one "To" field are set
{
    IntParam FromCarId{Optional}, FromNonCarId{Optional}, ToCarId{Optional}, ToNonCarId{Optional};
    IntParam DamageOwner;
    FloatParam Damage;
    IntParam FromSharedObjectId{Optional}, ToSharedObjectId{Optional};
    TeslaSplashParam() : MainParam(ActionInfoParam::Type::TeslaSplash, &DamageOwner)
    {
        Add(FromCarId, FromNonCarId, ToCarId, ToNonCarId, DamageOwner, Damage, FromSharedObjectId, ToSharedObjectId);
    }
};
struct CheckpointParam : ActionInfoParam::MainParam
{
    IntParam DriverId; // a player id, not an index
    ByteParam CheckPointIndex;
    TimeParam Timestamp;
    CheckpointParam() : MainParam(ActionInfoParam::Type::Checkpoint, &DriverId)
    {
        Add(DriverId, CheckPointIndex, Timestamp);
    }
};
struct NonCarMessageParam : ActionInfoParam::MainParam
{
    TimeParam Timestamp;
    IntParam ObjectId, OwnerId;
    StringParam Message;                                  // only "barrelFire" is used
    ShortVector3Param Position = PositionParam(Optional); // never set; clients ignore messages that have it
    NonCarMessageParam() : MainParam(ActionInfoParam::Type::NonCarMessage, &OwnerId)
    {
        Add(Timestamp, ObjectId, OwnerId, Message, Position);
    }
};
struct NonCarOwnerParam : ActionInfoParam::MainParam
{
    IntParam ObjectId, OwnerId;
    NonCarOwnerParam() : MainParam(ActionInfoParam::Type::NonCarOwner, &OwnerId) { Add(ObjectId, OwnerId); }
};
struct DropEnterParam : ActionInfoParam::MainParam
{
    IntParam PlayerId, ItemId, CategoryId;
    DropEnterParam() : MainParam(ActionInfoParam::Type::DropEnter, &PlayerId) { Add(PlayerId, ItemId, CategoryId); }
};
struct AbilityParam : ActionInfoParam::MainParam
{
    IntParam PlayerId, PowerupId; // PowerupId: a PowerUpType
    DynamicTypedArrayParam<StringParam> PowerupParams;
    AbilityParam() : MainParam(ActionInfoParam::Type::Ability, &PlayerId) { Add(PlayerId, PowerupId, PowerupParams); }
};
struct SendDamageParam : ActionInfoParam::MainParam // sent to the victim, whose game computes the damage taken
{
    IntParam ToDamage, FromDamage;
    FloatParam DamageValue;
    ByteParam DamageType;
    SendDamageParam() : MainParam(ActionInfoParam::Type::SendDamage, &FromDamage)
    {
        Add(ToDamage, FromDamage, DamageValue, DamageType);
    }
};
struct RespawnParam : ActionInfoParam::MainParam
{
    IntParam PlayerId;
    ShortVector3Param Position = PositionParam();
    ShortQuaternionParam Rotation;
    RespawnParam() : MainParam(ActionInfoParam::Type::Respawn, &PlayerId) { Add(PlayerId, Position, Rotation); }
};
struct DamageReceivedParam : ActionInfoParam::MainParam
{
    IntParam PlayerId, FromDamage;
    FloatParam DamageValue, HealthValue; // damage taken, remaining health
    ByteParam DamageType;
    DamageReceivedParam() : MainParam(ActionInfoParam::Type::DamageReceived, &PlayerId)
    {
        Add(PlayerId, FromDamage, DamageValue, HealthValue, DamageType);
    }
};
struct DeathParam : ActionInfoParam::MainParam
{
    IntParam PlayerId;
    DeathParam() : MainParam(ActionInfoParam::Type::Death, &PlayerId) { Add(PlayerId); }
};
struct FootballGoalParam : ActionInfoParam::MainParam
{
    IntParam Team, Driver; // Team: the one that conceded the goal
    FootballGoalParam() : MainParam(ActionInfoParam::Type::FootballGoal) { Add(Team, Driver); }
};
struct FootballKickExplosionParam : ActionInfoParam::MainParam // never sent, and rejected by the server
{
    CoordinateParam PointX, PointY, PointZ;          // direction of the push
    CoordinateParam PositionX, PositionY, PositionZ; // metres, where the ball is placed before the push
    CoordinateParam Power;
    FootballKickExplosionParam() : MainParam(ActionInfoParam::Type::FootballKickExplosion)
    {
        Add(PointX, PointY, PointZ, PositionX, PositionY, PositionZ, Power);
    }
};
struct FootballKickParam : ActionInfoParam::MainParam
{
    CoordinateParam PointX, PointY, PointZ;          // metres, position of the ball
    CoordinateParam VelocityX, VelocityY, VelocityZ; // direction times power, see FootBallItem::Kick
    FootballKickParam() : MainParam(ActionInfoParam::Type::FootballKick)
    {
        Add(PointX, PointY, PointZ, VelocityX, VelocityY, VelocityZ);
    }
};
struct FootballCatchParam : ActionInfoParam::MainParam
{
    IntParam Driver;
    FootballCatchParam() : MainParam(ActionInfoParam::Type::FootballCatch) { Add(Driver); }
};
struct HuntingEndGameParam : ActionInfoParam::MainParam
{
    HuntingEndGameParam() : MainParam(ActionInfoParam::Type::HuntingEndGame) {}
};
struct HuntingSpawnParam : ActionInfoParam::MainParam
{
    CoordinateParam PointX, PointY, PointZ;
    IntParam RespawnId; // RespawnPoint::pos of the landing spot
    HuntingSpawnParam() : MainParam(ActionInfoParam::Type::HuntingSpawn) { Add(PointX, PointY, PointZ, RespawnId); }
};
struct HuntingCatchParam : ActionInfoParam::MainParam
{
    IntParam DriverId, RespawnId; // RespawnId: index of the place where the treasure must be delivered
    HuntingCatchParam() : MainParam(ActionInfoParam::Type::HuntingCatch) { Add(DriverId, RespawnId); }
};
struct HuntingDeathDropParam : ActionInfoParam::MainParam
{
    CoordinateParam PointX, PointY, PointZ;
    HuntingDeathDropParam() : MainParam(ActionInfoParam::Type::HuntingDeathDrop) { Add(PointX, PointY, PointZ); }
};
struct HuntingOwnerChangeParam : ActionInfoParam::MainParam
{
    IntParam DriverId; // new owner of the treasure
    FloatParam Percent;
    HuntingOwnerChangeParam() : MainParam(ActionInfoParam::Type::HuntingOwnerChange) { Add(DriverId, Percent); }
};
struct HuntingCollectParam : ActionInfoParam::MainParam
{
    IntParam DriverId;
    HuntingCollectParam() : MainParam(ActionInfoParam::Type::HuntingCollect) { Add(DriverId); }
};
struct FinishedGameParam : ActionInfoParam::MainParam
{
    IntParam Index;
    FloatParam Value{-1e6f, 1e6f, Required}; // race time in seconds, goals, or delivered treasures
    explicit FinishedGameParam(ActionInfoParam::Type type) : MainParam(type) { Add(Index, Value); }
};
struct DriverFinishedGameParam : FinishedGameParam
{
    DriverFinishedGameParam() : FinishedGameParam(ActionInfoParam::Type::DriverFinishedGame) {}
};
struct ServerFinishedGameParam : FinishedGameParam
{
    ServerFinishedGameParam() : FinishedGameParam(ActionInfoParam::Type::ServerFinishedGame) {}
};
}
