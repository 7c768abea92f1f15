#include "older/RightPanelMod.h"

#include "engine/interface/Text.h"
#include "older/Infographics.h"
#include "older/ParameterBars.h"
#include "older/ShopStrips.h"
#include "older/UI_BuyButton.h"

void RightPanelMod::Show(std::initializer_list<const Object*> sections)
{
    for (Object* section :
         {headerPanel.Get(), description.Get(), gears.Get(), &powerUpsUpgradePanel->Owner(), &carInfoPanel->Owner(),
          &carBuyPanel->Owner(), &carUpgradePanel->Owner(), &buyButton->Owner(), &buyWithDiscontButton->Owner()})
        section->SetActive(std::ranges::find(sections, section) != sections.end());
    for (const PerkShop& perk : perkShopSettings)
        perk.myObject->SetActive(false);
}

void RightPanelMod::GearsMod()
{
    Show({headerPanel.Get(), gears.Get(), &buyButton->Owner()});
}

void RightPanelMod::PowerUpMod()
{
    Show({headerPanel.Get(), description.Get(), &powerUpsUpgradePanel->Owner(), &buyButton->Owner()});
}

void RightPanelMod::DecorMod()
{
    Show({headerPanel.Get(), &buyButton->Owner()});
}

void RightPanelMod::CarInfoMod()
{
    Show({&carInfoPanel->Owner()});
}

void RightPanelMod::CarBuyMod()
{
    Show({&carBuyPanel->Owner(), &buyButton->Owner()}); // the car's name is outside the panel
}

void RightPanelMod::CarUpgradeMod()
{
    Show({headerPanel.Get(), &carUpgradePanel->Owner(), &buyButton->Owner()});
}

void RightPanelMod::SetModeByType(ShopItemTypes type)
{
    if (IsGear(type))
        GearsMod();
    else if (IsPowerUp(type))
        PowerUpMod();
    else if (type == ShopItemTypes::decal || type == ShopItemTypes::color || type == ShopItemTypes::wheels)
        DecorMod();
}

void RightPanelMod::SwitchToDiscontView(bool toDiscont)
{
    buyWithDiscontButton->Owner().SetActive(toDiscont);
    buyButton->Owner().SetActive(!toDiscont);
}

DESCRIBE_RECORD(PerkShop, myObject, description, value, icon, iconObject);
DESCRIBE(RightPanelMod, Component, itemNameText, itemDescriptionText, itemDescriptionTextForSize, armText, dmgText,
         perkShopSettings, buyButton, buyWithDiscontButton, carInfoPanel, powerUpsUpgradePanel, carBuyPanel,
         carUpgradePanel, headerPanel, description, gears);
