#include "protocol/StateParams.h"

#include "framework/core/Log.h"
#include "framework/core/TimeInfo.h"
#include "protocol/GameConfig.h"

namespace Dromvex::Network
{
using namespace Gameplay::GameConfig;

void TimeParam::Read(IReader& reader)
{
    constexpr std::int64_t furthest = 1'000'000'000'000; // ms
    const std::int64_t now = Vek::TimeInfo::LocalTimestamp();
    LongParam::Read(reader);
    SetValue(std::clamp(Value(), now - furthest, now + furthest));
}

ShortVector3Param PositionParam(bool isOptional)
{
    return {MapBoundary::ShortConverterX, MapBoundary::ShortConverterY, MapBoundary::ShortConverterZ, isOptional};
}

ShortVector3Param LinearVelocityParam()
{
    using Range = LinearVelocityBoundary::Object;
    return {Range::ConverterX, Range::ConverterY, Range::ConverterZ, Required};
}

ShortVector3Param AngularVelocityParam()
{
    using Range = AngularVelocityBoundary::Object;
    return {Range::ConverterX, Range::ConverterY, Range::ConverterZ, Required};
}

CarInfoParam::CarInfoParam() : TargetSteeringAngle(SteeringAngleBoundary::ShortConverter, Required) {}

static constexpr const char* WrongAcceleration = "Wrong acceleration value";

int CarInfoParam::Acceleration() const
{
    switch (_acceleration.Value())
    {
    case 0:
        return 0;
    case 1:
        return 1;
    case 2:
        return -1;
    }
    Vek::Log::Error(WrongAcceleration);
    return 0;
}

void CarInfoParam::SetAcceleration(int value)
{
    if (value < -1 || value > 1)
        Vek::Log::Error(WrongAcceleration);
    else
        _acceleration.SetValue(value < 0 ? 2 : std::uint8_t(value));
}
}
