#pragma once
#include "engine/core/Component.h"
#include <string>

class Button;
class ShopItemObj;
class Text;

// Equips, buys or upgrades an item in the right panel of the older garage. Shows what a press does and costs.
class UI_BuyButton : public Component
{
public:
    bool interactable() const;
    void SetInteractable(bool isOn);
    void ClickMe();

    // For the equipped car, the button opens the upgrade screen. With carUpgradeParameter, which is set on that screen,
    // it upgrades the car.
    void SetValues(const ShopItemObj* item, int carUpgradeParameter = -1);
    void SetValues(const std::string& text, int cost, bool isCry); // cost 0: only the text
    void SetDisabledText(const std::string& text);
    void LockAt(int league, int cost = 0, bool isCry = false); // locked until the player reaches that league

private:
    void Show(const std::string& text, const char* icon, bool isOn, int cost = 0, bool isCry = false);
    Ref<Button> button;
    Ref<Text> textBuy, textBuyCost;
    Ref<Object> between;
};
