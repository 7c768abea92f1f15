#pragma once
// The older garage's windows. Each is made when it is first asked for.
#include "engine/core/Component.h"

class RightPanelMod;
class SpecialMenu;
class UI_BoxholdTopPanel;
class UI_ConfirmWindow;
class UI_ContractComplete;
class UI_Credits;
class UI_CupWindow;
class UI_EveryDayRewardsWindow;
class UI_GameSelectMenu;
class UI_LevelUpPanel;
class UI_MissionWindow;
class UI_Profile;
class UI_PromoTrashball;
class UI_RateWindow;
class UI_SelectCarPanel;
class UI_SettingsPanel;
class UI_TimeLimitedWindowMain;
class UI_UpgradeButton;
class UI_WeaponsUpgrade;
namespace BoxholdUI
{
class UI_Shop;
}

// The place of a window, and the window once it is made.
class ExternalTemplateBase
{
public:
    Ref<Object> prefab, parent; // of the scene
    Object* objectItem();       // none, with a line in the log, where the scene gives no template or parent
    bool IsOpen() const;        // without making it

protected:
    Ref<Object> made;
};

template <class T>
class ExternalTemplate : public ExternalTemplateBase
{
public:
    T& instance() // makes it, if need be
    {
        if (!componentInstance)
            if (Object* window = objectItem())
                componentInstance = window->GetBelow<T>(/*inactiveToo*/ true);
        return *componentInstance;
    }

private:
    Ref<T> componentInstance;
};

class ShopGUIControllerBetta : public Component
{
public:
    ExternalTemplate<UI_BoxholdTopPanel> p_topMenu;
    ExternalTemplate<UI_UpgradeButton> p_upgradeTimer;
    ExternalTemplate<RightPanelMod> p_rightPanel;
    ExternalTemplate<UI_SelectCarPanel> p_selectCarPanel;
    ExternalTemplate<UI_GameSelectMenu> p_gameSelectMenu;
    ExternalTemplate<UI_SettingsPanel> p_settingsPanel;
    ExternalTemplate<UI_Profile> p_profilePanel;
    ExternalTemplate<UI_Credits> p_creditsPanel;
    ExternalTemplate<BoxholdUI::UI_Shop> p_shopReal;
    ExternalTemplate<UI_LevelUpPanel> p_levelUpPanel;
    ExternalTemplate<UI_CupWindow> p_cupCompleteWindow, p_cupOpeneWindow;
    ExternalTemplate<UI_ConfirmWindow> p_confirmBuyWindow;
    ExternalTemplate<UI_WeaponsUpgrade> p_weaponsUpgrade;
    ExternalTemplate<UI_ContractComplete> p_contractCompletePanel;
    ExternalTemplate<UI_EveryDayRewardsWindow> p_everyDayRewardsWindow;
    ExternalTemplate<UI_RateWindow> p_rateWindow;
    ExternalTemplate<UI_MissionWindow> p_missionWindow;
    ExternalTemplate<UI_TimeLimitedWindowMain> p_timeLimitedWindow;
    ExternalTemplate<SpecialMenu> p_specialOfferCarMenu;
    ExternalTemplate<UI_PromoTrashball> p_promoTrashball;

protected:
    void InitPrafs(); // those that are asked for first
};
