#pragma once
#include "engine/core/Component.h"
#include "profile/Perk.h"
#include "profile/ShopItemTypes.h"

class Text;
class UI_BuyButton;
class UI_BuyWithDiscontButton;
class UI_InfographicsPowerUpUpgrade;
class UI_infographicsCarBuy;
class UI_infographicsCarMain;
class UI_infographicsCarUpgrade;
class UI_parameterBar;

// The older garage's right panel. Each kind of item, and each screen of the car, shows other sections of it.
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
    void SetModeByType(ShopItemTypes type); // cars have modes of their own
    void SwitchToDiscontView(bool toDiscont);

    Ref<Text> itemNameText, itemDescriptionText;
    Ref<Text> itemDescriptionTextForSize; // as high, to hold a place open; no panel has one
    Ref<Object> description;              // the section with that text
    Ref<UI_parameterBar> armText, dmgText;
    std::vector<PerkShop> perkShopSettings; // a row for each perk that an item may have
    Ref<UI_BuyButton> buyButton;
    Ref<UI_BuyWithDiscontButton> buyWithDiscontButton;
    Ref<UI_infographicsCarMain> carInfoPanel;
    Ref<UI_InfographicsPowerUpUpgrade> powerUpsUpgradePanel;
    Ref<UI_infographicsCarBuy> carBuyPanel;
    Ref<UI_infographicsCarUpgrade> carUpgradePanel;

private:
    void Show(std::initializer_list<const Object*> sections); // and no others
    Ref<Object> headerPanel, gears;
};
