#include "framework/network/ListParams.h"

#include "framework/core/Log.h"

#include <stdexcept>

namespace Vek::Network::TransmitProtocol
{
void StringParam::SetValue(std::optional<std::string> text)
{
    if (!text)
        return;
    _value = std::move(*text);
    SetInitialized(true);
}

void DynamicByteArrayParam::SetValue(ByteArray bytes)
{
    _value = std::move(bytes);
    SetInitialized(true);
}

void DynamicByteArrayParam::Write(IWriter& writer) const
{
    const int size = int(_value.size());
    if (size > _maxSize)
        throw std::invalid_argument("Wrong array size");
    if (_maxSize <= 254)
        writer.Write(std::uint8_t(size));
    else if (_maxSize <= 32766)
        writer.Write(std::int16_t(size));
    else
        writer.Write(std::int32_t(size));
    writer.Write(std::span<const std::uint8_t>(_value));
}

int DynamicByteArrayParam::ReadSize(IReader& reader) const
{
    const auto read = [&reader](auto size)
    {
        reader.Read(size);
        return int(size);
    };
    if (_maxSize <= 254)
        return read(std::uint8_t());
    if (_maxSize <= 32766)
        return read(std::int16_t());
    return read(std::int32_t());
}

void DynamicByteArrayParam::Read(IReader& reader)
{
    const int size = ReadSize(reader);
    if (size < 0 || size > _maxSize)
        throw std::invalid_argument("Wrong array size");
    if (std::size_t(size) > reader.Remaining())
        throw EndOfDataError();
    reader.Read(_value, std::size_t(size));
    SetInitialized(true);
}

void FixedByteArrayParam::SetValue(ByteArray bytes)
{
    if (bytes.size() == _size)
        _value = std::move(bytes);
    SetInitialized(true);
}

void FixedByteArrayParam::Write(IWriter& writer) const
{
    if (_value.size() != _size)
        throw std::invalid_argument("Wrong array size");
    writer.Write(std::span<const std::uint8_t>(_value));
}

void FixedByteArrayParam::Read(IReader& reader)
{
    if (_size > reader.Remaining())
        throw EndOfDataError();
    reader.Read(_value, _size);
    SetInitialized(true);
}

void LogNotInitialized(const BaseParam& element)
{
    Log::Error("DynamicTypedArrayParam: Param is not initialized " + element.Description());
}
}
