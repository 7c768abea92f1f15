#include "framework/core/Encryptor.h"

#include <codecvt>
#include <locale>
#include <openssl/evp.h>
#include <stdexcept>

namespace Vek
{
static const unsigned char* Bytes(std::string_view text)
{
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string Base64Encode(std::string_view bytes)
{
    std::string text((bytes.size() + 2) / 3 * 4, '\0'); // EVP_EncodeBlock adds a zero at the end
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Bytes(bytes), int(bytes.size()));
    return text;
}

std::optional<std::string> Base64Decode(std::string_view text)
{
    std::string bytes(text.size() / 4 * 3, '\0');
    const int size = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), Bytes(text), int(text.size()));
    if (text.size() % 4 != 0 || size != int(bytes.size()))
        return {};
    bytes.resize(bytes.size() - (text.ends_with("==") ? 2 : text.ends_with('='))); // removes the decoded padding
    return bytes;
}

// This converter throws on unpaired surrogates. XOR with a key of ASCII characters never produces any.
using Units = std::wstring_convert<std::codecvt_utf8_utf16<char16_t>, char16_t>;

XOR::XOR(std::string_view secretKey) : _secretKey(Units().from_bytes(secretKey.begin(), secretKey.end()))
{
    if (_secretKey.empty())
        throw std::invalid_argument("the key is empty");
}

std::string XOR::MakeXOR(std::string_view text) const
{
    std::u16string units = Units().from_bytes(text.begin(), text.end());
    for (std::size_t i = 0; i < units.size(); ++i)
        units[i] = char16_t(units[i] ^ _secretKey[i % _secretKey.size()]);
    return Units().to_bytes(units);
}

std::string XOR::Encrypt(std::string_view text) const
{
    return Base64Encode(MakeXOR(text));
}

std::string XOR::Decrypt(std::string_view text) const
{
    const std::optional<std::string> enciphered = Base64Decode(text);
    if (!enciphered)
        throw std::invalid_argument("the text is not encrypted");
    return MakeXOR(*enciphered);
}
}
