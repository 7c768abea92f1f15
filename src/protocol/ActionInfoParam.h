#pragma once
// What happens once in a round, and who tells it. An action has no length of its own: whoever reads it must know all.
//   auto damage = std::make_shared<SendDamageParam>();
//   damage->ToDamage.SetValue(victim);  ...
//   action.SetMainParam(damage);
// A new one joins Type, has its fields below, and is made in CreateMainParam.
// Older games and servers don't know of it, nor of any other change here: it raises the number in Version.h.
// Nobody hears it before Room::Judge, or the referee of its mode, says who does.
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

    class MainParam // the fields of one type
    {
    public:
        virtual ~MainParam() = default;
        Type ActionType() const { return _type; }
        bool IsBy(int player) const { return !_teller || _teller->Value() == player; }
        const ParamsCollection& Params() const { return _params; }
        ParamsCollection& Params() { return _params; }

    protected:
        explicit MainParam(Type type, const IntParam* teller = nullptr) : _type(type), _teller(teller) {}
        template <class... Fields>
        void Add(Fields&... fields)
        {
            (_params.Add(fields), ...);
        }

    private:
        Type _type;
        const IntParam* _teller; // that of its fields in which the player who tells it names himself, if there is one
        ParamsCollection _params;
    };

    explicit ActionInfoParam(bool isOptional = Required) : BaseParam(isOptional) {}
    void SetMainParam(std::shared_ptr<MainParam> main) { _mainParam = std::move(main); }
    const std::shared_ptr<MainParam>& GetMainParam() const { return _mainParam; }
    Type ActionType() const { return _mainParam ? _mainParam->ActionType() : Type::Undefined; }
    static std::shared_ptr<MainParam> CreateMainParam(Type type); // none, and logged, for an unknown one

    bool IsInitialized() const override;
    bool IsValid() const override { return true; }
    void Write(IWriter& writer) const override;
    void Read(IReader& reader) override; // throws at an unknown type: nobody knows where the next action begins

private:
    std::shared_ptr<MainParam> _mainParam; // shared by copies: it stays as it was sent
};

template <class T>
const T& As(const ActionInfoParam::MainParam& action)
{
    return static_cast<const T&>(action);
}

// Of those that name a place.
Vector3 PointOf(const auto& action)
{
    return {action.PointX.Value(), action.PointY.Value(), action.PointZ.Value()};
}
void SetPoint(auto& action, Vector3 point)
{
    action.PointX.SetValue(point.x), action.PointY.SetValue(point.y), action.PointZ.SetValue(point.z);
}

// Its numbers are numbers and within their bounds, its texts short. Whom and what it names is for the round to check.
bool IsSound(const ActionInfoParam::MainParam& action);

struct CoordinateParam : FloatParam // of a place, m, or of a speed, m/s
{
    CoordinateParam() : FloatParam(-1000, 1000, Required) {}
};

// A player is named by the id that the server gave him, a driver by his place in the list of participants.
struct TeslaSplashParam : ActionInfoParam::MainParam
{
    IntParam FromCarId{Optional}, FromNonCarId{Optional}, ToCarId{Optional}, ToNonCarId{Optional}; // one from, one to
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
    IntParam DriverId; // the player's id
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
    StringParam Message; // "barrelFire"
    ShortVector3Param Position = PositionParam(Optional);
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
    IntParam PlayerId, PowerupId; // the slot: 0 fires, 1 drops, 2 helps
    DynamicTypedArrayParam<StringParam> PowerupParams;
    AbilityParam() : MainParam(ActionInfoParam::Type::Ability, &PlayerId) { Add(PlayerId, PowerupId, PowerupParams); }
};
struct SendDamageParam : ActionInfoParam::MainParam // to the one who is hit: he decides what it costs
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
    FloatParam DamageValue, HealthValue; // what it cost, what is left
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
    IntParam Team, Driver; // the team that got it
    FootballGoalParam() : MainParam(ActionInfoParam::Type::FootballGoal) { Add(Team, Driver); }
};
struct FootballKickExplosionParam : ActionInfoParam::MainParam
{
    CoordinateParam PointX, PointY, PointZ;          // the way it pushes
    CoordinateParam PositionX, PositionY, PositionZ; // of the car that made it
    CoordinateParam Power;
    FootballKickExplosionParam() : MainParam(ActionInfoParam::Type::FootballKickExplosion)
    {
        Add(PointX, PointY, PointZ, PositionX, PositionY, PositionZ, Power);
    }
};
struct FootballKickParam : ActionInfoParam::MainParam
{
    CoordinateParam PointX, PointY, PointZ; // where the ball is
    CoordinateParam VelocityX, VelocityY, VelocityZ;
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
    IntParam RespawnId;
    HuntingSpawnParam() : MainParam(ActionInfoParam::Type::HuntingSpawn) { Add(PointX, PointY, PointZ, RespawnId); }
};
struct HuntingCatchParam : ActionInfoParam::MainParam
{
    IntParam DriverId, RespawnId; // RespawnId: where he must bring it
    HuntingCatchParam() : MainParam(ActionInfoParam::Type::HuntingCatch) { Add(DriverId, RespawnId); }
};
struct HuntingDeathDropParam : ActionInfoParam::MainParam
{
    CoordinateParam PointX, PointY, PointZ;
    HuntingDeathDropParam() : MainParam(ActionInfoParam::Type::HuntingDeathDrop) { Add(PointX, PointY, PointZ); }
};
struct HuntingOwnerChangeParam : ActionInfoParam::MainParam
{
    IntParam DriverId; // who has it now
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
    FloatParam Value{-1e6f, 1e6f, Required}; // his result: seconds, goals or treasures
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
