#include "framework/core/FloatConverters.h"

#include "engine/core/Log.h"
#include "framework/core/Log.h"

#include <cmath>

namespace Vek
{
static constexpr float _shortRange = 65535, _byteRange = 255;

static void LogOutside(float value, float min, float max)
{
    Log::Error(Join("value = ", value, " should be between ", min, " and ", max));
}

std::int16_t ShortFloatConverter::ToShort(float value) const
{
    if (std::isnan(value)) // the range check below doesn't catch NaN, which can't be converted to int
        return -32768;
    if (value < MinValue || value > MaxValue)
    {
        LogOutside(value, MinValue, MaxValue);
        return value < MinValue ? -32768 : 32767;
    }
    return std::int16_t(int(_shortRange * ((value - MinValue) / _diffValue)) - 32768);
}

float ShortFloatConverter::ToFloat(std::int16_t code) const
{
    return MinValue + _diffValue * ((float(code) + 32768) / _shortRange);
}

std::uint8_t ByteFloatConverter::ToByte(float value) const
{
    if (std::isnan(value))
        return 0;
    if (value < _minValue || value > _maxValue)
    {
        LogOutside(value, _minValue, _maxValue);
        return value < _minValue ? 0 : 255;
    }
    return std::uint8_t(_byteRange * ((value - _minValue) / _diffValue));
}

float ByteFloatConverter::ToFloat(std::uint8_t code) const
{
    return _minValue + _diffValue * (float(code) / _byteRange);
}

float AngleNormalizer::Normalize(float angle) const
{
    // Floats this large are too imprecise for an angle, and even larger ones would overflow an int.
    if (!(std::abs(angle) < 1e9f))
        return angle;
    if (angle < _minValue)
        return angle + 360 * float(int(_minValue - angle) / 360 + 1);
    if (angle >= _maxValue)
        return angle - 360 * float(int(angle - _maxValue) / 360 + 1);
    return angle;
}

float AngleNormalizer::GetMinDelta(float from, float to) const
{
    const float a = Normalize(from), b = Normalize(to);
    const float direct = b - a;
    const float wrapped = a < b ? b - (a + 360) : b + 360 - a;
    return std::abs(direct) < std::abs(wrapped) ? direct : wrapped;
}
}
