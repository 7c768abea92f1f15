#pragma once
// Tables of goals, and of bundles that only a test scene sells. Designers edit them in data/tables/goals.json and
// resources.json; the build converts them to the binary format that the game reads.
#include "engine/storage/Record.h"
#include "profile/TaskReward.h"
#include <vector>

// Returns an error message if `key` isn't a mission event, otherwise an empty string. Every mission event has a text in
// texts/Tasks.json.
std::string EventProblem(const std::string& key);

// A bundle sold for crystals.
struct BuyResourcesPreset
{
    std::string id_key, name;
    std::string cost; // crystals
    TaskReward reward;
    std::string lineText;
    int color = 0, indexSprite = 0;
};

// Reads a converted table into `into`. If it is missing or broken, logs an error and leaves `into` empty.
void LoadPreset(std::string_view name, void* into, const StoredType& type);
template <class T>
T LoadPresets(std::string_view name)
{
    T presets;
    LoadPreset(name, &presets, StoredTypeOf<T>());
    return presets;
}
