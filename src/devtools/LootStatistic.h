#pragma once
#include "devtools/LootGenerator.h"

class Image;
class LootDropDataShopItem;
class ShopItemObj;
class Shape;
class Text;
class Toggle;

// The tile of a car, with the number of parts owned.
class UI_CarPanel : public Component
{
public:
    void SetValues(int id, const std::string& sprite, Color nameColor, Color countColor);
    void ClearCount() { _count = 0; }
    void AddCount(int add) { _count += add; }
    void UpdateVisual();
    int carID() const { return _carID; }
    Ref<Object> decalPrefab; // a child that is copied for each decal

private:
    Ref<Image> carSprite;
    Ref<Shape> carCountBack;
    Ref<Text> carCountText;
    int _carID = -1, _count = 0;
};

// The tile of any other item, dimmed if the player has no parts of it.
class UI_SimpleSpriteItem : public Component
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

// Shows how many cards of one type were drawn, by rarity.
class UI_StatPanel : public Component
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

// Shows the cars, decals, wheels and weapons that loot boxes can contain, with the number of parts the player owns. It
// also counts the cards drawn by this scene's LootGenerator.
class UI_StatisticPanel : public Component
{
public:
    void DrawBox(int boxType);
    void DestroySave(); // resets the LootGenerator
    void SetRarityFilter(int rarity, bool value);
    void SetRarityFilterCommon(bool isHide) { SetRarityFilter(0, isHide); } // hides common cards in the statistics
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
    std::vector<bool> rarityFilter; // true: hidden
    std::vector<int> boxTypesCounts;
    std::vector<Ref<Text>> boxCountTexts;
    Ref<Object> carPanelPrefab, wheelPanelPrefab, weaponPanelPrefab; // children that are copied for each item
    std::map<const ShopItemObj*, Ref<UI_CarPanel>> carPanels;
    Tiles decPanels, wheelPanels, firePanels, dropPanels, buffPanels;
    bool _isBuilded = false;
    Ref<Text> drawnText;
};
