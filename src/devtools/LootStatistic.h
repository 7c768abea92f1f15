#pragma once
#include "devtools/LootGenerator.h"
#include "engine/core/Component.h"

#include <array>

class Image;
class ShopItemObj;
class Shape;
class Text;

class UI_SimpleSpriteItem : public Component // an item, and how many parts of it there are
{
public:
    void SetValues(const ShopItemObj& shown);
    void UpdateVisual();

private:
    Ref<Image> itemSprite;
    Ref<Shape> rarityBack;
    Ref<Object> carCountBack; // of cars alone: it tells whether there are parts, and their picture stays dim
    Ref<Text> count;
    const ShopItemObj* item = nullptr;
};

class UI_StatPanel : public Component // how much of one kind has been drawn, by rarity
{
public:
    void Clear() { data.clear(); }
    void AddData(const CardSaveData& record) { data.push_back(record); }
    void UpdateVisual();

private:
    Ref<Text> allCount;
    std::vector<Ref<Text>> rarityTexts;
    std::vector<CardSaveData> data;
};

// All that boxes can hold, with the parts that the player has; what he has none of is dim. Below it, what this scene's
// generator has drawn.
class UI_StatisticPanel : public Component
{
public:
    void DrawBox(int boxType);                                              // by the generator of this scene
    void DestroySave();                                                     // it begins anew
    void SetRarityFilterCommon(bool isHide) { SetRarityFilter(0, isHide); } // from the sums of what was drawn
    void SetRarityFilterUncommon(bool isHide) { SetRarityFilter(1, isHide); }
    void SetRarityFilterRare(bool isHide) { SetRarityFilter(2, isHide); }

private:
    void OnStarted() override;
    void OnEnabled() override { UpdateStats(); }
    void BuildUI();
    void UpdateStats();
    void UpdateSums();
    void SetRarityFilter(std::size_t rarity, bool isHide);
    std::vector<Ref<UI_StatPanel>> sums; // cars, wheels, decals, coins, crystals
    std::vector<Ref<Text>> boxCountTexts;
    std::array<bool, LootGenerator::Rarities> rarityFilter{};        // what is hidden
    Ref<Object> carPanelPrefab, wheelPanelPrefab, weaponPanelPrefab; // children that are copied beside themselves
    std::vector<Ref<UI_SimpleSpriteItem>> tiles;
    Ref<Text> drawnText;
};
