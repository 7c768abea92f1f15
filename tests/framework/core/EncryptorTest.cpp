#include "framework/core/Encryptor.h"

#include <gtest/gtest.h>

using namespace Vek;

TEST(EncryptorTest, EncodesAndDecodesBase64)
{
    const std::pair<std::string, std::string> texts[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xFF\xFE\xFD!", "//79IQ=="}};
    for (const auto& [bytes, text] : texts)
    {
        EXPECT_EQ(Base64Encode(bytes), text);
        EXPECT_EQ(Base64Decode(text), bytes);
    }
    for (const char* broken : {"Zg=", "Z", "Zm9*"})
        EXPECT_FALSE(Base64Decode(broken)) << broken;
}

TEST(EncryptorTest, XorCombinesCharactersWithTheKey)
{
    EXPECT_EQ(XOR("a").Encrypt("abc"), Base64Encode(std::string("\0\x03\x02", 3)));
    EXPECT_EQ(XOR("ab").Encrypt("aaaa"), Base64Encode(std::string("\0\x03\0\x03", 4)));
    const std::string text = "Гонка, naïve 🚗 €";
    EXPECT_EQ(XOR("key").Decrypt(XOR("key").Encrypt(text)), text);
    EXPECT_THROW(XOR("key").Decrypt("*"), std::invalid_argument);
    EXPECT_THROW(XOR(""), std::invalid_argument);
}
