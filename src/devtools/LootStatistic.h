#pragma once
#include "devtools/LootGenerator.h"

class Image;
class LootDropDataShopItem;
class ShopItemObj;
class Shape;
class Text;
class Toggle;

class UI_CarPanel : public Component // a car, and how many parts of it there are
{
public:
    void SetValues(int id, const std::string& sprite, Color nameColor, Color countColor);
    void ClearCount() { _count = 0; }
    void AddCount(int add) { _count += add; }
    void UpdateVisual();
    int carID() const { return _carID; }
    Ref<Object> decalPrefab; // a child that is copied beside itself

private:
    Ref<Image> carSprite;
    Ref<Shape> carCountBack;
    Ref<Text> carCountText;
    int _carID = -1, _count = 0;
};

class UI_SimpleSpriteItem : public Component // another item; it is dim without parts
{
public:
    void SetValues(const std::string& sprite, Color rarityColor, int lootType, int itemID);
    void ClearCount() { _count = 0; }
    void AddCount(int add) { _count += add; }
    void UpdateVisual();

private:
    Ref<Image> itemSprite;
    Ref<Shape> rarityBack;
    Ref<Text> count;
    int _count = 0, _itemID = -1, _itemType = -1;
};

class UI_StatPanel : public Component // how much of one kind has been drawn, by rarity
{
public:
    void Clear() { data.clear(); }
    void AddData(const LootLogSave::CardSaveData& record) { data.push_back(record); }
    void UpdateVisual();

private:
    Ref<Text> allCount; // optional
    std::vector<Ref<Text>> rarityTexts;
    std::vector<LootLogSave::CardSaveData> data;
};

// All that boxes can hold, with the parts that the player has. Below it, what this scene's generator has drawn.
class UI_StatisticPanel : public Component
{
public:
    void DrawBox(int boxType); // by the generator of this scene
    void DestroySave();        // it begins anew
    void SetRarityFilter(int rarity, bool value);
    void SetRarityFilterCommon(bool isHide) { SetRarityFilter(0, isHide); } // from the sums of what was drawn
    void SetRarityFilterUncommon(bool isHide) { SetRarityFilter(1, isHide); }
    void SetRarityFilterRare(bool isHide) { SetRarityFilter(2, isHide); }
    bool IsShowBox(int indx) const;

private:
    using Tiles = std::map<const ShopItemObj*, Ref<UI_SimpleSpriteItem>>;
    void OnStarted() override { BuildUI(); }
    void OnEnabled() override { UpdateStats(); }
    void BuildUI();
    void AddTile(Tiles& tiles, const LootDropDataShopItem& drop, const Object& prefab, Color color);
    void UpdateStats();
    void CountDrawn();

    Ref<UI_StatPanel> carsStats, decalsStats, wheelsStats, coinsPanel, cryPanel;
    Ref<Toggle> commonToggle, uncommonToggle, rareToggle;
    std::vector<bool> rarityFilter; // what is hidden
    std::vector<int> boxTypesCounts;
    std::vector<Ref<Text>> boxCountTexts;
    Ref<Object> carPanelPrefab, wheelPanelPrefab, weaponPanelPrefab; // children that are copied beside themselves
    std::map<const ShopItemObj*, Ref<UI_CarPanel>> carPanels;
    Tiles decPanels, wheelPanels, firePanels, dropPanels, buffPanels;
    bool _isBuilded = false;
    Ref<Text> drawnText;
};
