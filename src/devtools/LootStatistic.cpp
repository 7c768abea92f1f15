#include "devtools/LootStatistic.h"

#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "garage/GarageItems.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

// --------------------------------------------------------------------------------------------------------------- tiles
void UI_CarPanel::SetValues(int id, const std::string& sprite, Color nameColor, Color countColor)
{
    _carID = id;
    carSprite->sprite = sprite;
    carSprite->color = nameColor;
    carCountBack->color = countColor;
}

void UI_CarPanel::UpdateVisual()
{
    carCountText->SetText(Join(_count));
    carSprite->color.a = 0.5f;
    carCountBack->Owner().SetActive(_count != 0);
}

void UI_SimpleSpriteItem::SetValues(const std::string& sprite, Color rarityColor, int lootType, int itemID)
{
    itemSprite->sprite = sprite;
    rarityBack->color = rarityColor.WithAlpha(rarityColor.a / 2);
    count->color = Color::Hex(0);
    _itemType = lootType, _itemID = itemID;
}

void UI_SimpleSpriteItem::UpdateVisual()
{
    count->SetText(Join(_count));
    count->Owner().SetActive(_count != 0);
    itemSprite->color = Color().WithAlpha(_count ? 1 : 0.5f);
    rarityBack->color.a = _count ? 1 : 0.5f;
}

void UI_StatPanel::UpdateVisual()
{
    int total = 0;
    std::array<int, LootGenerator::Rarities> counts{}, cards{};
    for (const LootLogSave::CardSaveData& record : data)
    {
        total += record.count;
        counts.at(std::size_t(record.rarity)) += record.count;
        ++cards[std::size_t(record.rarity)];
    }
    if (allCount)
        allCount->SetText(Join(total));
    for (std::size_t i = 0; i < rarityTexts.size(); ++i)
        if (rarityTexts[i])
            rarityTexts[i]->SetText(i >= counts.size()      ? "-"
                                    : counts[i] == cards[i] ? Join(counts[i])
                                                            : Join(counts[i], " (", cards[i], ")"));
}

// --------------------------------------------------------------------------------------------------------------- panel
static Object& CopyBeside(const Object& prefab)
{
    Object& tile = Copy(prefab, prefab.Parent());
    tile.SetActive(true);
    return tile;
}

void UI_StatisticPanel::AddTile(Tiles& tiles, const LootDropDataShopItem& drop, const Object& prefab, Color color)
{
    const auto [tile, isNew] = tiles.try_emplace(drop.target());
    if (!isNew)
        return;
    tile->second = CopyBeside(prefab).Get<UI_SimpleSpriteItem>();
    tile->second->SetValues(GarageItems::PictureOf(*drop.target()), color, int(drop.lootType()), drop.GetItemID());
}

void UI_StatisticPanel::BuildUI()
{
    constexpr Color grey{0.5f, 0.5f, 0.5f}, blue{0, 0, 1}, cyan{0, 1, 1}, pink{1, 0.5f, 0.5f};
    rarityFilter.assign(LootGenerator::Rarities, false);
    for (const Ref<Toggle>& toggle : {commonToggle, uncommonToggle, rareToggle})
        toggle->SetValue(false);

    std::vector<const LootDropDataShopItem*> drops, decals;
    for (const auto& card : Library::instance().lootBoxSettings.lootBoxCardsSorted)
        if (const auto* drop = dynamic_cast<const LootDropDataShopItem*>(card.get()); drop && drop->target())
            (drop->lootType() == LootType::decal ? decals : drops).push_back(drop);
    for (const LootDropDataShopItem* drop : drops)
    {
        const ShopItemObj& item = *drop->target();
        if (drop->lootType() == LootType::car && !carPanels.contains(&item))
        {
            UI_CarPanel& tile = *CopyBeside(*carPanelPrefab).Get<UI_CarPanel>();
            tile.decalPrefab->SetActive(false);
            tile.SetValues(drop->GetItemID(), GarageItems::PictureOf(item), grey, grey);
            carPanels[&item] = tile;
        }
        else if (drop->lootType() == LootType::wheel)
            AddTile(wheelPanels, *drop, *wheelPanelPrefab, cyan);
        else if (drop->GetItemType() == ShopItemTypes::powerUpFire)
            AddTile(firePanels, *drop, *weaponPanelPrefab, pink);
        else if (drop->GetItemType() == ShopItemTypes::powerUpDrop)
            AddTile(dropPanels, *drop, *weaponPanelPrefab, pink);
        else if (drop->GetItemType() == ShopItemTypes::powerUpBuff)
            AddTile(buffPanels, *drop, *weaponPanelPrefab, pink);
    }
    for (const LootDropDataShopItem* drop : decals) // decals are shown on the tile of their car
        if (const auto car = carPanels.find(drop->target()->parentCar); car != carPanels.end())
            AddTile(decPanels, *drop, *car->second->decalPrefab, blue);
    for (const Ref<Object>& prefab : {carPanelPrefab, wheelPanelPrefab, weaponPanelPrefab})
        prefab->SetActive(false);
    _isBuilded = true;
    UpdateStats();
}

