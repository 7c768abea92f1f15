#pragma once
// Small windows and buttons of the older garage.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <array>
#include <functional>
#include <string>

class Animator;
class FullCost;
class Image;
class Shape;
class ShopItemObj;
class Text;
class UI_FullCostPanel;

// Back comes in beside the settings, and goes again. Meanwhile neither can be pressed.
class UI_BackAndSettingsButton : public Component
{
public:
    void ShowBackButton(bool isShow);
    void BackClick();
    void SettingsClick();

private:
    Routine LockClick();
    Ref<Animator> animatr;
    bool isLockClick = false;
};

// The name of the car that is looked at, and an arrow to each side.
class UI_SelectCarPanel : public Component
{
public:
    Ref<Text> carName;
    void ClickNextCar(bool forward);
};

// Leads to the weapon whose upgrade ends next.
class UI_UpgradeButton : public Component
{
public:
    Ref<Text> moneyCount;                 // the time that is left
    bool SetValues(const FullCost& cost); // true: there is enough gold
    void GoToWeapons();

private:
    Ref<Text> moneyText;
};

// Asks whether to upgrade a weapon. That takes its time; what is missing can be had for crystals.
class UI_WeaponsUpgrade : public Component
{
public:
    using CallBack = std::function<void()>;
    static void ShowConfirmUpgrade(const FullCost& cost, const FullCost& nothEnothItems, CallBack ifBuy, int cryPrice,
                                   const ShopItemObj& item, int timeValue); // seconds
    void SetDelegate(CallBack callbackOK) { _okAction = std::move(callbackOK); }
    void YESPressed();
    void NOPressed();
    static std::string ConvertTime(int Value); // seconds, as days and hours or hours and minutes

private:
    std::array<Color, 3> weaponBackColors{}; // fire, drop, buff
    Ref<Shape> iconWeaponBack;
    Ref<Image> iconWeaponImage;
    Ref<Text> header, time, upgradeNewCryCost;
    Ref<Object> cryCost, notEnothParh;
    std::vector<Ref<Object>> upgradeHeaderMaterials; // what is missing: gold, and the five resources
    Ref<UI_FullCostPanel> upgradeCostLine;
    CallBack _okAction;
};

// Beside the menu's animator: hides the right panel on screens that need its place.
class UI_AnimatorHelper : public Component
{
    void OnStarted() override;
    void OnFrame() override;
    uint32_t state = 0, next = 0; // as they were seen last
    std::vector<uint32_t> listOfHides;
};
