#pragma once
#include "engine/core/Component.h"

class ItemTile;
class Shape;
class ShopGUIController;
class ShopItemObj;

// A tile of the older garage's strip.
class ShopGUI_Item : public Component
{
public:
    Ref<ShopGUIController> controller;
    const ShopItemObj* libraryItem() const { return item; }
    void SetLibraryItem(const ShopItemObj& newItem);
    int index() const; // its place in the catalogue
    void Rebuild();
    bool IsUsed() const; // the player's car has it
    void Select(bool isSelect);
    void ClickIt();

private:
    Ref<ItemTile> tile;
    Ref<Shape> paint; // instead of a picture, for colours
    const ShopItemObj* item = nullptr;
    bool isDressed = false; // selected
};
