#pragma once
// The tables that goals are made from. People edit them in data/tables/goals.json and resources.json; the build turns
// them into the stored form that the game reads.
#include "engine/storage/Record.h"
#include "profile/TaskReward.h"
#include <vector>

// What is wrong with a key that no goal can count: nothing, where players have a text for it in texts/Tasks.json.
std::string EventProblem(const std::string& key);

struct BuyResourcesPreset // a bundle of the crystal shop
{
    std::string id_key, name;
    std::string cost; // crystals
    TaskReward reward;
    std::string lineText;
    int color = 0, indexSprite = 0;
};

// Reads one of the built tables; logs and leaves it empty when it is missing or broken.
void LoadPreset(std::string_view name, void* into, const StoredType& type);
template <class T>
T LoadPresets(std::string_view name)
{
    T presets;
    LoadPreset(name, &presets, StoredTypeOf<T>());
    return presets;
}
