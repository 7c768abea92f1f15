#pragma once
// Cards of the older garage's right panel: what a car or a weapon can do.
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
    // With a weapon below 0 the three icons stay as they are.
    void SetValues(const CarScript& realCar, const Inventory::OwnedCar& ownedCar, int powUpFire, int powUpbuff,
                   int powUpDrop);
    void ClickCarPowerUp(int pu); // to the weapons of that kind

private:
    Ref<Image> logoImage, powerUpFireIcon, powerUpBuffIcon, powerUpDropIcon;
    Ref<Text> carName;
    Ref<UI_parameterBar> damage; // by ramming
};

class UI_infographicsCarBuy : public Component
{
public:
    void SetValues(const ShopCar& car);

private:
    std::vector<Ref<UI_parameterDiscret>> bars; // speed, acceleration, handling: shares of the best car's
};

class UI_infographicsCarUpgrade : public Component
{
public:
    void SetValue(const Inventory::OwnedCar& car, int param);

private:
    Ref<BoxholdUI::ItemValues> values; // now, and what the next level brings
    Ref<Text> upgradeText, parts;      // the level, and what there is for the next one
};

// What a weapon can do, in three numbers.
class UI_infographicsPowerUp : public Component
{
public:
    void SetValues(int ammo, float cooldown, float ability, ShopPowerUp::ThirdPowerUpParameter param);

private:
    Ref<Text> ammoText, cooldownText;
    Ref<Object> abilityPad, damagePad, lifePad; // a line each: one is seen
    Ref<Text> abilityText, damageText, lifeText;
};

// What a weapon can do now and with its next level, and how long a timed upgrade still takes.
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
    Ref<Text> upgradeValueText; // its level, or the time that is left
    RoutineHandle upgradeTime;
};
