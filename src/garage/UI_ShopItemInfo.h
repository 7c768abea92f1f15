#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class Button;
class ShopItemObj;
class Text;

namespace BoxholdUI
{
class ItemValues;

// An item as a card: its benefits and how to get it. Opens on top of any screen.
class UI_ShopItemInfo : public Component
{
public:
    static void ShopItemInfo(const ShopItemObj& item);
    static inline Signal<const ShopItemObj*> onSetItem; // raised even if the same item is shown again
    void SetItem(const ShopItemObj* item);
    void Hide();
    void UpgradeClick();
    void GetBoxes();

private:
    static UI_ShopItemInfo& Window();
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
