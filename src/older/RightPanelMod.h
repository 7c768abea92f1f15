#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemTypes.h"

class Image;
class Text;
class UI_BuyButton;
class UI_BuyWithDiscontButton;
class UI_InfographicsPowerUpUpgrade;
class UI_infographicsCarBuy;
class UI_infographicsCarMain;
class UI_infographicsCarUpgrade;
class UI_parameterBar;

// The widgets of one perk row.
struct PerkShop
{
    Ref<Object> myObject;
    Ref<Text> description, value;
    Ref<Image> icon;
    Ref<Object> iconObject;
};

// The right panel of the older garage. It shows different sections for each item type and each screen about the car.
class RightPanelMod : public Component
{
public:
    void AllDisaeble() { Show({}); }
    void GearsMod();
    void PowerUpMod();
    void DecorMod();
    void CarInfoMod();
    void CarBuyMod();
    void CarUpgradeMod();
    void SetModeByType(ShopItemTypes type); // not for cars, which have several modes
    void SwitchToDiscontView(bool toDiscont);

    Ref<Text> itemNameText, itemDescriptionText;
    Ref<Text> itemDescriptionTextForSize; // gets as many lines as the description; not set in any template
    Ref<Object> description;              // object of itemDescriptionText
    Ref<UI_parameterBar> armText, dmgText;
    std::vector<PerkShop> perkShopSettings; // one row per perk
    Ref<UI_BuyButton> buyButton;
    Ref<UI_BuyWithDiscontButton> buyWithDiscontButton;
    Ref<UI_infographicsCarMain> carInfoPanel;
    Ref<UI_InfographicsPowerUpUpgrade> powerUpsUpgradePanel;
    Ref<UI_infographicsCarBuy> carBuyPanel;
    Ref<UI_infographicsCarUpgrade> carUpgradePanel;

private:
    void Show(std::initializer_list<const Object*> sections); // hides all others
    Ref<Object> headerPanel, gears;
};
