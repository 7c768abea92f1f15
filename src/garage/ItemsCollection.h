#pragma once
#include "garage/BoxholdWindowAnimated.h"
#include "profile/ShopItemTypes.h"

class ScrollRectDescrer;
class ShopItemObj;
class Text;
class UI_RadioButtonTopPanel;

namespace BoxholdUI
{
// A cell of the strip: a paint, or a decal on the car's paint.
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

// The strip under the car: paints and decals to try on.
class ItemsCollection : public BoxholdWindowAnimated
{
public:
    void PreAnimShow(BoxholdCommands command) override;
    void SetTriangle(int type);                                 // the tabs lead here
    void BtnSelectedClick(int type);                            // colours or decals; the collection has all else
    int SetItems(const std::vector<const ShopItemObj*>& items); // the one in use, which is chosen; -1: none
    void SelectItem(const ShopItemObj& item);
    void SelectCat(int type);                              // tells the log its place in its family: 0 to 2
    Object* GetItemByIndx(int index) const;                // its cell; none: there are fewer
    static void SelectItemStatic(const ShopItemObj& item); // shows it among its kind, where there is a strip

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
    Ref<ScrollRectDescrer> strip; // settles on whole cells
    Ref<Object> content, colourPrefab, decalPrefab;
    Ref<Object> worn; // stands where there is nothing to do: the car wears what is chosen
    Ref<Text> itemName, gain;
    BoxholdCommands lastCommand = BoxholdCommands::root;
    static inline Ref<ItemsCollection> instance;
};
}
