// Which window is due when the player comes into the older garage. What is due, and what it pays, the windows know
// themselves.
#include "app/Screens.h"
#include "engine/storage/Preferences.h"
#include "garage/older/ShopGUIController.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"
#include "ui/PopUpManager.h"
#include "ui/UI_PromoStarterPack.h"
#include "ui/UI_ReciveItemWindow.h"

void ShopGUIController::CheckWindows()
{
    if (!onWindowScedule.IsRunning() && !OneOfTheWindowsOpen())
        onWindowScedule = StartRoutine(WaitDestroyPreloader());
}

bool ShopGUIController::OneOfTheWindowsOpen() const
{
    return PopUpManager::IsOpen() || ModalWindows::IsOpen() || UI_ReciveItemWindow::IsOpen() ||
           p_confirmBuyWindow.IsOpen();
}

Routine ShopGUIController::WaitDestroyPreloader()
{
    PlayerScript& player = PlayerScript::playerScript();
    if (!player.cariera.CheckTutorial(PlayerScriptCariera::Tutorials::Lootbox))
        co_return;
    while (Screens::IsLoadingShown())
        co_yield EndOfFrame();
    co_yield EndOfFrame();
    co_yield Seconds(0.1f);
    if (OneOfTheWindowsOpen())
        co_return;
    MissionManager::instance().EveryDayRewardCheck();
    player.inventory().IsStarCountReciveLootBox();
    CheckWeapons();
    PopUpManager::CheckWindows();
}

bool ShopGUIController::CheckTrasballBanner()
{
    constexpr const char* LastDate = "kPromoBannerLastDateShowed";
    if (std::exchange(trasballBannerShowed, true))
        return false;
    const std::string today = DateTime::Now().Date().Text();
    if (Preferences::GetText(LastDate) >= today) // year first: later days are greater texts
        return false;
    Preferences::SetText(LastDate, today);
    news->OnClick();
    return true;
}

bool ShopGUIController::CheckBonusCar()
{
    constexpr const char* LostRaces = "LoseRace";
    if (Preferences::GetInt(LostRaces) < 0)
        return false;
    Preferences::SetInt(LostRaces, 0);
    return PlayerScript::playerScript().FindTestCar();
}
