#include "framework/network/BinaryCacheWriter.h"

#include "engine/core/Log.h"

#include <bit>
#include <stdexcept>

namespace Vek::Network::TransmitProtocol
{
static_assert(std::endian::native == std::endian::little, "values are copied in the byte order of this machine");

std::uint8_t* BinaryCacheWriter::Take(std::size_t size)
{
    if (size > _buffer.size() - _position)
        throw std::length_error(Join("the message is too long: ", size, " bytes at ", _position));
    std::uint8_t* const room = _buffer.data() + _position;
    _position += size;
    return room;
}

void BinaryCacheWriter::Write(std::string_view text)
{
    for (std::size_t rest = text.size();; rest >>= 7)
    {
        Put(std::uint8_t(rest < 0x80 ? rest : (rest & 0x7F) | 0x80));
        if (rest < 0x80)
            break;
    }
    Write(std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
}

void BinaryCacheWriter::Write(std::span<const std::uint8_t> bytes)
{
    if (!bytes.empty())
        std::memcpy(Take(bytes.size()), bytes.data(), bytes.size());
}

void BinaryCacheWriter::WriteUTF8(std::string_view text)
{
    if (text.size() > INT16_MAX)
        throw std::length_error("the text is too long");
    Write(std::int16_t(text.size()));
    Write(std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
}

void BinaryCacheWriter::SetPosition(std::size_t position)
{
    if (position > _buffer.size())
        throw std::out_of_range("position beyond the buffer");
    _position = position;
}
}
