#include "engine/storage/Texts.h"

#include "engine/core/DataFile.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"

#include <memory>
#include <optional>

namespace
{
struct LanguageRow
{
    std::string code, name;
    bool finished = false;
};
using Entry = std::vector<std::string>; // by language
using Sheet = std::map<std::string, Entry, std::less<>>;

struct Book // everything in data/texts
{
    std::vector<LanguageRow> languages;
    std::vector<std::string> names;
    std::size_t english = 0;
    std::map<std::string, Sheet, std::less<>> sheets;
    Book();
};
std::unique_ptr<Book> book;
std::optional<int> chosen; // index of the language; English until it is set

const Book& All()
{
    if (!book)
        book = std::make_unique<Book>();
    return *book;
}

// Replaces missing texts with the English ones. `missing` counts them per language, but only for unfinished languages.
// In finished ones, they are errors.
Entry ReadEntry(const std::string& key, const DataValue& row, const Book& into, DataErrors& errors,
                std::vector<int>& missing)
{
    const std::vector<LanguageRow>& languages = into.languages;
    Entry texts(languages.size());
    for (const auto& [code, text] : row.fields)
        if (const auto language = std::ranges::find(languages, code, &LanguageRow::code); language == languages.end())
            errors.Add(text.line, Join(key, ": there is no language \"", code, "\"",
                                       Instead(code, languages, &LanguageRow::code)));
        else if (text.kind != DataValue::Kind::Text)
            errors.Add(text.line, Join(key, ": write the text of \"", code, "\" in quotes"));
        else
            texts[std::size_t(language - languages.begin())] = text.text;
    for (std::size_t i = 0; i < texts.size(); ++i)
        if (texts[i].empty())
        {
            if (languages[i].finished)
                errors.Add(row.line, Join(key, " has no text in \"", languages[i].code, "\""));
            else
                ++missing[i];
            texts[i] = texts[into.english];
        }
    return texts;
}

Sheet ReadSheet(const std::string& path, const Book& into, std::vector<int>& missing)
{
    DataErrors errors{path, {}};
    Sheet sheet;
    for (const auto& [key, row] : ParseJson(ReadData(path).value_or(""), errors).fields)
        if (!sheet.try_emplace(key, ReadEntry(key, row, into, errors, missing)).second)
            errors.Add(row.line, Join(key, " is defined twice"));
    for (const std::string& line : errors.lines)
        LogError(line);
    return sheet;
}

Book::Book()
{
    ReadTable("tables/languages.json", languages);
    const auto place = [&] { return std::ranges::find(languages, "en", &LanguageRow::code) - languages.begin(); };
    if (place() == std::ssize(languages))
        languages.push_back({"en", "English", true});
    english = std::size_t(place());
    for (const LanguageRow& language : languages)
        names.push_back(language.name);

    std::vector<int> missing(languages.size());
    for (const std::string& path : ListData("texts", ".json"))
        sheets[path.substr(6, path.size() - 11)] = ReadSheet(path, *this, missing); // "texts/NAME.json"
    for (std::size_t i = 0; i < missing.size(); ++i)
        if (missing[i])
            LogWarning(languages[i].code, ": ", missing[i], " texts are missing and appear in English");
}

const Entry* Find(std::string_view key, std::string_view sheetName)
{
    const auto& sheets = All().sheets;
    const auto sheet = sheets.find(sheetName.empty() ? "default" : sheetName);
    if (sheet != sheets.end())
        if (const auto entry = sheet->second.find(key); entry != sheet->second.end())
            return &entry->second;
    return sheetName.empty() ? Find(key, "gears") : nullptr;
}
}

const std::string& Texts::Get(std::string_view key, std::string_view sheet)
{
    if (const Entry* entry = Find(key, sheet))
        return (*entry)[std::size_t(Language())];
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
    return All().names;
}

int Texts::Language()
{
    return chosen.value_or(int(All().english));
}

int Texts::Spoken(std::string_view locale)
{
    const auto spoken =
        std::ranges::find(All().languages, locale.substr(0, locale.find_first_of("_.")), &LanguageRow::code);
    return int(spoken == All().languages.end() ? std::ptrdiff_t(All().english) : spoken - All().languages.begin());
}

void Texts::SetLanguage(int index)
{
    const int before = Language();
    chosen = index >= 0 && index < int(All().names.size()) ? index : int(All().english);
    if (chosen != before)
        onLanguage();
}

void Texts::Forget()
{
    book.reset();
    chosen.reset();
}

DESCRIBE_RECORD(LanguageRow, code, name, finished);
