#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class Button;
class ShopItemObj;
class Text;

namespace BoxholdUI
{
class ItemValues;

// One item as a card: why one wants it, and how to get it. Lies over whatever is open.
class UI_ShopItemInfo : public Component
{
public:
    static void ShopItemInfo(const ShopItemObj& item);
    static inline Signal<const ShopItemObj*> onSetItem; // it shows another one, or the same one anew
    void SetItem(const ShopItemObj* item);
    void Hide();
    void UpgradeClick();
    void GetBoxes();

private:
    static UI_ShopItemInfo& Window(); // made on first use
    void OnEnabled() override;
    void OnDisabled() override;
    bool IsOnMarket() const;
    void ItemReselect(const ShopItemObj* item);
    const ShopItemObj* currentObject = nullptr;
    Ref<Object> cardShow, levels, upgradeArrow, notOwnedPanel;
    Ref<Text> titleTxt, perk, description, fromLvlTxt, toLvlTxt, howTo, upgradeCost;
    Ref<ItemValues> values;
    Ref<Button> upgradeBtn, moreBoxes;
    static inline Ref<UI_ShopItemInfo> instance;
};
}
