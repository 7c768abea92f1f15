#include "devtools/LootStatistic.h"

#include "devtools/LootGenerator.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "garage/GarageItems.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include <set>

void UI_SimpleSpriteItem::SetValues(const ShopItemObj& shown)
{
    item = &shown;
    itemSprite->sprite = GarageItems::PictureOf(shown);
}

void UI_SimpleSpriteItem::UpdateVisual()
{
    const int has = PlayerScript::playerScript().inventory().CraftPartsCount(*item);
    count->SetText(has ? Join(has) : "");
    itemSprite->color.a = has && !carCountBack ? 1 : 0.5f;
    rarityBack->color.a = has ? 1 : 0.5f;
    if (carCountBack)
        carCountBack->SetActive(has);
}

void UI_StatPanel::UpdateVisual()
{
    int total = 0;
    std::array<int, LootGenerator::Rarities> counts{}, cards{};
    for (const CardSaveData& record : data)
    {
        total += record.count;
        counts.at(std::size_t(record.rarity)) += record.count;
        ++cards[std::size_t(record.rarity)];
    }
    if (allCount)
        allCount->SetText(Join(total));
    for (std::size_t i = 0; i < rarityTexts.size(); ++i)
        rarityTexts[i]->SetText(i >= counts.size()      ? "-"
                                : counts[i] == cards[i] ? Join(counts[i])
                                                        : Join(counts[i], " (", cards[i], ")"));
}

void UI_StatisticPanel::OnStarted()
{
    BuildUI();
    UpdateStats();
}

void UI_StatisticPanel::BuildUI()
{
    std::set<const ShopItemObj*> known;
    std::map<const ShopItemObj*, Object*> cars;
    const auto add = [&](const ShopItemObj& item, const Object& prefab, Object& below) -> Object&
    {
        Object& tile = Copy(prefab, &below);
        tile.SetActive(true);
        tiles.emplace_back(tile.Get<UI_SimpleSpriteItem>())->SetValues(item);
        return tile;
    };
    const auto& cards = Library::instance().lootBoxSettings.lootBoxCardsSorted;
    for (const bool isDecalsTurn : {false, true}) // they lie on the tile of their car
        for (const auto& card : cards)
        {
            const auto* drop = dynamic_cast<const LootDropDataShopItem*>(card.get());
            const ShopItemObj* item = drop ? drop->target() : nullptr;
            const LootType type = card->lootType();
            if (!item || (type == LootType::decal) != isDecalsTurn || !known.insert(item).second)
                continue;
            if (type == LootType::car)
                cars[item] = &add(*item, *carPanelPrefab, *carPanelPrefab->Parent());
            else if (type == LootType::wheel)
                add(*item, *wheelPanelPrefab, *wheelPanelPrefab->Parent());
            else if (IsPowerUp(drop->GetItemType()))
                add(*item, *weaponPanelPrefab, *weaponPanelPrefab->Parent());
            else if (const auto car = cars.find(item->parentCar); isDecalsTurn && car != cars.end())
                add(*item, *car->second->Find("Decal"), *car->second->Find("Decals"));
        }
}

void UI_StatisticPanel::UpdateStats()
{
    for (const Ref<UI_SimpleSpriteItem>& tile : tiles)
        tile->UpdateVisual();
    if (LootGenerator::instance)
        UpdateSums();
}

void UI_StatisticPanel::UpdateSums()
{
    std::vector<int> boxes(boxCountTexts.size());
    for (const Ref<UI_StatPanel>& sum : sums)
        sum->Clear();
    for (const LootBoxesLog& box : LootGenerator::instance->saves.itemsLog)
    {
        if (std::size_t(box.lootBoxType) < boxes.size())
            ++boxes[std::size_t(box.lootBoxType)];
        for (const CardSaveData& card : box.cards)
            if (std::size_t(card.category) < sums.size() && !rarityFilter.at(std::size_t(card.rarity)))
                sums[std::size_t(card.category)]->AddData(card);
    }
    for (const Ref<UI_StatPanel>& sum : sums)
        sum->UpdateVisual();
    for (std::size_t i = 0; i < boxes.size(); ++i)
        boxCountTexts[i]->SetText(Join(boxes[i]));
}

void UI_StatisticPanel::SetRarityFilter(std::size_t rarity, bool isHide)
{
    rarityFilter.at(rarity) = isHide;
    UpdateStats();
}

void UI_StatisticPanel::DrawBox(int boxType)
{
    LootGenerator& generator = *LootGenerator::instance;
    const std::vector<LootItem> drawn = generator.GenerateBox(boxType);
    generator.SaveLootBox(boxType, drawn);
    const LootNames& names = generator.config;
    std::string text;
    for (const LootItem& item : drawn)
        text += Join(text.empty() ? "" : ",  ", names.IntToRarity(item.m_rarity), " ",
                     names.GetItemName(item.m_itemType, item.m_itemID), " ×", item.m_count);
    drawnText->SetText(text);
    UpdateStats();
}

void UI_StatisticPanel::DestroySave()
{
    LootGenerator::instance->DestroySave();
    drawnText->SetText("");
    UpdateStats();
}

DESCRIBE(UI_SimpleSpriteItem, Component, itemSprite, rarityBack, carCountBack, count);
DESCRIBE(UI_StatPanel, Component, allCount, rarityTexts);
DESCRIBE(UI_StatisticPanel, Component, carPanelPrefab, wheelPanelPrefab, weaponPanelPrefab, drawnText, sums,
         boxCountTexts, DrawBox, DestroySave, SetRarityFilterCommon, SetRarityFilterUncommon, SetRarityFilterRare);
