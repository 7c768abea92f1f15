#pragma once
#include "engine/core/Component.h"
#include "engine/storage/Dictionary.h"
#include <string>

// Whole numbers by name: daily caps of videos, the car of the week. The first start copies them from the game's table
// into the player's folder; what stands there wins.
class GameConfig : public Component
{
public:
    static constexpr const char* fileName = "Config.txt";
    static GameConfig& instance(); // made, and loaded, on first use

    int GetInt(std::string_view key) const; // 0, and an error in the log, when there is no such key
    void Save();
    void LoadFromString(std::string_view text); // a header, then lines of key,value

private:
    void LoadConfig();
    Dictionary<std::string, int> basicConfigInt;
    static inline Ref<GameConfig> __instance;
};
