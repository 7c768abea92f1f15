#pragma once
#include <cstdint>

namespace Vek
{
// Packs a float of a known range into 16 bits. Values outside the range are logged and clamped.
class ShortFloatConverter
{
public:
    const float MinValue, MaxValue;
    ShortFloatConverter(float minValue, float maxValue)
        : MinValue(minValue), MaxValue(maxValue), _diffValue(maxValue - minValue)
    {
    }
    std::int16_t ToShort(float value) const;
    float ToFloat(std::int16_t code) const;

private:
    float _diffValue;
};

// Like ShortFloatConverter, but with 8 bits.
class ByteFloatConverter
{
public:
    ByteFloatConverter(float minValue, float maxValue)
        : _minValue(minValue), _maxValue(maxValue), _diffValue(maxValue - minValue)
    {
    }
    std::uint8_t ToByte(float value) const;
    float ToFloat(std::uint8_t code) const;

private:
    float _minValue, _maxValue, _diffValue;
};

// Normalises angles in degrees to the range from minValue to minValue + 360.
class AngleNormalizer
{
public:
    explicit AngleNormalizer(float minValue) : _minValue(minValue), _maxValue(minValue + 360) {}
    float Normalize(float angle) const;            // NaN, infinite and huge values stay unchanged
    float GetMinDelta(float from, float to) const; // signed angle of the shortest turn between two angles

private:
    float _minValue, _maxValue;
};
}
