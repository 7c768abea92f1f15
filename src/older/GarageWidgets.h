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

// Slides the back button in and out. The back and settings buttons are locked during the animation.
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

// The name of the selected car, with arrows to the previous and next one.
class UI_SelectCarPanel : public Component
{
public:
    Ref<Text> carName;
    void ClickNextCar(bool forward);
};

// Shows the time left of the weapon upgrade that ends next, and opens that weapon.
class UI_UpgradeButton : public Component
{
public:
    Ref<Text> moneyCount;                 // time left, despite its name
    bool SetValues(const FullCost& cost); // returns true if there is enough gold
    void GoToWeapons();

private:
    Ref<Text> moneyText;
};

// Asks whether to start a timed weapon upgrade. Missing resources can be paid in crystals. Not opened anywhere.
class UI_WeaponsUpgrade : public Component
{
public:
    using CallBack = std::function<void()>;
    static void ShowConfirmUpgrade(const FullCost& cost, const FullCost& nothEnothItems, CallBack ifBuy, int cryPrice,
                                   const ShopItemObj& item, int timeValue); // seconds
    void SetDelegate(CallBack callbackOK) { _okAction = std::move(callbackOK); }
    void YESPressed();
    void NOPressed();
    static std::string ConvertTime(int Value); // from seconds to days and hours, or hours and minutes

private:
    std::array<Color, 3> weaponBackColors{}; // fire, drop, buff
    Ref<Shape> iconWeaponBack;
    Ref<Image> iconWeaponImage;
    Ref<Text> header, time, upgradeNewCryCost;
    Ref<Object> cryCost, notEnothParh;
    std::vector<Ref<Object>> upgradeHeaderMaterials; // icons of missing resources: gold, then the five materials
    Ref<UI_FullCostPanel> upgradeCostLine;
    CallBack _okAction;
};

// Hides the right panel on screens that need its space. Place it on the object with the menu's Animator.
class UI_AnimatorHelper : public Component
{
    void OnStarted() override;
    void OnFrame() override;
    uint32_t state = 0, next = 0; // hashes of the Animator's states in the last frame
    std::vector<uint32_t> listOfHides;
};
