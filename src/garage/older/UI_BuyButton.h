#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <string>

class Button;
class ShopItemObj;
class Text;

// The use and buy button of the older garage's right panel: what it would do, and what that costs.
class UI_BuyButton : public Component
{
public:
    static constexpr Color yelowColor{0.97f, 0.74f, 0.19f, 1};
    bool interactable() const;
    void SetInteractable(bool isOn);
    void ClickMe(); // uses the selected item

    void SetValues(const ShopItemObj* item, int carUpgradeParameter = -1); // none: nothing to do
    void SetText(const std::string& text, int cost = 0, bool isCry = false);
    void SetDisabledText(const std::string& text);
    void LockAt(int lockLvl, int cost = 0, bool isCry = false); // until that level

private:
    void Show(const std::string& text, const char* icon, int cost, bool isCry);
    Ref<Button> button;
    Ref<Text> textBuy, textBuyCost;
    Ref<Object> between;
};
