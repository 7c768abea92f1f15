#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemTypes.h"

class ItemTile;
class ShopGUIController;
class ShopItemObj;

// A tile of the older garage's strip.
class ShopGUI_Item : public Component
{
public:
    ShopItemTypes type = ShopItemTypes::error;
    int index = -1;
    bool isDressed = false; // selected
    Ref<ShopGUIController> controller;
    const ShopItemObj* libraryItem() const { return item; }
    void SetLibraryItem(const ShopItemObj& newItem);

    bool IsUsed() const; // by the player's current car
    void Rebuild();
    void Select(bool isSelect);
    void ClickIt();

private:
    Ref<ItemTile> tile;
    Ref<Object> okIcon, alertIcon;
    const ShopItemObj* item = nullptr;
};
