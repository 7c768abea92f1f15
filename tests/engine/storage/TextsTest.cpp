#include "engine/storage/Texts.h"
#include "engine/core/DataFolder.h"
#include <ft2build.h>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <set>
#include FT_FREETYPE_H

TEST(Texts, FollowTheSelectedLanguage)
{
    EXPECT_EQ(Texts::Languages()[std::size_t(Texts::Language())], "English");
    EXPECT_EQ(Texts::Get("ID_GOAL"), "GOAL!");
    Texts::SetLanguage(0);
    EXPECT_EQ(Texts::Get("ID_GOAL"), "TOR!");
    Texts::SetLanguage(2);
    EXPECT_EQ(Texts::Get("ID_GOAL"), "ГОЛ!");
    Texts::SetLanguage(77); // from a settings file of another version
    EXPECT_EQ(Texts::Get("ID_GOAL"), "GOAL!");
    for (const auto& [locale, name] : {std::pair("de_AT.UTF-8", "Deutsch"), {"ru", "Русский"}, {"C.UTF-8", "English"}})
        EXPECT_EQ(Texts::Languages()[std::size_t(Texts::Spoken(locale))], name);
}

TEST(Texts, AreFoundByKeyAndSheetExceptForItemNames)
{
    EXPECT_TRUE(Texts::Has("ID_button_condition_Upgraded", "ListOneTest"));
    EXPECT_FALSE(Texts::Has("ID_button_condition_Upgraded"));
    EXPECT_EQ(Texts::Get("ID_back_quills"), "Quills");
    EXPECT_EQ(Texts::Get("no such key"), "no such key");
    EXPECT_EQ(Texts::Get("no such key", "no such sheet"), "no such key");
}

TEST(Texts, FallBackToEnglishWhereATranslationIsMissing)
{
    std::string log;
    LogSink before = SetLogSink([&](LogLevel, std::string_view line) { log.append(line) += '\n'; });
    OverrideData("tables/languages.json",
                 R"([{"code": "es", "name": "Español"}, {"code": "en"}, {"code": "de"}, {"code": "ru"}])");
    OverrideData("texts/zz.json", R"({"a": {"es": "uno", "en": "one"}, "b": {"en": "two"}})");
    Texts::Forget();
    Texts::SetLanguage(0);
    EXPECT_EQ(Texts::Get("a", "zz") + Texts::Get("b", "zz"), "unotwo");
    EXPECT_NE(log.find("es: "), std::string::npos) << "the number of missing texts is logged";
    OverrideData("tables/languages.json", std::nullopt);
    OverrideData("texts/zz.json", std::nullopt);
    Texts::Forget();
    SetLogSink(std::move(before));
    EXPECT_EQ(Texts::Get("ID_GOAL"), "GOAL!");
}

// Returns placeholders and tags such as "{X}", "{0}" or "<color=…>". Every translation must contain the same ones.
static std::multiset<std::string> Marks(const std::string& text)
{
    std::multiset<std::string> found;
    for (std::size_t at = 0; (at = text.find_first_of("{<", at)) != std::string::npos;)
    {
        const std::size_t end = text.find_first_of("}>", at);
        found.insert(text.substr(at, end - at));
        at = end;
    }
    return found;
}

TEST(Texts, TranslationsAreCompleteUniqueAndCoveredByTheFont)
{
    FT_Library library;
    FT_Face face;
    ASSERT_EQ(FT_Init_FreeType(&library), 0);
    ASSERT_EQ(FT_New_Face(library, "/usr/share/fonts/truetype/play/Play-Regular.ttf", 0, &face), 0);

    const auto languages = nlohmann::json::parse(*ReadData("tables/languages.json"), nullptr, true, true);
    for (const std::string& path : ListData("texts", ".json"))
    {
        std::set<std::string> keys;
        const auto once = [&](int depth, nlohmann::json::parse_event_t event, nlohmann::json& value)
        {
            const bool isKey = depth == 1 && event == nlohmann::json::parse_event_t::key;
            EXPECT_TRUE(!isKey || keys.insert(value).second) << path << " contains this key twice: " << value;
            return true;
        };
        const auto sheet = nlohmann::json::parse(*ReadData(path), once);
        for (const auto& [key, row] : sheet.items())
            for (const auto& language : languages)
            {
                const std::string code = language["code"], text = row.value(code, "");
                if (text.empty() && !language.value("finished", false))
                    continue;
                EXPECT_FALSE(text.empty()) << path << ": " << key << " in " << code;
                EXPECT_EQ(Marks(text), Marks(row.value("en", ""))) << path << ": " << key << " in " << code;
                for (std::size_t i = 0; i < text.size();)
                {
                    const auto byte = std::uint8_t(text[i]);
                    const int length = byte < 0x80 ? 1 : byte < 0xE0 ? 2 : byte < 0xF0 ? 3 : 4;
                    FT_ULong letter = length == 1 ? byte : byte & (0xFF >> (length + 1));
                    for (int more = 1; more < length; ++more)
                        letter = letter << 6 | (std::uint8_t(text[i + std::size_t(more)]) & 0x3F);
                    EXPECT_TRUE(letter == '\n' || FT_Get_Char_Index(face, letter))
                        << path << ": " << key << " in " << code << ": " << text.substr(i, std::size_t(length));
                    i += std::size_t(length);
                }
            }
    }
    FT_Done_FreeType(library);
}
