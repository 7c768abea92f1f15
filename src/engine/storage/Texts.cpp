#include "engine/storage/Texts.h"

#include "engine/core/Files.h"
#include <nlohmann/json.hpp>

// Players' settings hold the place in this list, and the game starts with 1: append, never reorder.
static constexpr std::string_view codes[] = {"de", "en", "ru"};
static const std::string names[] = {"Deutsch", "English", "Русский"};
static constexpr int LanguageCount = std::size(codes), English = 1;

using Entry = std::array<std::string, LanguageCount>;
using Sheet = std::map<std::string, Entry, std::less<>>;
static int language = English;

static Sheet ReadSheet(const std::string& path)
{
    Sheet sheet;
    const auto file = nlohmann::json::parse(ReadData(path).value_or(""), nullptr, false, true);
    if (!file.is_object())
    {
        LogError(path, " is no table of texts");
        return sheet;
    }
    for (const auto& [key, row] : file.items())
        for (int i = 0; i < LanguageCount; ++i)
        {
            const auto text = row.find(codes[i]);
            if (text != row.end() && text->is_string())
                sheet[key][std::size_t(i)] = text->get<std::string>();
            else
                LogError(path, ": ", key, " has no text in ", codes[i]);
        }
    return sheet;
}

static const Entry* Find(std::string_view key, std::string_view sheetName)
{
    static const std::map<std::string, Sheet, std::less<>> sheets = []
    {
        std::map<std::string, Sheet, std::less<>> all;
        for (const std::string& path : ListData("texts", ".json"))
            all[path.substr(6, path.size() - 11)] = ReadSheet(path); // "texts/NAME.json"
        return all;
    }();
    const auto sheet = sheets.find(sheetName.empty() ? "default" : sheetName);
    if (sheet != sheets.end())
        if (const auto entry = sheet->second.find(key); entry != sheet->second.end())
            return &entry->second;
    return sheetName.empty() ? Find(key, "gears") : nullptr;
}

const std::string& Texts::Get(std::string_view key, std::string_view sheet)
{
    if (const Entry* entry = Find(key, sheet))
        return (*entry)[std::size_t(language)];
    static std::map<std::string, std::string, std::less<>> missing;
    auto known = missing.find(key);
    if (known == missing.end())
    {
        known = missing.emplace(key, key).first;
        if (!key.empty())
            LogWarning("no text for \"", key, "\"", sheet.empty() ? "" : " in ", sheet);
    }
    return known->second;
}

bool Texts::Has(std::string_view key, std::string_view sheet)
{
    return Find(key, sheet);
}

std::span<const std::string> Texts::Languages()
{
    return names;
}

int Texts::Language()
{
    return language;
}

void Texts::SetLanguage(int place)
{
    const int before = std::exchange(language, place >= 0 && place < LanguageCount ? place : English);
    if (language != before)
        onLanguage();
}
