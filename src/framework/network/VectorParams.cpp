#include "framework/network/VectorParams.h"

#include <algorithm>

namespace Vek::Network::TransmitProtocol
{
static const ShortFloatConverter angleConverter(0, 360), quaternionConverter(-1, 1);

void ShortFloatParam::Read(IReader& reader)
{
    std::int16_t code = 0;
    reader.Read(code);
    _value = _converter->ToFloat(code);
    SetInitialized(true);
}

template <class Part, std::size_t count>
bool CompositeParam<Part, count>::IsInitialized() const
{
    return std::all_of(_parts.begin(), _parts.end(), [](const Part& part) { return part.IsInitialized(); });
}

template <class Part, std::size_t count>
bool CompositeParam<Part, count>::IsValid() const
{
    return std::all_of(_parts.begin(), _parts.end(), [](const Part& part) { return part.IsValid(); });
}

template <class Part, std::size_t count>
void CompositeParam<Part, count>::Write(IWriter& writer) const
{
    for (const Part& part : _parts)
        part.Write(writer);
}

template <class Part, std::size_t count>
void CompositeParam<Part, count>::Read(IReader& reader)
{
    for (Part& part : _parts)
        part.Read(reader);
}

template <class Part, std::size_t count>
void CompositeParam<Part, count>::SetParts(const std::array<float, count>& values)
{
    for (std::size_t i = 0; i < count; ++i)
        _parts[i].SetValue(values[i]);
    CheckValid();
}

template class CompositeParam<ShortFloatParam, 3>;
template class CompositeParam<ShortFloatParam, 4>;
template class CompositeParam<FloatParam, 3>;
template class CompositeParam<FloatParam, 4>;

ShortVector3Param::ShortVector3Param(const ShortFloatConverter& x, const ShortFloatConverter& y,
                                     const ShortFloatConverter& z, bool isOptional)
    : CompositeParam({ShortFloatParam(x, isOptional), ShortFloatParam(y, isOptional), ShortFloatParam(z, isOptional)},
                     isOptional)
{
}

ShortAngle3Param::ShortAngle3Param(bool isOptional)
    : CompositeParam({ShortFloatParam(angleConverter, isOptional), ShortFloatParam(angleConverter, isOptional),
                      ShortFloatParam(angleConverter, isOptional)},
                     isOptional)
{
}

void ShortAngle3Param::SetValue(Vector3 degrees)
{
    static const AngleNormalizer normalizer(0);
    SetParts({normalizer.Normalize(degrees.x), normalizer.Normalize(degrees.y), normalizer.Normalize(degrees.z)});
}

Quaternion ShortQuaternionParam::Value() const
{
    const Quaternion packed(Get(3), Get(0), Get(1), Get(2));
    const float length = glm::length(packed);
    return length > 0.5f ? packed / length : NoTurn;
}

ShortQuaternionParam::ShortQuaternionParam(bool isOptional)
    : CompositeParam(
          {ShortFloatParam(quaternionConverter, isOptional), ShortFloatParam(quaternionConverter, isOptional),
           ShortFloatParam(quaternionConverter, isOptional), ShortFloatParam(quaternionConverter, isOptional)},
          isOptional)
{
}

FloatVector3Param::FloatVector3Param(bool isOptional)
    : CompositeParam({FloatParam(isOptional), FloatParam(isOptional), FloatParam(isOptional)}, isOptional)
{
}

// The parts are required even if the quaternion is optional, so it is invalid until it is set.
QuaternionParam::QuaternionParam(bool isOptional)
    : CompositeParam({FloatParam(), FloatParam(), FloatParam(), FloatParam()}, isOptional)
{
}
}
