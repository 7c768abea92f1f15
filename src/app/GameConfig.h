#pragma once
#include "engine/core/Component.h"
#include "engine/storage/Dictionary.h"
#include <string>

// Integer settings by name, such as the daily limits of rewarded videos or the discounted car. The first start copies
// them from data/tables/Config.txt to the player's folder. After that, the player's file overrides the table, except
// for kShopCoinsBig.
class GameConfig : public Component
{
public:
    static constexpr const char* fileName = "Config.txt";
    static GameConfig& instance(); // created and loaded on first use

    int GetInt(std::string_view key) const; // logs an error and returns 0 if the key is missing
    void Save();
    void LoadFromString(std::string_view text); // a header line, then lines of key,value

private:
    void LoadConfig();
    Dictionary<std::string, int> basicConfigInt;
    static inline Ref<GameConfig> __instance;
};
