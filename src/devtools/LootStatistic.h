#pragma once
#include "engine/core/Component.h"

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
    Ref<Text> count;
    const ShopItemObj* item = nullptr;
};

// All that boxes can hold, with the parts that the player has; what he has none of is dim.
class UI_StatisticPanel : public Component
{
public:
    void DrawBox(int boxType); // by the generator of this scene
    void DestroySave();        // it begins anew

private:
    void OnStarted() override;
    void OnEnabled() override { UpdateStats(); }
    void BuildUI();
    void UpdateStats();
    Ref<Object> carPanelPrefab, wheelPanelPrefab, weaponPanelPrefab; // children that are copied beside themselves
    std::vector<Ref<UI_SimpleSpriteItem>> tiles;
    Ref<Text> drawnText;
};
