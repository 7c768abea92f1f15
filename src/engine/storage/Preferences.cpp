#include "engine/storage/Preferences.h"

#include <nlohmann/json.hpp>
#include <variant>

using Stored = std::variant<int, float, std::string>;
static std::map<std::string, Stored, std::less<>> values;
static bool changed;

template <class T>
static const T* Find(std::string_view name)
{
    const auto found = values.find(name);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

template <class T>
static T Get(std::string_view name, T fallback)
{
    const T* value = Find<T>(name);
    return value ? *value : fallback;
}

static void Set(std::string_view name, Stored value)
{
    const auto found = values.find(name);
    if (found != values.end() && found->second == value)
        return;
    changed = true;
    values.insert_or_assign(std::string(name), std::move(value));
}

int Preferences::GetInt(std::string_view name, int fallback)
{
    return Get(name, fallback);
}

float Preferences::GetFloat(std::string_view name, float fallback)
{
    return Get(name, fallback);
}

std::string Preferences::GetText(std::string_view name, std::string_view fallback)
{
    return Get(name, std::string(fallback));
}

bool Preferences::Has(std::string_view name)
{
    return values.contains(name);
}

void Preferences::SetInt(std::string_view name, int value)
{
    Set(name, value);
}

void Preferences::SetFloat(std::string_view name, float value)
{
    Set(name, std::isfinite(value) ? value : 0.f); // JSON has no infinity or NaN
}

void Preferences::SetText(std::string_view name, std::string_view value)
{
    if (const std::string* stored = Find<std::string>(name); !stored || *stored != value)
        Set(name, std::string(value));
}

void Preferences::Remove(std::string_view name)
{
    const auto found = values.find(name);
    if (found == values.end())
        return;
    changed = true;
    values.erase(found);
}

void Preferences::RemoveAll()
{
    changed = changed || !values.empty();
    values.clear();
}

// --- the file: {"isMus": 1, "volumeMusic": 1.0, "name": "Ann"}; 1 is read as an int, 1.0 as a float

static std::string FilePath()
{
    return Files::Private("preferences.json");
}

static bool Take(const std::string& text)
{
    const auto file = nlohmann::json::parse(text, nullptr, false);
    if (!file.is_object())
        return false;
    values.clear();
    for (const auto& [name, value] : file.items())
        if (value.is_number_integer())
            values[name] = value.get<int>();
        else if (value.is_number_float())
            values[name] = value.get<float>();
        else if (value.is_string())
            values[name] = value.get<std::string>();
    return true;
}

void Preferences::Load()
{
    values.clear();
    Files::Load(FilePath(), Take);
    changed = false;
}

bool Preferences::Save()
{
    return SaveWith({});
}

bool Preferences::SaveWith(std::vector<Files::Content> others)
{
    if (changed)
    {
        nlohmann::json file = nlohmann::json::object();
        for (const auto& [name, value] : values)
            std::visit([&, &name = name](const auto& plain) { file[name] = plain; }, value);
        // A text with invalid UTF-8 must not prevent saving everything else.
        others.push_back({FilePath(), file.dump(1, ' ', false, nlohmann::json::error_handler_t::replace) + "\n"});
    }
    if (others.empty())
        return true;
    const bool written = Files::Write(others);
    changed = changed && !written;
    return written;
}
