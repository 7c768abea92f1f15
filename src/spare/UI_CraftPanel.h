#pragma once
#include "engine/core/Component.h"

class Image;
class ShopItemObj;
class Text;
class UI_CraftPanel;

// Shows an item and how many parts the player has for its next upgrade. A click upgrades the item.
class UI_CraftPanelItem : public Component
{
public:
    Ref<UI_CraftPanel> parent;
    void SetItem(ShopItemObj& item);
    void ClickIt();

private:
    Ref<Image> icon;
    Ref<Text> partsCount, craftUpgrade;
    ShopItemObj* obj = nullptr;
};

// Deprecated, and always empty: the collection lists all items instead.
class UI_CraftPanel : public Component
{
public:
    void RebuildPanel();
    void ReciveLootFreeBox();

private:
    void OnEnabled() override { RebuildPanel(); }
    Ref<Object> itemTemplate;
    std::vector<Ref<Object>> list;
};
