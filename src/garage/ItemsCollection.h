#pragma once
#include "garage/BoxholdWindowAnimated.h"
#include "profile/ShopItemTypes.h"

class ScrollRectDescrer;
class ShopItemObj;
class Text;
class UI_RadioButtonTopPanel;

namespace BoxholdUI
{
// A cell of the strip: a paint, or a decal shown on the car's paint.
class ItemsCollectionOne : public Component
{
public:
    const ShopItemObj* target = nullptr;
    void SetItem(const ShopItemObj& item);
    bool IsUsed() const;
    void CheckUsed() { UpdateVisual(); }
    void SetSelected(bool value);
    void UpdateVisual();
    void ClickIt();

private:
    bool isSelected = false;
    Ref<Object> buyed, selectedFrame;
    Ref<Text> price;
};

// The strip below the car, with paints and decals to try on.
class ItemsCollection : public BoxholdWindowAnimated
{
public:
    void PreAnimShow(BoxholdCommands command) override;
    void SetTriangle(int type);      // called by the tabs
    void BtnSelectedClick(int type); // shows the paints or the decals; UI_CollectionPanel has the other items
    // Selects the shown car's paint or decal and returns its index in the catalogue, or -1 if `items` is empty.
    int SetItems(const std::vector<const ShopItemObj*>& items);
    void SelectItem(const ShopItemObj& item);
    void SelectCat(int type);               // only writes to the log
    Object* GetItemByIndx(int index) const; // null if there are fewer cells
    // Selects a paint or decal, and switches the strip to its type. Does nothing for other items. Only tests call it.
    static void SelectItemStatic(const ShopItemObj& item);

private:
    void OnStarted() override { instance = this; }
    void OnEnabled() override;
    void OnDisabled() override;
    Routine ScrollTo(int place);
    void UpdateStates(const ShopItemObj* item);
    void UpdateSel();
    void UpdateCust();
    std::vector<Ref<ItemsCollectionOne>> listOfItems;
    const ShopItemObj* currentSelectedItem = nullptr;
    Ref<UI_RadioButtonTopPanel> tabs;
    Ref<ScrollRectDescrer> strip; // snaps to whole cells
    Ref<Object> content, colourPrefab, decalPrefab;
    Ref<Object> worn; // shown when the selected item is already equipped
    Ref<Text> itemName, gain;
    BoxholdCommands lastCommand = BoxholdCommands::root;
    static inline Ref<ItemsCollection> instance;
};
}
