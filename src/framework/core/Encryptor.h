#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Vek
{
std::string Base64Encode(std::string_view bytes);
std::optional<std::string> Base64Decode(std::string_view text); // none when it is no Base64

class IEncryptor
{
public:
    virtual ~IEncryptor() = default;
    virtual std::string Encrypt(std::string_view text) const = 0;
    virtual std::string Decrypt(std::string_view text) const = 0; // throws when it was not enciphered so
};

// Hides texts from a casual look, and from nothing else: their 16-bit characters are combined with those of a key.
class XOR : public IEncryptor
{
public:
    explicit XOR(std::string_view secretKey); // at least one character
    std::string Encrypt(std::string_view text) const override;
    std::string Decrypt(std::string_view text) const override;

private:
    std::string MakeXOR(std::string_view text) const;
    std::u16string _secretKey;
};
}
