#pragma once
// Cards of the older garage's right panel: what a car or a weapon can do.
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"
#include "profile/Inventory.h"

class CarScript;
class Image;
class ShopPowerUp;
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
    Ref<UI_parameterBar> damage; // by ramming
};

// A car's speed, acceleration and handling as segments.
class UI_infographicsCarBuy : public Component
{
public:
    void SetValues(int showCarIndex, int usedCarIndex);

private:
    Ref<UI_parameterDiscret> maxSpeed, acceleration, handling;
};

class UI_infographicsCarUpgrade : public Component
{
public:
    void SetValue(const Inventory::OwnedCar& car, int param); // the parameter that is looked at

private:
    Ref<BoxholdUI::ItemValues> values;
    Ref<Text> upgradeText; // the level
};

// What a weapon can do now, and with its next level; and how long a timed upgrade still takes.
class UI_InfographicsPowerUpUpgrade : public Component
{
public:
    void SetValues(const ShopPowerUp& item);
    void HideUpgrade();

private:
    void OnEnabled() override;
    void OnDisabled() override { HideUpgrade(); }
    void Refresh();
    void UpdatePanelSize(const Inventory::PowerUp* inv);
    Routine CountDown(TimeSpan left);
    const ShopPowerUp* _currentPowerUp = nullptr;
    Ref<BoxholdUI::ItemValues> values;
    Ref<Text> upgradeValueText;
    RoutineHandle upgradeTime;
};
