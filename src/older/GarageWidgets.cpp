#include "older/GarageWidgets.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "engine/animation/Animator.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/GarageItems.h"
#include "older/Gui.h"
#include "older/RightPanelMod.h"
#include "older/UI_FullCostPanel.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

void UI_BackAndSettingsButton::ShowBackButton(bool isShow)
{
    if (animatr->GetBool("IsBack") == isShow)
        return;
    animatr->SetBool("IsBack", isShow);
    StartRoutine(LockClick());
}

Routine UI_BackAndSettingsButton::LockClick()
{
    isLockClick = true;
    do
        co_yield NextFrame();
    while (animatr->IsInTransition());
    isLockClick = false;
}

void UI_BackAndSettingsButton::BackClick()
{
    if (!isLockClick)
        Gui()->MainMenuBack();
}

void UI_BackAndSettingsButton::SettingsClick()
{
    if (!isLockClick)
        Gui()->OpenSettings();
}

void UI_SelectCarPanel::ClickNextCar(bool forward)
{
    forward ? Gui()->SelectCarNext() : Gui()->SelectCarPrev();
}

bool UI_UpgradeButton::SetValues(const FullCost& cost)
{
    const bool isEnough = PlayerScript::playerCoins() >= cost.cost;
    Owner().SetActive(true);
    moneyText->SetText(
        Join("<color=", isEnough ? "#FFC83D" : "#FF7272", ">", MoneyFormater::IntToMoneyString(cost.cost), "</color>"));
    return isEnough;
}

void UI_UpgradeButton::GoToWeapons()
{
    Gui()->GoToWeopons();
}

// ----------------------------------------------------------------------------------------------------- weapon upgrades
void UI_WeaponsUpgrade::ShowConfirmUpgrade(const FullCost& cost, const FullCost& nothEnothItems, CallBack ifBuy,
                                           int cryPrice, const ShopItemObj& item, int timeValue)
{
    UI_WeaponsUpgrade& window = Gui()->weaponsUpgrade();
    window._okAction = std::move(ifBuy);
    window.time->SetText(ConvertTime(timeValue));
    window.upgradeCostLine->SetFullCost(&cost);
    window.upgradeNewCryCost->SetText(MoneyFormater::IntToMoneyString(cryPrice));

    bool isMissing = false;
    for (int i = 0; i < int(window.upgradeHeaderMaterials.size()); ++i)
    {
        const bool lacks = (i == 0 ? nothEnothItems.cost : nothEnothItems.materials[i - 1]) > 0;
        window.upgradeHeaderMaterials[std::size_t(i)]->SetActive(lacks);
        isMissing |= lacks;
    }
    window.header->SetKey(isMissing ? "ID_Popup_Not_Enough1" : "ID_Popup_Upgrade_Weapon");
    window.notEnothParh->SetActive(cryPrice > 0);
    window.cryCost->SetActive(isMissing);

    window.iconWeaponBack->color =
        window.weaponBackColors.at(std::size_t(item.type) - std::size_t(ShopItemTypes::powerUpFire));
    window.iconWeaponImage->sprite = GarageItems::PictureOf(item);
    window.Owner().SetActive(true);
}

void UI_WeaponsUpgrade::YESPressed()
{
    Owner().SetActive(false);
    if (const CallBack action = std::exchange(_okAction, {}))
        action();
}

void UI_WeaponsUpgrade::NOPressed()
{
    AudioSystemManager::ClickSound("ui_back");
    Owner().SetActive(false);
}

std::string UI_WeaponsUpgrade::ConvertTime(int Value)
{
    constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;
    return Value >= day ? Join(Value / day, " ", Texts::Get("ID_sh2_day"), " ", Value % day / hour, " ",
                               Texts::Get("ID_sh2_hour"))
                        : Join(Value / hour, " ", Texts::Get("ID_sh2_hour"), " ", Value % hour / minute, " ",
                               Texts::Get("ID_sh2_minute"));
}

// --------------------------------------------------------------------------------------------------------- right panel
void UI_AnimatorHelper::OnStarted()
{
    for (const char* name : {"MainMenu", "News", "Settings", "Credits", "Play Menu", "Shop", "Chellenges"})
        listOfHides.push_back(Animator::HashOf(name));
}

// Hides the panel once the menu has reached a screen that needs its space, and shows it as soon as the menu leaves.
void UI_AnimatorHelper::OnFrame()
{
    const Animator& anim = *Owner().Get<Animator>();
    if (anim.StateHash() == state && anim.NextStateHash() == next)
        return;
    state = anim.StateHash(), next = anim.NextStateHash();
    const bool isHidden = std::ranges::count(listOfHides, next ? next : state) > 0;
    if (!isHidden || !next)
        Gui()->panelMod().Owner().SetActive(!isHidden);
}

DESCRIBE(UI_BackAndSettingsButton, Component, animatr, BackClick, SettingsClick);
DESCRIBE(UI_SelectCarPanel, Component, carName, ClickNextCar);
DESCRIBE(UI_UpgradeButton, Component, moneyCount, moneyText, GoToWeapons);
DESCRIBE(UI_WeaponsUpgrade, Component, weaponBackColors, iconWeaponBack, iconWeaponImage, header, time,
         upgradeNewCryCost, cryCost, notEnothParh, upgradeHeaderMaterials, upgradeCostLine, YESPressed, NOPressed);
DESCRIBE(UI_AnimatorHelper, Component);
