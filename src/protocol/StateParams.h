#pragma once
// Message fields for the state of players, cars and other moving objects.
#include "framework/network/EnumParams.h"
#include "framework/network/VectorParams.h"

#include <algorithm>
#include <array>

namespace Dromvex::Gameplay
{
enum class RoomType : std::uint8_t
{
    Undefined = 0,
    Random = 1,
    RegularRacing = 2,
    Hunting = 3,
    Trashball = 4
};
}

namespace Dromvex
{
class VehicleConfig // a player's car with its equipment and appearance, packed by DriverData
{
public:
    static constexpr std::size_t DataSize = 25;
    VehicleConfig() { _data.fill(255); }
    const std::array<std::uint8_t, DataSize>& GetByteArray() const { return _data; }
    void SetFromByteArray(std::span<const std::uint8_t> data) // shorter data leaves the remaining bytes unchanged
    {
        std::copy_n(data.begin(), std::min(data.size(), DataSize), _data.begin());
    }

private:
    std::array<std::uint8_t, DataSize> _data;
};
}

namespace Dromvex::Network
{
using namespace Vek::Network::TransmitProtocol;

// A group of required fields, written one after another. T::Each visits them in wire order.
template <class T>
class RecordParam : public BaseParam
{
public:
    RecordParam() : BaseParam(Required) {}
    bool IsInitialized() const override
    {
        bool all = true;
        static_cast<const T&>(*this).Each([&](const BaseParam& param) { all = all && param.IsInitialized(); });
        return all;
    }
    bool IsValid() const override
    {
        bool all = true;
        static_cast<const T&>(*this).Each([&](const BaseParam& param) { all = all && param.IsValid(); });
        return all;
    }
    void Write(IWriter& writer) const override
    {
        static_cast<const T&>(*this).Each([&](const BaseParam& param) { param.Write(writer); });
    }
    void Read(IReader& reader) override
    {
        static_cast<const T&>(*this).Each([&](const BaseParam& param) { const_cast<BaseParam&>(param).Read(reader); });
    }
};

// A time on the shared clock, in ms. Read() limits it to about 30 years around now, so that differences between times
// can't overflow, and fit into an int when converted to seconds.
struct TimeParam : LongParam
{
    using LongParam::LongParam;
    void Read(IReader& reader) override;
};

ShortVector3Param PositionParam(bool isOptional = Required);
ShortVector3Param LinearVelocityParam();
ShortVector3Param AngularVelocityParam();

struct BodyInfo
{
    IntParam Id; // player id or object id
    ShortVector3Param Position = PositionParam();
    ShortAngle3Param Rotation;
    ShortVector3Param LinearVelocity = LinearVelocityParam(), AngularVelocity = AngularVelocityParam();
    TimeParam Timestamp;

    template <class Action>
    void Each(Action action) const
    {
        action(Id), action(Position), action(Rotation), action(LinearVelocity), action(AngularVelocity),
            action(Timestamp);
    }
};

struct ObjectInfoParam : RecordParam<ObjectInfoParam>, BodyInfo
{
};

class CarInfoParam : public RecordParam<CarInfoParam>, public BodyInfo
{
public:
    ShortFloatParam TargetSteeringAngle; // degrees
    CarInfoParam();
    bool IsSound() const { return _acceleration.Value() <= 2; } // returns false if the received acceleration is invalid
    int Acceleration() const;                                   // -1, 0 or 1
    void SetAcceleration(int value);

    template <class Action>
    void Each(Action action) const
    {
        BodyInfo::Each(action);
        action(_acceleration), action(TargetSteeringAngle);
    }

private:
    ByteParam _acceleration; // 0, 1, or 2 for -1
};

struct SharedObjectInfoParam : RecordParam<SharedObjectInfoParam> // the ball
{
    ByteParam ObjectId;
    ShortVector3Param Position = PositionParam();
    ShortQuaternionParam Rotation;
    ShortVector3Param LinearVelocity = LinearVelocityParam(), AngularVelocity = AngularVelocityParam();
    TimeParam Timestamp;

    template <class Action>
    void Each(Action action) const
    {
        action(ObjectId), action(Position), action(Rotation), action(LinearVelocity), action(AngularVelocity),
            action(Timestamp);
    }
};

struct RoomPlayerInfoParam : RecordParam<RoomPlayerInfoParam>
{
    IntParam PlayerId;
    ShortParam Ping, LastCarInfoRecieved; // ms: round trip time, and time since the last car state
    BoolParam ReadyForBattle;

    template <class Action>
    void Each(Action action) const
    {
        action(PlayerId), action(Ping), action(LastCarInfoRecieved), action(ReadyForBattle);
    }
};

struct RoomTypeParam : GenericByteParam<Gameplay::RoomType>
{
    explicit RoomTypeParam(bool isOptional = Required) : GenericParam(Gameplay::RoomType::Undefined, isOptional) {}
};
}
