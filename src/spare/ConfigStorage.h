#pragma once
// Configurations from JSON, by id:
//   {"ConfigVersion": 3, "DefaultConfigId": "city", "Configs": {"city": {...}, "desert": {...}}}
// A config can be of any type that the JSON library can convert. Include this in source files only.
#include "framework/core/Log.h"

#include <map>
#include <mutex>
#include <nlohmann/json.hpp>
#include <optional>

namespace Vek
{
template <class Id, class Config>
struct ObjectConfigDictionaryCollection
{
    std::int32_t ConfigVersion = 0;
    Id DefaultConfigId{};
    std::map<Id, Config> Configs;

    std::optional<Config> GetConfig(const Id& id) const
    {
        const auto found = Configs.find(id);
        return found == Configs.end() ? std::nullopt : std::optional(found->second);
    }
    std::optional<Config> GetDefaultConfig() const { return GetConfig(DefaultConfigId); }
    std::optional<Config> GetFirstExistingConfig() const
    {
        return Configs.empty() ? std::nullopt : std::optional(Configs.begin()->second);
    }
};

template <class Config>
struct ObjectConfigListCollection
{
    std::int32_t ConfigVersion = 0;
    std::vector<Config> Configs;
};

class IConfigStorage
{
public:
    virtual ~IConfigStorage() = default;
    virtual void InitConfigs(const std::string& text) = 0; // invalid text is logged and changes nothing
    virtual std::int32_t ConfigVersion() const = 0;
};

template <class Id, class Config>
class DictionaryConfigStorage : public IConfigStorage
{
public:
    ObjectConfigDictionaryCollection<Id, Config> ConfigCollection;

    void InitConfigs(const std::string& text) override
    {
        try
        {
            const nlohmann::json json = nlohmann::json::parse(text);
            ObjectConfigDictionaryCollection<Id, Config> read;
            read.ConfigVersion = json.at("ConfigVersion");
            read.DefaultConfigId = json.at("DefaultConfigId").template get<Id>();
            for (const auto& [key, config] : json.at("Configs").items())
                read.Configs[ReadId(key)] = config.template get<Config>();
            ConfigCollection = std::move(read);
        }
        catch (...)
        {
            Log::Error(std::current_exception());
        }
    }
    std::int32_t ConfigVersion() const override { return ConfigCollection.ConfigVersion; }
    std::optional<Config> GetDefaultConfig() const { return ConfigCollection.GetDefaultConfig(); }
    std::optional<Config> GetConfig(const Id& id) const { return ConfigCollection.GetConfig(id); }
    void Replace(const Id& id, Config config) { ConfigCollection.Configs.insert_or_assign(id, std::move(config)); }

private:
    static Id ReadId(const std::string& key)
    {
        if constexpr (std::is_same_v<Id, std::string>)
            return key;
        else
            return nlohmann::json::parse(key).get<Id>();
    }
};

// Thread-safe version of DictionaryConfigStorage, without Replace.
template <class Id, class Config>
class SyncDictionaryConfigStorage : public IConfigStorage
{
public:
    void InitConfigs(const std::string& text) override
    {
        const std::lock_guard guard(_sync);
        _storage.InitConfigs(text);
    }
    std::int32_t ConfigVersion() const override
    {
        const std::lock_guard guard(_sync);
        return _storage.ConfigVersion();
    }
    std::optional<Config> GetDefaultConfig() const
    {
        const std::lock_guard guard(_sync);
        return _storage.GetDefaultConfig();
    }
    std::optional<Config> GetConfig(const Id& id) const
    {
        const std::lock_guard guard(_sync);
        return _storage.GetConfig(id);
    }

private:
    mutable std::mutex _sync;
    DictionaryConfigStorage<Id, Config> _storage;
};
}
