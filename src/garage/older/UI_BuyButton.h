#pragma once
#include "engine/core/Component.h"
#include <string>

class Button;
class ShopItemObj;
class Text;

// The use and buy button of the older garage's right panel: what a press would do, and what that costs.
class UI_BuyButton : public Component
{
public:
    bool interactable() const;
    void SetInteractable(bool isOn);
    void ClickMe(); // uses the selected item

    // The player's car leads to its upgrades first; there, with a parameter, it is upgraded.
    void SetValues(const ShopItemObj* item, int carUpgradeParameter = -1);
    void SetValues(const std::string& text, int cost, bool isCry); // without a cost only the text
    void SetDisabledText(const std::string& text);
    void LockAt(int league, int cost = 0, bool isCry = false); // until the player is in it

private:
    void Show(const std::string& text, const char* icon, bool isOn, int cost = 0, bool isCry = false);
    Ref<Button> button;
    Ref<Text> textBuy, textBuyCost;
    Ref<Object> between;
};
