#include "profile/LootNames.h"

#include "engine/core/Log.h"

template <class Names>
static std::string NameOf(const Names& names, int value)
{
    for (const auto& [name, number] : names)
        if (number == value)
            return name;
    return Join("ERROR_", value);
}

static void Add(Dictionary<std::string, int>& names, int value, const std::string& name)
{
    if (names.Find(name))
        return LogError("\"", name, "\" already has a number, ignoring ", value);
    names[name] = value;
}

void LootNames::AddRarityName(int value, const std::string& name)
{
    Add(rarityNames, value, name);
}

void LootNames::AddTypesName(int value, const std::string& name)
{
    Add(typesNames, value, name);
}

void LootNames::AddItemName(const std::string& typeName, int index, const std::string& itemName)
{
    if (Dictionary<int, std::string>& names = itemsNames[typeName]; !names.Find(index))
        names[index] = itemName;
}

std::string LootNames::IntToRarity(int value) const
{
    return NameOf(rarityNames, value);
}

std::string LootNames::IntToType(int value) const
{
    return NameOf(typesNames, value);
}

std::string LootNames::GetItemName(int type, int index) const
{
    const std::string typeName = IntToType(type);
    const Dictionary<int, std::string>* names = itemsNames.Find(typeName);
    if (!names)
        return Join(type, "_", index);
    const std::string* name = names->Find(index);
    return name ? *name : Join(typeName, "_", index);
}
