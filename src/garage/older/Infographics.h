#pragma once
// Cards in the right panel of the older garage, with the stats of a car or a weapon.
#include "engine/core/Component.h"
#include "profile/Inventory.h"
#include "profile/ShopItemObj.h"

class CarScript;
class Image;
class Text;
class UI_parameterBar;
class UI_parameterDiscret;
namespace BoxholdUI
{
class ItemValues;
}

class UI_infographicsCarMain : public Component
{
public:
    // If powUpFire is negative, the three weapon icons don't change.
    void SetValues(const CarScript& realCar, const Inventory::OwnedCar& ownedCar, int powUpFire, int powUpbuff,
                   int powUpDrop);
    void ClickCarPowerUp(int pu); // opens the weapons of that type

private:
    Ref<Image> logoImage, powerUpFireIcon, powerUpBuffIcon, powerUpDropIcon;
    Ref<Text> carName;
    Ref<UI_parameterBar> damage; // ramming damage
};

class UI_infographicsCarBuy : public Component
{
public:
    void SetValues(const ShopCar& car);

private:
    std::vector<Ref<UI_parameterDiscret>> bars; // speed, acceleration, handling; relative to the best car
};

class UI_infographicsCarUpgrade : public Component
{
public:
    void SetValue(const Inventory::OwnedCar& car, int param);

private:
    Ref<BoxholdUI::ItemValues> values; // current, and with the next level
    Ref<Text> upgradeText, parts;      // level; parts for the next one
};

// A weapon's three stats.
class UI_infographicsPowerUp : public Component
{
public:
    void SetValues(int ammo, float cooldown, float ability, ShopPowerUp::ThirdPowerUpParameter param);

private:
    Ref<Text> ammoText, cooldownText;
    Ref<Object> abilityPad, damagePad, lifePad; // one row each, only one is visible
    Ref<Text> abilityText, damageText, lifeText;
};

// A weapon's stats now and at the next level, and the time left of a running upgrade.
class UI_InfographicsPowerUpUpgrade : public Component
{
public:
    void SetValues(const ShopPowerUp& item);
    void HideUpgrade();

private:
    void OnEnabled() override { Refresh(); }
    void OnDisabled() override { HideUpgrade(); }
    void Refresh();
    Routine CountDown();
    const ShopPowerUp* _currentPowerUp = nullptr;
    Ref<BoxholdUI::ItemValues> values;
    Ref<Text> upgradeValueText; // level, or time left
    RoutineHandle upgradeTime;
};
