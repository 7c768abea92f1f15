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
    // powUpFire, powUpbuff, powUpDrop: indices of the weapons. If powUpFire is negative, the weapon icons don't change.
    void SetValues(const CarScript& realCar, const Inventory::OwnedCar& ownedCar, int powUpFire, int powUpbuff,
                   int powUpDrop);
    void ClickCarPowerUp(int pu); // opens the weapons of that ShopItemTypes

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
    Ref<BoxholdUI::ItemValues> values; // current stats, and what the next level adds
    Ref<Text> upgradeText, parts;      // level; parts owned and needed for the next one
};

// Shows a weapon's charges, its cooldown, and its power, damage or duration.
class UI_infographicsPowerUp : public Component
{
public:
    void SetValues(int ammo, float cooldown, float ability, ShopPowerUp::ThirdPowerUpParameter param);

private:
    Ref<Text> ammoText, cooldownText;
    Ref<Object> abilityPad, damagePad, lifePad; // one row each, only one is visible
    Ref<Text> abilityText, damageText, lifeText;
};

// A weapon's stats, what the next level adds, and its level or the time left of its upgrade.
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
