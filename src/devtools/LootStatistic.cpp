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
    itemSprite->color.a = rarityBack->color.a = has ? 1 : 0.5f;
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
}

void UI_StatisticPanel::DestroySave()
{
    LootGenerator::instance->DestroySave();
    drawnText->SetText("");
}

DESCRIBE(UI_SimpleSpriteItem, Component, itemSprite, rarityBack, count);
DESCRIBE(UI_StatisticPanel, Component, carPanelPrefab, wheelPanelPrefab, weaponPanelPrefab, drawnText, DrawBox,
         DestroySave);
