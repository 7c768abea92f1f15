#include "older/Infographics.h"

#include "app/CountdownText.h"
#include "combat/DamagerRootNode.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/GarageItems.h"
#include "garage/InfoPanel.h"
#include "older/Gui.h"
#include "older/ParameterBars.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "ui/CarPicture.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"

// ------------------------------------------------------------------------------------------------------------ car card
void UI_infographicsCarMain::SetValues(const CarScript& realCar, const Inventory::OwnedCar& ownedCar, int powUpFire,
                                       int powUpbuff, int powUpDrop)
{
    constexpr int mostDamage = 750;
    const Library& library = Library::instance();
    const ShopCar& car = library.GetCar(ownedCar.index);
    logoImage->sprite =
        CarPicture(car, realCar.Owner().Get<CarCustomizer>()->GetCustomization(), std::max(0, powUpFire));
    carName->SetText(car.itemNameTranslated());
    const int ram = int(realCar.GetRootNode()->damage);
    damage->SetValues(ram, 0, mostDamage, ram);
    if (powUpFire < 0)
        return;
    const auto show = [&](Image& icon, ShopItemTypes type, int index)
    {
        if (const ShopItemObj* item = library.GetShopItemOfTypeByIndex(type, index))
            icon.sprite = GarageItems::PictureOf(*item);
    };
    show(*powerUpFireIcon, ShopItemTypes::powerUpFire, powUpFire);
    show(*powerUpBuffIcon, ShopItemTypes::powerUpBuff, powUpbuff);
    show(*powerUpDropIcon, ShopItemTypes::powerUpDrop, powUpDrop);
}

void UI_infographicsCarMain::ClickCarPowerUp(int pu)
{
    if (ShopGUIControllerGamma* gui = Gui())
        gui->MainMenuWeapons(pu);
}

// ------------------------------------------------------------------------------------------- buying and upgrading cars
void UI_infographicsCarBuy::SetValues(const ShopCar& car)
{
    const std::vector<GarageItems::Value> values = GarageItems::ValuesAt(car, car.GetLevel(), car, car.GetLevel());
    for (std::size_t i = 0; i < std::min(values.size(), bars.size()); ++i)
        bars[i]->SetValue(RoundHalfEven(values[i].share * float(bars[i]->count)));
}

void UI_infographicsCarUpgrade::SetValue(const Inventory::OwnedCar& car, int /*param*/)
{
    const ShopCar& item = Library::instance().GetCar(car.index);
    Owner().SetActive(true);
    upgradeText->SetText(Join(car.level + 1));
    parts->SetText(item.IsMaxLevel() ? Texts::Get("ID_ui_max_level", "ui")
                                     : Join("<b>", car.cardsCount, "</b>/", item.NeedUpgradePartsCount()));
    values->Show(item);
}

// ------------------------------------------------------------------------------------------------------------- weapons
void UI_infographicsPowerUp::SetValues(int ammo, float cooldown, float ability,
                                       ShopPowerUp::ThirdPowerUpParameter param)
{
    const auto seconds = [](float value) { return GarageItems::Decimal(std::trunc(value * 10) / 10, 1); };
    ammoText->SetText(Join(ammo));
    cooldownText->SetText(seconds(cooldown));
    using Kind = ShopPowerUp::ThirdPowerUpParameter;
    abilityPad->SetActive(param == Kind::ability);
    abilityText->SetText(Join(ability));
    damagePad->SetActive(param == Kind::damage);
    damageText->SetText(Join(ability));
    lifePad->SetActive(param == Kind::lifetime);
    lifeText->SetText(seconds(ability));
}

void UI_InfographicsPowerUpUpgrade::SetValues(const ShopPowerUp& item)
{
    _currentPowerUp = &item;
    if (Owner().IsActive())
        Refresh();
    else
        Owner().SetActive(true);
}

void UI_InfographicsPowerUpUpgrade::Refresh()
{
    HideUpgrade();
    if (!_currentPowerUp)
        return;
    const Inventory::PowerUp* own =
        PlayerScript::playerScript().inventory().GetPowerUp(_currentPowerUp->type, _currentPowerUp->index);
    if (own)
        LogInfo("On Enable ", own->SaveToString());
    Gui()->CheckWeapons();
    Gui()->CheckTimer();
    values->Show(*_currentPowerUp);
    if (own && own->upgradeEndTime != 0)
        upgradeTime = StartRoutine(CountDown());
    else
        upgradeValueText->SetText(Join(Texts::Get("ID_ui_level", "ui"), " ", _currentPowerUp->GetLevel() + 1, "/",
                                       _currentPowerUp->maxLevel() + 1));
}

void UI_InfographicsPowerUpUpgrade::HideUpgrade()
{
    upgradeTime.Stop();
    upgradeValueText->SetText("");
}

Routine UI_InfographicsPowerUpUpgrade::CountDown()
{
    const ShopPowerUp& item = *_currentPowerUp;
    const auto left = [&item]() -> TimeSpan
    {
        const Inventory::PowerUp* own = PlayerScript::playerScript().inventory().GetPowerUp(item.type, item.index);
        return own ? own->UpgradeTimeLeft() : 0;
    };
    for (TimeSpan now = left(); now > 0; now = left())
    {
        upgradeValueText->SetText(CountdownText(now));
        co_yield NextFrame();
    }
    co_yield Seconds(1); // the garage completes the upgrade meanwhile
    upgradeTime = {};
    Gui()->ShopItemClicked(item.index, item.type);
}

DESCRIBE(UI_infographicsCarMain, Component, logoImage, carName, damage, powerUpFireIcon, powerUpBuffIcon,
         powerUpDropIcon, ClickCarPowerUp);
DESCRIBE(UI_infographicsCarBuy, Component, bars);
DESCRIBE(UI_infographicsPowerUp, Component, ammoText, cooldownText, abilityPad, damagePad, lifePad, abilityText,
         damageText, lifeText);
DESCRIBE(UI_infographicsCarUpgrade, Component, values, upgradeText, parts);
DESCRIBE(UI_InfographicsPowerUpUpgrade, Component, values, upgradeValueText);
