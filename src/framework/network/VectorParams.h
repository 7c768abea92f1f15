#pragma once
#include "engine/maths/Maths.h"
#include "framework/core/FloatConverters.h"
#include "framework/network/NumberParams.h"

#include <array>

namespace Vek::Network::TransmitProtocol
{
// A float of a known range in two bytes. The converter must outlive the parameter.
class ShortFloatParam : public BaseParam
{
public:
    ShortFloatParam(const ShortFloatConverter& converter, bool isOptional)
        : BaseParam(isOptional), _converter(&converter)
    {
    }
    float Value() const { return _value; }
    void SetValue(float value)
    {
        _value = value;
        SetInitialized(true);
        CheckValid();
    }
    bool IsValid() const override
    {
        return IsOptional() || (IsInitialized() && _converter->MinValue <= _value && _value <= _converter->MaxValue);
    }
    void Write(IWriter& writer) const override { writer.Write(_converter->ToShort(_value)); }
    void Read(IReader& reader) override;

private:
    float _value = 0;
    const ShortFloatConverter* _converter;
};

// A value that consists of several parameters, written one after another.
template <class Part, std::size_t count>
class CompositeParam : public BaseParam
{
public:
    bool IsInitialized() const override;
    bool IsValid() const override;
    void Write(IWriter& writer) const override;
    void Read(IReader& reader) override;

protected:
    CompositeParam(std::array<Part, count> parts, bool isOptional) : BaseParam(isOptional), _parts(std::move(parts)) {}
    void SetParts(const std::array<float, count>& values);
    float Get(std::size_t part) const { return _parts[part].Value(); }

private:
    std::array<Part, count> _parts; // x, y, z, w
};

class ShortVector3Param : public CompositeParam<ShortFloatParam, 3>
{
public:
    ShortVector3Param(const ShortFloatConverter& x, const ShortFloatConverter& y, const ShortFloatConverter& z,
                      bool isOptional);
    Vector3 Value() const { return {Get(0), Get(1), Get(2)}; }
    void SetValue(Vector3 value) { SetParts({value.x, value.y, value.z}); }
};

class ShortAngle3Param : public CompositeParam<ShortFloatParam, 3> // degrees, normalised to 0 to 360
{
public:
    explicit ShortAngle3Param(bool isOptional = Required);
    Vector3 Value() const { return {Get(0), Get(1), Get(2)}; }
    void SetValue(Vector3 degrees);
};

class ShortQuaternionParam : public CompositeParam<ShortFloatParam, 4>
{
public:
    explicit ShortQuaternionParam(bool isOptional = Required);
    Quaternion Value() const; // always a valid rotation, whatever was received
    void SetValue(const Quaternion& value) { SetParts({value.x, value.y, value.z, value.w}); }
};

class FloatVector3Param : public CompositeParam<FloatParam, 3>
{
public:
    explicit FloatVector3Param(bool isOptional = Required);
    Vector3 Value() const { return {Get(0), Get(1), Get(2)}; }
    void SetValue(Vector3 value) { SetParts({value.x, value.y, value.z}); }
};

class QuaternionParam : public CompositeParam<FloatParam, 4>
{
public:
    explicit QuaternionParam(bool isOptional = Required);
    Quaternion Value() const { return {Get(3), Get(0), Get(1), Get(2)}; }
    void SetValue(const Quaternion& value) { SetParts({value.x, value.y, value.z, value.w}); }
};
}
