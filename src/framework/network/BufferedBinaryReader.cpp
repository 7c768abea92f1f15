#include "framework/network/BufferedBinaryReader.h"

#include "framework/network/BinaryCacheReader.h"

#include <algorithm>
#include <stdexcept>

namespace Vek::Network::TransmitProtocol
{
BufferedBinaryReader::BufferedBinaryReader(std::span<const std::uint8_t> stream, int bufferSize)
    : stream(stream), buffer(std::size_t(bufferSize)), bufferOffset(bufferSize)
{
}

bool BufferedBinaryReader::FillBuffer()
{
    const auto unread = std::copy(buffer.begin() + bufferOffset, buffer.end(), buffer.begin());
    const std::size_t free = std::min(std::size_t(bufferOffset), stream.size());
    const auto end = std::copy_n(stream.begin(), free, unread);
    std::fill(end, buffer.end(), 0);
    stream = stream.subspan(free);
    bufferOffset = 0;
    numBufferedBytes = int(end - buffer.begin());
    return end == buffer.end();
}

int BufferedBinaryReader::NumBytesAvailable() const
{
    return std::max(0, numBufferedBytes - bufferOffset);
}

std::span<const std::uint8_t> BufferedBinaryReader::Take(std::int64_t size)
{
    if (size < 0 || size > std::int64_t(buffer.size()) - bufferOffset)
        throw std::out_of_range("unexpected end of data");
    bufferOffset += int(size);
    return {buffer.data() + bufferOffset - size, std::size_t(size)};
}

std::uint8_t BufferedBinaryReader::ReadByte()
{
    return Take(1)[0];
}

std::vector<std::uint8_t> BufferedBinaryReader::ReadArray(int size)
{
    const auto bytes = Take(size);
    return {bytes.begin(), bytes.end()};
}

std::uint32_t BufferedBinaryReader::Read7BitEncodedInt()
{
    std::uint32_t value = 0;
    for (int shift = 0; shift < 35; shift += 7)
    {
        const std::uint8_t group = ReadByte();
        value |= std::uint32_t(group & 0x7F) << shift;
        if (group < 0x80)
            return value;
    }
    throw std::length_error("invalid number");
}

std::string BufferedBinaryReader::ReadString()
{
    return DecodeUTF8(Take(Read7BitEncodedInt()));
}

std::string BufferedBinaryReader::ReadUTF8()
{
    return DecodeUTF8(Take(ReadInt16()));
}
}
