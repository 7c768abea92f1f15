#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "profile/ShopItemTypes.h"

class Button;
class ShopItemObj;
class Text;

namespace BoxholdUI
{
// A tile of the collection.
class UI_InentarItem : public Component
{
public:
    static inline Signal<> onClicked;
    const ShopItemObj* currentObj = nullptr;
    void SetObject(const ShopItemObj* item); // its picture comes with ShowPicture: the first one of a car takes long
    bool ShowPicture();                      // false: it was shown already
    void UpdateVisual();
    void Click(); // looks at an item of the player's; any other tells how to get it
    void OnPressAnimation();
    Button* GetButton() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void CheckUpdate(const ShopItemObj* item);
    bool wasInUse = false, hasPicture = false;
};

// Tiles are kept: none is made while browsing.
class UI_InventarItemsCache : public Component
{
public:
    void HideAll();
    UI_InentarItem& Get(Object& newParent); // a tile, as the last child of newParent

private:
    void OnStarted() override { InitCache(); }
    void InitCache();
    UI_InentarItem& Make();
    Ref<Object> itemPrefab, initRoot;
    std::vector<Ref<UI_InentarItem>> listOfHided, listOfShowed;
};

// All items of one kind: those that the player has, those that boxes may bring, and those of higher leagues. An orange
// frame lies over the one that is looked at.
class UI_InventarPanel : public Component
{
public:
    void Build();   // for the kind of the item that the garage looks at
    void Refresh(); // the same, and the list stays where it is
    UI_InentarItem* GetItemByIndex(int index) const;
    void HideSubCatBtns();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void SetSubCats(const Object& row);
    void ShowList(const std::vector<const ShopItemObj*>& list);
    void AddItems(const Ref<Object>& header, const Ref<Object>& parent, std::vector<const ShopItemObj*> items);
    void UpdateSelected(const ShopItemObj* item);
    void ClickAnimation(); // of the frame
    void UpdateScrollIsNeeded();
    UI_InentarItem* TileOf(const ShopItemObj* item) const;

    Ref<Object> headerOwned, headerNotOwned, headerLocked, ownedLits, notOwned, locked;
    Ref<Object> subCatBtnsGears, subCatBtnsWeapons; // places on the car, in the middle of the screen
    Ref<UI_InventarItemsCache> cache;
    Ref<Object> selectedItem, selectedFoot; // the foot tells that it is in use
    Ref<Text> ownedCount;
    std::vector<Ref<UI_InentarItem>> libOfItems; // the tiles that are shown
    const ShopItemObj* selected = nullptr;
    bool isNew = false, isScrollDue = false;
};
}