void UI_StatisticPanel::UpdateStats()
{
    if (!_isBuilded)
        return;
    Inventory& has = PlayerScript::playerScript().inventory();
    const auto countParts = [&](const auto& tiles)
    {
        for (const auto& [item, tile] : tiles)
        {
            tile->ClearCount();
            tile->AddCount(has.CraftPartsCount(*item));
            tile->UpdateVisual();
        }
    };
    countParts(carPanels);
    for (const Tiles* tiles : {&decPanels, &wheelPanels, &firePanels, &dropPanels, &buffPanels})
        countParts(*tiles);
    CountDrawn();
}

void UI_StatisticPanel::CountDrawn()
{
    const Ref<UI_StatPanel> sums[] = {carsStats, wheelsStats, decalsStats, coinsPanel, cryPanel}; // by card type
    boxTypesCounts.assign(std::max(std::size_t(3), boxCountTexts.size()), 0);
    for (const Ref<UI_StatPanel>& sum : sums)
        sum->Clear();
    if (LootGenerator::instance)
        for (const LootLogSave::LootBoxesLog& box : LootGenerator::instance->saves().itemsLog)
        {
            if (std::size_t(box.lootBoxType) < boxTypesCounts.size())
                ++boxTypesCounts[std::size_t(box.lootBoxType)];
            for (const LootLogSave::CardSaveData& card : box.cards)
                if (std::size_t(card.category) < std::size(sums) && IsShowBox(card.rarity))
                    sums[std::size_t(card.category)]->AddData(card);
        }
    for (const Ref<UI_StatPanel>& sum : sums)
        sum->UpdateVisual();
    for (std::size_t i = 0; i < boxCountTexts.size(); ++i)
        boxCountTexts[i]->SetText(Join(boxTypesCounts[i]));
}

void UI_StatisticPanel::SetRarityFilter(int rarity, bool value)
{
    const auto place = std::size_t(rarity);
    rarityFilter.resize(std::max(rarityFilter.size(), place + 1));
    rarityFilter[place] = value;
    UpdateStats();
}

bool UI_StatisticPanel::IsShowBox(int indx) const
{
    return std::size_t(indx) < rarityFilter.size() && !rarityFilter[std::size_t(indx)];
}

void UI_StatisticPanel::DrawBox(int boxType)
{
    LootGenerator& generator = *LootGenerator::instance;
    const std::vector<LootItem> drawn = LootGenerator::GenerateBox(boxType);
    generator.SaveLootBox(boxType, drawn);
    std::string text;
    for (const LootItem& item : drawn)
        text += Join(text.empty() ? "" : ",  ", generator.RarityName(item.rarity()), " ",
                     generator.ItemName(item.itemType(), item.itemID()), " ×", item.count());
    drawnText->SetText(text);
    UpdateStats();
}

void UI_StatisticPanel::DestroySave()
{
    LootGenerator::instance->DestroySave();
    drawnText->SetText("");
    UpdateStats();
}

DESCRIBE(UI_CarPanel, Component, decalPrefab, carSprite, carCountBack, carCountText);
DESCRIBE(UI_SimpleSpriteItem, Component, itemSprite, rarityBack, count);
DESCRIBE(UI_StatPanel, Component, allCount, rarityTexts);
DESCRIBE(UI_StatisticPanel, Component, carPanelPrefab, wheelPanelPrefab, weaponPanelPrefab, drawnText, carsStats,
         decalsStats, wheelsStats, coinsPanel, cryPanel, commonToggle, uncommonToggle, rareToggle, boxCountTexts,
         DrawBox, DestroySave, SetRarityFilterCommon, SetRarityFilterUncommon, SetRarityFilterRare);
