#include "framework/storage/LocalStorage.h"

#include "engine/storage/Preferences.h"
#include "framework/core/Encryptor.h"

#include <nlohmann/json.hpp>
#include <set>

namespace Vek
{
using nlohmann::json;

static StoredValue FromJson(const json& value)
{
    if (value.is_boolean())
        return value.get<bool>();
    if (value.is_number_integer())
        return value.get<std::int64_t>();
    if (value.is_number())
        return value.get<double>();
    if (value.is_string())
        return value.get<std::string>();
    return {};
}

static json ToJson(const StoredValue& value)
{
    return std::visit(
        [](const auto& held) -> json
        {
            if constexpr (std::is_same_v<std::decay_t<decltype(held)>, std::monostate>)
                return nullptr;
            else
                return held;
        },
        value);
}

LocalStorage::LocalStorage()
{
    _appEventObserver.Subscribe([this](ApplicationEvent&) { Save(); });
}

void LocalStorage::Add(ILocalStorageParam& param)
{
    _params.push_back(&param);
    Restore(param);
}

void LocalStorage::Restore(ILocalStorageParam& param) const
{
    if (const auto stored = _loadedValues.find(param.Key()); stored != _loadedValues.end())
        param.SetStored(stored->second);
}

void LocalStorage::Remove(ILocalStorageParam& param)
{
    std::erase(_params, &param);
}

void LocalStorage::Load()
{
    if (_isLoaded)
        return;
    _isLoaded = true;
    const std::string text = Preferences::GetText(PlayerPrefsKey);
    if (text.empty())
        return;
    try
    {
        const json document = json::from_bson(Base64Decode(text).value_or(""));
        for (const auto& [key, value] : document.items())
            _loadedValues[key] = FromJson(value);
    }
    catch (const std::exception& error)
    {
        Log::Error(std::string("Can't read the local storage, starting with an empty one: ") + error.what());
        Preferences::SetText(UnreadableKey, text);
        _loadedValues.clear();
    }
    for (ILocalStorageParam* param : _params)
        Restore(*param);
}

void LocalStorage::Save()
{
    if (std::none_of(_params.begin(), _params.end(), [](const ILocalStorageParam* param) { return param->IsDirty(); }))
        return;
    json document = json::object();
    for (const auto& [key, value] : _loadedValues) // including values that weren't used in this run
        document[key] = ToJson(value);
    std::set<std::string> written;
    for (const ILocalStorageParam* param : _params)
    {
        if (!written.insert(param->Key()).second)
            throw std::invalid_argument("two local storage values have the key " + param->Key());
        document[param->Key()] = ToJson(param->Stored());
    }
    const std::vector<std::uint8_t> bytes = json::to_bson(document);
    Preferences::SetText(PlayerPrefsKey, Base64Encode({reinterpret_cast<const char*>(bytes.data()), bytes.size()}));
    Preferences::Save();
}

void LogWrongType(const StoredValue& value, std::string_view type)
{
    const json stored = ToJson(value);
    Log::Error(Join("saved value = ", stored.dump(), "  typeof ", stored.type_name(), " cant cast to T = ", type));
    Log::Error("using the default value");
}
}
