#include "framework/network/BinaryCacheReader.h"

#include <algorithm>

namespace Vek::Network::TransmitProtocol
{
std::span<const std::uint8_t> BinaryCacheReader::Take(std::size_t size)
{
    if (size > Remaining())
        throw EndOfDataError();
    _position += size;
    return _data.subspan(_position - size, size);
}

void BinaryCacheReader::Read(bool& value)
{
    value = Take(1)[0] != 0;
}

void BinaryCacheReader::Read(std::string& text)
{
    std::uint64_t size = 0;
    for (int shift = 0;; shift += 7)
    {
        const std::uint8_t group = Take(1)[0];
        size |= std::uint64_t(group & 0x7F) << shift;
        if (group < 0x80)
            break;
        if (shift == 28) // five groups of 7 bits hold any 32-bit length
            throw std::length_error("a text has an invalid length");
    }
    text = DecodeUTF8(Take(std::size_t(size)));
}

void BinaryCacheReader::Read(std::vector<std::uint8_t>& bytes, std::size_t size)
{
    const auto taken = Take(std::min(size, Remaining()));
    bytes.assign(taken.begin(), taken.end());
}

void BinaryCacheReader::SetPosition(std::size_t position)
{
    if (position > _data.size())
        throw EndOfDataError();
    _position = position;
}

static std::size_t CharacterLength(std::span<const std::uint8_t> bytes) // 0 if invalid
{
    const std::uint8_t first = bytes[0];
    if (first < 0x80)
        return 1;
    const std::size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    if (first < 0xC2 || first > 0xF4 || length > bytes.size())
        return 0;
    // The range of the second byte excludes overlong encodings, surrogates, and code points above U+10FFFF.
    const std::uint8_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    const std::uint8_t high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    if (bytes[1] < low || bytes[1] > high)
        return 0;
    const auto follows = [](std::uint8_t byte) { return (byte & 0xC0) == 0x80; };
    return std::all_of(bytes.begin() + 2, bytes.begin() + std::ptrdiff_t(length), follows) ? length : 0;
}

std::string DecodeUTF8(std::span<const std::uint8_t> bytes)
{
    std::string text;
    text.reserve(bytes.size());
    while (!bytes.empty())
    {
        const std::size_t length = CharacterLength(bytes);
        if (length > 0)
            text.append(reinterpret_cast<const char*>(bytes.data()), length);
        else
            text += "\uFFFD";
        bytes = bytes.subspan(std::max<std::size_t>(length, 1));
    }
    return text;
}
}
