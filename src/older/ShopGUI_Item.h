#pragma once
#include "engine/core/Component.h"

class ItemTile;
class Shape;
class ShopGUIController;
class ShopItemObj;

// A tile in the item strip of the older garage.
class ShopGUI_Item : public Component
{
public:
    Ref<ShopGUIController> controller;
    const ShopItemObj* libraryItem() const { return item; }
    void SetLibraryItem(const ShopItemObj& newItem);
    int index() const; // index in the catalogue, or -1
    void Rebuild();
    bool IsUsed() const;
    void Select(bool isSelect);
    void ClickIt();

private:
    Ref<ItemTile> tile;
    Ref<Shape> paint; // replaces the image for paints
    const ShopItemObj* item = nullptr;
    bool isDressed = false; // selected
};
