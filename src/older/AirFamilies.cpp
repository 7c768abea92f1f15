// The round buttons beside the car in the older garage: one group for gears and decor, one for weapons.
#include "older/AirGUIController.h"
#include "older/Gui.h"

static void Hide(const std::vector<Ref<AirGUIController>>& family)
{
    for (const Ref<AirGUIController>& button : family)
        button->Owner().SetActive(false);
}

void ShopGUIControllerGamma::DisableGearsAirGUI()
{
    Hide(airGUIicons);
}

void ShopGUIControllerGamma::DisablePowerUpsAriGUI()
{
    Hide(powerUpsAirGuiButtons);
}

void ShopGUIControllerGamma::SetAirGUIBtns(ShopItemTypes type)
{
    const bool isWeapon = IsPowerUp(type);
    airGUIfirstItem = isWeapon ? ShopItemTypes::powerUpFire : type;
    currentCategory = type;
    DisableGearsAirGUI();
    DisablePowerUpsAriGUI();
    if (type == ShopItemTypes::error || type == ShopItemTypes::special)
        return ClearContent();
    const std::vector<Ref<AirGUIController>>& family = isWeapon ? powerUpsAirGuiButtons : airGUIicons;
    for (std::size_t i = 0; i < family.size(); ++i)
    {
        family[i]->type = ShopItemTypes(int(airGUIfirstItem) + int(i));
        family[i]->UpdateIcon();
        family[i]->Owner().SetActive(true);
    }
    family.at(std::size_t(int(type) - int(airGUIfirstItem)))->ClickIt();
}

// Shows or hides the buttons for gears and decor; those for weapons stay visible. Marks the button of the selected
// type.
void ShopGUIControllerGamma::HideAllAirBtns(bool isShow)
{
    const bool isWeapons = airGUIfirstItem == ShopItemTypes::powerUpFire;
    for (const Ref<AirGUIController>& button : isWeapons ? powerUpsAirGuiButtons : airGUIicons)
    {
        if (!isWeapons)
            button->Owner().SetActive(isShow);
        button->SetChosen(button->type == currentCategory);
    }
}

void ShopGUIController::UpdateAirGUI()
{
    const ShopGUIControllerGamma& gui = *Gui();
    for (const auto* family : {&gui.airGUIicons, &gui.powerUpsAirGuiButtons})
        for (const Ref<AirGUIController>& button : *family)
            if (button->Owner().IsActive())
                button->UpdateIcon();
}
