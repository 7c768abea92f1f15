// Opens the windows that are due in the older garage, for example when the player enters. PopUpManager asks
// its windows whether they are due; CheckRate() decides for the rating window.
#include "app/Screens.h"
#include "engine/storage/Preferences.h"
#include "garage/DromvexShopController.h"
#include "garage/PopUpManager.h"
#include "garage/UI_RateWindow.h"
#include "garage/UI_SettingsPanel.h"
#include "older/ShopGUIController.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "profile/TestDriveOffer.h"
#include "ui/ModalWindows.h"

void ShopGUIController::CheckWindows(bool isArrival)
{
    if (!onWindowScedule.IsRunning() && !OneOfTheWindowsOpen())
        onWindowScedule = StartRoutine(WaitDestroyPreloader(isArrival));
}

bool ShopGUIController::OneOfTheWindowsOpen() const
{
    return PopUpManager::IsOpen() || ModalWindows::IsOpen() || p_confirmBuyWindow.IsOpen();
}

Routine ShopGUIController::WaitDestroyPreloader(bool isArrival)
{
    if (!PlayerScript::playerScript().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::Lootbox))
        co_return;
    while (Screens::isPreloaderShowed())
        co_yield EndOfFrame();
    co_yield EndOfFrame();
    co_yield Seconds(0.1f);
    if (OneOfTheWindowsOpen())
        co_return;
    MissionManager::instance().EveryDayRewardCheck();
    if (isArrival)
        PopUpManager::Arrive();
    else
        PopUpManager::CheckWindows();
    if (!OneOfTheWindowsOpen() && !CheckWeapons() && !CheckRate()) // only one at a time
        Boxhold::DromvexShopController::GiveBoxesForStars();
}

// Asks the player to rate the game, unless they have already done so. It asks when a campaign map has been won for the
// first time and the total number of stars is a multiple of 11.
bool ShopGUIController::CheckRate()
{
    constexpr int everySoManyStars = 11;
    PlayerScript& player = PlayerScript::playerScript();
    player.winSubContract = false;
    const bool isFirstWin = std::exchange(player.winSubContractFirstTime, false);
    const bool isDue =
        isFirstWin && UI_SettingsPanel::rate() == 0 && player.GetTotalContractStarsCount() % everySoManyStars == 0;
    if (isDue)
        PopUpManager::Window<UI_RateWindow>().SetVisible(true);
    return isDue;
}

bool ShopGUIController::CheckBonusCar()
{
    if (Preferences::GetInt(TestDriveOffer::LostRaces) < 0)
        return false;
    Preferences::SetInt(TestDriveOffer::LostRaces, 0);
    return PlayerScript::playerScript().FindTestCar();
}
