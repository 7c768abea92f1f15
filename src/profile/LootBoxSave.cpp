#include "profile/LootBoxSave.h"

#include "engine/storage/Record.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"

static constexpr Rarity rarities[] = {Rarity::common, Rarity::rare, Rarity::mythic};

static int InitialCounter(Rarity rarity)
{
    return LootBoxLibrary::instance().rarityValues().at(std::size_t(rarity));
}

// Shifts all counters so that the smallest one is 1, and keeps the differences between them.
template <class Counters>
static void Normalise(Counters& counters)
{
    int smallest = INT_MAX;
    for (const auto& [key, count] : counters)
        smallest = std::min(smallest, count);
    for (auto& [key, count] : counters)
        count -= smallest - 1;
}

float LootBoxSave::GetRarityProbablity(Rarity rarity)
{
    return float(raritySaves.Get(rarity, InitialCounter(rarity)));
}

float LootBoxSave::GetTypeProbablity(LootType type) const
{
    return float(typeSaves.Get(type, 1));
}

float LootBoxSave::GetComplexProbablity(const LootDropData& drop)
{
    return GetRarityProbablity(drop.rarity()) * GetTypeProbablity(drop.lootType());
}

void LootBoxSave::OptimizeRaritySettings()
{
    for (const Rarity rarity : rarities)
        if (!raritySaves.Find(rarity))
            raritySaves[rarity] = InitialCounter(rarity);
    Normalise(raritySaves);
}

void LootBoxSave::SaveLoot(const LootDropData& drawn, bool isType, bool isRarity)
{
    ++_cardsCount;
    if (isType)
    {
        ++typeSaves[drawn.lootType()];
        Normalise(typeSaves);
    }
    if (isRarity)
    {
        OptimizeRaritySettings(); // sets missing counters: the rarity must not start from 0
        raritySaves[drawn.rarity()] += InitialCounter(drawn.rarity());
        OptimizeRaritySettings();
    }
}

std::vector<LootType> LootBoxSave::GetOwnedTypes() const
{
    std::vector<LootType> types;
    for (const auto& [type, count] : typeSaves)
        types.push_back(type);
    return types;
}

void LootBoxSave::UpdateRaityAndTypes()
{
    typeSaves.clear();
    raritySaves.clear();
    _recivedLootParts = 0;
    for (const auto& card : Library::instance().lootBoxSettings.lootBoxCardsSorted)
        if (const auto* item = dynamic_cast<const LootDropDataShopItem*>(card.get()))
        {
            const int parts = PlayerScript::playerScript().inventory().GetRecivedCraftItemsCount(*item);
            typeSaves[item->lootType()] += parts;
            raritySaves[item->rarity()] += parts;
            _recivedLootParts += parts;
        }
    // The weight is 1 / counter, so counters of 0 must be avoided.
    for (auto& [type, count] : typeSaves)
        count = std::max(1, count);
    for (auto& [rarity, count] : raritySaves)
        count = std::max(1, count);
}

void LootBoxSave::Clear()
{
    typeSaves.clear();
    raritySaves.clear();
    _cardsCount = 0;
}

STORED(LootBoxSave, _recivedLootParts, typeSaves, raritySaves, _cardsCount);
