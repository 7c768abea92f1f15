#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Vek
{
std::string Base64Encode(std::string_view bytes);
std::optional<std::string> Base64Decode(std::string_view text); // null if its length or a character is invalid

class IEncryptor
{
public:
    virtual ~IEncryptor() = default;
    virtual std::string Encrypt(std::string_view text) const = 0;
    virtual std::string Decrypt(std::string_view text) const = 0; // throws if the text can't be a result of Encrypt
};

// XORs the UTF-16 units of a text with those of a key, and encodes the result as Base64. This hides texts from a casual
// look, but isn't secure.
class XOR : public IEncryptor
{
public:
    explicit XOR(std::string_view secretKey); // must not be empty
    std::string Encrypt(std::string_view text) const override;
    std::string Decrypt(std::string_view text) const override;

private:
    std::string MakeXOR(std::string_view text) const;
    std::u16string _secretKey;
};
}
