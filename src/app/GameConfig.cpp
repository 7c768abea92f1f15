#include "app/GameConfig.h"

#include "app/AdManager.h"
#include "app/TextTools.h"
#include "engine/core/DataFolder.h"
#include "engine/storage/Files.h"
#include "engine/storage/SavedRecord.h"

GameConfig& GameConfig::instance()
{
    if (!__instance)
        FirstUse(__instance, "GameConfig").LoadConfig();
    return *__instance;
}

int GameConfig::GetInt(std::string_view key) const
{
    if (const int* value = basicConfigInt.Find(key))
        return *value;
    LogError("No Key Found ", key);
    return 0;
}

void GameConfig::Save()
{
    SaveRecord(Files::Private(fileName), basicConfigInt);
}

// Saved values override the table. Keys that are missing in the saved file come from the table.
void GameConfig::LoadConfig()
{
    if (const auto table = ReadData("tables/Config.txt"))
        LoadFromString(*table);
    const std::string path = Files::Private(fileName);
    const bool isThere = Files::Read(path).has_value(); // check first: LoadRecord moves a broken file away
    if (decltype(basicConfigInt) saved; LoadRecord(path, saved))
    {
        LogInfo("Config File Loaded");
        for (const auto& [key, value] : saved)
            if (key != AdManager::kShopCoinsBig) // older versions wrongly saved 0 for this key
                basicConfigInt[key] = value;
        return;
    }
    if (isThere)
        LogError("Failed to load ", fileName);
    else
        LogInfo("Config File not Exist");
    LogInfo("Use Default Config");
    Save();
}

void GameConfig::LoadFromString(std::string_view text)
{
    LogInfo(text);
    basicConfigInt.clear();
    const auto lines = Split(text, '\n');
    for (std::size_t i = 1; i < lines.size(); ++i) // skips the header
    {
        const auto fields = Split(lines[i], ',');
        const std::string key(fields[0]);
        const auto value = fields.size() > 1 ? ToNumber<int>(Trim(fields[1])) : std::nullopt;
        if (!value)
        {
            if (!lines[i].empty())
                LogError("Invalid int value for key ", key);
        }
        else if (basicConfigInt.Find(key))
            LogError("Duplicate Key ", key);
        else
            basicConfigInt[key] = *value;
    }
}

DESCRIBE(GameConfig, Component);
