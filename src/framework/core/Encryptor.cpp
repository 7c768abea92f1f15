#include "framework/core/Encryptor.h"

#include <array>
#include <cstdint>
#include <stdexcept>

namespace Vek
{
static constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string Base64Encode(std::string_view bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (; !bytes.empty(); bytes.remove_prefix(std::min<std::size_t>(3, bytes.size())))
    {
        const auto byte = [&](std::size_t i) { return i < bytes.size() ? std::uint32_t(std::uint8_t(bytes[i])) : 0; };
        const std::uint32_t group = byte(0) << 16 | byte(1) << 8 | byte(2);
        text += digits[group >> 18];
        text += digits[group >> 12 & 63];
        text += bytes.size() > 1 ? digits[group >> 6 & 63] : '=';
        text += bytes.size() > 2 ? digits[group & 63] : '=';
    }
    return text;
}

std::optional<std::string> Base64Decode(std::string_view text)
{
    if (text.size() % 4 != 0)
        return {};
    const std::size_t filling = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    text.remove_suffix(filling);
    std::string bytes;
    std::uint32_t group = 0;
    int bits = 0;
    for (const char digit : text)
    {
        const std::size_t value = digits.find(digit);
        if (value == std::string_view::npos)
            return {};
        group = group << 6 | std::uint32_t(value);
        bits += 6;
        if (bits < 8)
            continue;
        bits -= 8;
        bytes += char(group >> bits & 0xFF);
    }
    return bytes;
}

// Both ways take well-formed texts only; half a pair of surrogates cannot come out of a key of ordinary letters.
static std::u16string ToUnits(std::string_view text)
{
    std::u16string units;
    for (std::size_t i = 0; i < text.size();)
    {
        const auto byte = [&](std::size_t at) { return at < text.size() ? std::uint32_t(std::uint8_t(text[at])) : 0; };
        const std::uint32_t first = byte(i);
        const std::size_t length = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
        std::uint32_t character = length == 1 ? first : first & (0x7F >> length);
        for (std::size_t next = 1; next < length; ++next)
            character = character << 6 | (byte(i + next) & 0x3F);
        if (character >= 0x10000)
        {
            units += char16_t(0xD800 + ((character - 0x10000) >> 10));
            character = 0xDC00 + (character & 0x3FF);
        }
        units += char16_t(character);
        i += length;
    }
    return units;
}

static std::string ToText(std::u16string_view units)
{
    std::string text;
    for (std::size_t i = 0; i < units.size(); ++i)
    {
        std::uint32_t character = units[i];
        if (character >= 0xD800 && character < 0xDC00 && i + 1 < units.size())
            character = 0x10000 + ((character - 0xD800) << 10) + (units[++i] - 0xDC00u);
        if (character < 0x80)
            text += char(character);
        else if (character < 0x800)
            text += {char(0xC0 | character >> 6), char(0x80 | (character & 0x3F))};
        else if (character < 0x10000)
            text +=
                {char(0xE0 | character >> 12), char(0x80 | (character >> 6 & 0x3F)), char(0x80 | (character & 0x3F))};
        else
            text += {char(0xF0 | character >> 18), char(0x80 | (character >> 12 & 0x3F)),
                     char(0x80 | (character >> 6 & 0x3F)), char(0x80 | (character & 0x3F))};
    }
    return text;
}

XOR::XOR(std::string_view secretKey) : _secretKey(ToUnits(secretKey))
{
    if (_secretKey.empty())
        throw std::invalid_argument("an empty key");
}

std::string XOR::MakeXOR(std::string_view text) const
{
    std::u16string units = ToUnits(text);
    for (std::size_t i = 0; i < units.size(); ++i)
        units[i] = char16_t(units[i] ^ _secretKey[i % _secretKey.size()]);
    return ToText(units);
}

std::string XOR::Encrypt(std::string_view text) const
{
    return Base64Encode(MakeXOR(text));
}

std::string XOR::Decrypt(std::string_view text) const
{
    const std::optional<std::string> enciphered = Base64Decode(text);
    if (!enciphered)
        throw std::invalid_argument("the text is not enciphered");
    return MakeXOR(*enciphered);
}
}
