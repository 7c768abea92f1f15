#pragma once
#include "framework/network/ParamsCollection.h"

#include <cmath>

namespace Vek::Network::TransmitProtocol
{
class BoolParam : public BaseParam
{
public:
    explicit BoolParam(bool isOptional = Required) : BaseParam(isOptional) {}
    bool Value() const { return _value; }
    void SetValue(bool value)
    {
        _value = value;
        SetInitialized(true);
    }
    bool IsValid() const override { return IsOptional() || IsInitialized(); }
    void Write(IWriter& writer) const override { writer.Write(_value); }
    void Read(IReader& reader) override
    {
        reader.Read(_value);
        SetInitialized(true);
    }

private:
    bool _value = false;
};

// A number with optional bounds. A required parameter is invalid if its value is out of bounds, infinite or NaN.
// SetValue logs this, but the value is sent anyway. Optional parameters are always valid.
template <class T>
class NumberParam : public BaseParam
{
public:
    explicit NumberParam(bool isOptional = Required) : BaseParam(isOptional) {}
    NumberParam(T minValue, T maxValue, bool isOptional)
        : BaseParam(isOptional), _minValue(minValue), _maxValue(maxValue), _hasBounds(true)
    {
    }
    T Value() const { return _value; }
    void SetValue(T value)
    {
        _value = value;
        SetInitialized(true);
        CheckValid();
    }
    bool IsValid() const override
    {
        const bool isInBounds = !_hasBounds || (_minValue <= _value && _value <= _maxValue);
        return IsOptional() || (IsInitialized() && std::isfinite(_value) && isInBounds);
    }
    void Write(IWriter& writer) const override { writer.Write(_value); }
    void Read(IReader& reader) override
    {
        reader.Read(_value);
        SetInitialized(true);
    }

private:
    T _value = 0, _minValue = 0, _maxValue = 0;
    bool _hasBounds = false;
};

struct ByteParam : NumberParam<std::uint8_t>
{
    using NumberParam::NumberParam;
};
struct ShortParam : NumberParam<std::int16_t>
{
    using NumberParam::NumberParam;
};
struct IntParam : NumberParam<std::int32_t>
{
    using NumberParam::NumberParam;
};
struct LongParam : NumberParam<std::int64_t>
{
    using NumberParam::NumberParam;
};
struct FloatParam : NumberParam<float>
{
    using NumberParam::NumberParam;
};

// Always writes the current local time. Value() returns what was last set or read.
class TimestampParam : public BaseParam
{
public:
    explicit TimestampParam(bool isOptional = Required) : BaseParam(isOptional) { SetInitialized(true); }
    std::int64_t Value() const { return _value; }
    void SetValue(std::int64_t milliseconds) { _value = milliseconds; }
    bool IsValid() const override { return true; }
    void Write(IWriter& writer) const override;
    void Read(IReader& reader) override { reader.Read(_value); }

private:
    std::int64_t _value = 0;
};

// A recent time in two bytes: its milliseconds modulo 10,000. Value() takes the higher digits from the shared clock.
class ShortTimestampParam : public BaseParam
{
public:
    explicit ShortTimestampParam(bool isOptional = Required) : BaseParam(isOptional) { SetInitialized(true); }
    std::int64_t Value() const;
    void SetValue(std::int64_t milliseconds) { _timestampEnd = GetMinorLong(milliseconds); }
    bool IsValid() const override { return true; }
    void Write(IWriter& writer) const override { writer.Write(_timestampEnd); }
    void Read(IReader& reader) override { reader.Read(_timestampEnd); }
    static std::int64_t GetMajorLong(std::int64_t value) { return value / 10000 * 10000; }
    static std::int16_t GetMinorLong(std::int64_t value) { return std::int16_t(value % 10000); }

private:
    std::int16_t _timestampEnd = 0;
};
}
