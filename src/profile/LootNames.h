#pragma once
#include "engine/storage/Dictionary.h"
#include <string>

// Names of rarities, types and items in the balancing tables.
class LootNames
{
public:
    Dictionary<std::string, int> rarityNames, typesNames;
    Dictionary<std::string, Dictionary<int, std::string>> itemsNames;
    void AddRarityName(int value, const std::string& name);
    void AddTypesName(int value, const std::string& name);
    void AddItemName(const std::string& typeName, int index, const std::string& itemName);
    int StringToRarity(const std::string& name) const { return rarityNames.Get(name, -1); }
    int StringToTyme(const std::string& name) const { return typesNames.Get(name, -1); }
    std::string IntToRarity(int value) const;
    std::string IntToType(int value) const;
    std::string GetItemName(int type, int index) const;
};
