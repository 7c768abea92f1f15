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
    void SetObject(const ShopItemObj* item); // without its image, see ShowPicture()
    // Loads the image. Separate from SetObject(), because rendering a car for the first time is slow. Returns false if
    // the image was loaded before.
    bool ShowPicture();
    void UpdateVisual();
    void Click(); // selects owned items and all decals; for other items, shows how to get them
    void OnPressAnimation();
    Button* GetButton() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void CheckUpdate(const ShopItemObj* item);
    bool hasPicture = false;
};

// A pool of tiles, so that none is created while browsing.
class UI_InventarItemsCache : public Component
{
public:
    void HideAll();
    UI_InentarItem& Get(Object& newParent); // moves a free tile to the end of newParent's children

private:
    void OnStarted() override { InitCache(); }
    void InitCache();
    UI_InentarItem& Make();
    Ref<Object> itemPrefab, initRoot;
    std::vector<Ref<UI_InentarItem>> listOfHided, listOfShowed;
};

// All items of one type: owned, available in boxes, and locked until a higher league. A frame marks the selected one.
class UI_InventarPanel : public Component
{
public:
    void Build();   // for the type of the selected item
    void Refresh(); // like Build(), but keeps the scroll position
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
    void ClickAnimation();
    void UpdateScrollIsNeeded();
    UI_InentarItem* TileOf(const ShopItemObj* item) const;

    Ref<Object> headerOwned, headerNotOwned, headerLocked, ownedLits, notOwned, locked;
    Ref<Object> subCatBtnsGears, subCatBtnsWeapons; // rows of SelectCategoryBtn above the car
    Ref<UI_InventarItemsCache> cache;
    Ref<Object> selectedItem, selectedFoot; // frame around the selected tile; its "equipped" label
    Ref<Text> ownedCount;
    std::vector<Ref<UI_InentarItem>> libOfItems; // visible tiles
    const ShopItemObj* selected = nullptr;
    bool isNew = false, isScrollDue = false;
};
}
