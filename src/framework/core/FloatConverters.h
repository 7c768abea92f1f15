#pragma once
#include <cstdint>

namespace Vek
{
// Packs a float of a known range into 16 bits. Values outside are logged and packed as the nearest end.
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

// The same in 8 bits.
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

// Brings angles in degrees into one turn from a lowest value.
class AngleNormalizer
{
public:
    explicit AngleNormalizer(float minValue) : _minValue(minValue), _maxValue(minValue + 360) {}
    float Normalize(float angle) const;            // what is no number or endless stays as it is
    float GetMinDelta(float from, float to) const; // the short way; at exactly half a turn the wrapped one

private:
    float _minValue, _maxValue;
};
}
