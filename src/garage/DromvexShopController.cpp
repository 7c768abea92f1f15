#include "garage/DromvexShopController.h"

#include "app/AudioSystemManager.h"
#include "app/PluginsManager.h"
#include "app/RealTimeManager.h"
#include "app/TextTools.h"
#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "engine/storage/Texts.h"
#include "flow/DontDestroy.h"
#include "flow/GameCacher.h"
#include "flow/Preloader.h"
#include "flow/ShopInAppPurchase.h"
#include "flow/UI_Loader.h"
#include "garage/BoxholdCarController.h"
#include "garage/BoxholdWindow.h"
#include "garage/TopPanelWindow.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/Neighbours.h"
#include "profile/PlayerScript.h"
#include "tutorial/ShopTutorial.h"
#include "ui/ModalWindows.h"
#include "ui/PopUpManager.h"
#include "ui/UI_PlayMenuMap.h"

using namespace Boxhold;
using namespace BoxholdUI;

void DromvexShopController::ObjectSelected(const ShopItemObj* obj)
{
    instance->lastSelectedObject = obj;
    onSelectObject(obj);
}

void DromvexShopController::CarChanged(int indx)
{
    instance->selectedCarIndex = indx;
    onCarChanged(indx);
}

void DromvexShopController::OnDestroyed()
{
    UI_LootBoxWindowSoloCard::UnloadScene();
}

void DromvexShopController::OpenInitWindow()
{
    if (std::exchange(PlayerScript::playerScript().returningFromGame, -1) >= 0)
        BoxholdWindow::Push(BoxholdCommands::selectGame);
}

// A round that was left by ending the program is a lost one.
void DromvexShopController::CountAbandonedRound()
{
    PlayerScript& player = PlayerScript::playerScript();
    const bool wasClosed = std::exchange(player.isJustStarted, false); // who leaves by the pause has read what it costs
    if (!player.cariera.isOnGame())
        return;
    const int lost = player.cariera.CostOfLeaving();
    if (wasClosed && lost > 0)
        ModalWindows::Message(Texts::Get("ID_ui_left_round", "ui"),
                              WithNumber(Texts::Get("ID_ui_left_round_text", "ui"), Join(lost)));
    player.cariera.AddTrophys(-1);
    player.cariera.SetOnGame(false);
    player.Save();
}

void DromvexShopController::GiveWhatIsDue()
{
    PlayerScript& player = PlayerScript::playerScript();
    MissionManager& missions = MissionManager::instance();
    missions.UpdateMissions();
    missions.StartRoutine(missions.UpdateTimeLimitedEvents());
    if (!player.cariera.CheckTutorial(PlayerScriptCariera::Tutorials::Lootbox))
        return;
    missions.EveryDayRewardCheck();
    player.inventory().IsStarCountReciveLootBox();
}

// Once a day somebody who doesn't play is reminded of the game.
void DromvexShopController::UpdateNotificationForEveryDay()
{
    constexpr const char* messages[] = {"ID_sh2_push1", "ID_sh2_push2", "ID_sh2_push3"};
    int& last = PlayerScript::playerScript().data.everydayNotificationID;
    PluginsManager::PushLocalNotificationDelete(last);
    const DateTime now = DateTime::Now(), today = now.Date();
    const DateTime due = now - today > 16 * OneHour ? today + OneDay + 10 * OneHour : today + 19 * OneHour;
    last = PluginsManager::PushLocalNotification(due - now, "drOMvex",
                                                 Texts::Get(messages[Dice::Int(0, int(std::size(messages)))]));
}

Routine DromvexShopController::StartGarage()
{
    Clock::SetScale(1);
    if (!UI_Loader::isReady())
        UI_Loader::LoadUndeadUIs();
    while (!UI_Loader::isReady())
        co_yield NextFrame();
    if (!DontDestroyBoxhold::sceneGeometry)
        DontDestroyBoxholdScene::LoadBoxholdGeometry();
    Neighbours::PreloadBoxes();
    UI_PlayMenuMap::ExpectPictures();
    GameCacher::ResolutionCalc();
    PluginsManager::instance();
    Library::instance().lootBoxSettings.UpdateAlerts();
    AudioSystemManager::InitAudio();
    AudioSystemManager::musicManager->ApplyAudioSettings();
    AudioSystemManager::musicManager->MuteInGame(true);
    CountAbandonedRound();
    UpdateNotificationForEveryDay();
    if (!RealTimeManager::ready())
        RealTimeManager::instance().Synchronise();
    if (TopPanelWindow* bar = TopPanelWindow::instance.Get())
        bar->isOnGame = false;
    OpenInitWindow();
    co_yield NextFrame();
    while (!DontDestroyBoxhold::sceneGeometry)
        co_yield NextFrame();
    co_yield NextFrame();
    Enter();
}

void DromvexShopController::Enter()
{
    BoxholdCarController::instance().ShowCar(PlayerScript::playerScript().data.currentCar);
    BoxholdWindow::GoToRoot();
    if (pluginsObject)
        pluginsObject->SetActive(true);
    if (ShopTutorial::RunNext()) // into a race: the loading screen stays
        return;
    AudioSystemManager::musicManager->PlayShopMusic();
    Preloader::HidePreloaderStatic();
    if (ShopTutorial::IsRunning())
        return;
    GiveWhatIsDue();
    PopUpManager::Arrive(); // none would open behind the loading screen
    tomorrow.Stop();
    tomorrow = StartRoutine(WaitForTomorrow());
}

// The garage may stay open over night, and the clock may be set right meanwhile.
Routine DromvexShopController::WaitForTomorrow()
{
    for (;;)
    {
        const DateTime today = RealTimeManager::Now().Date();
        while (RealTimeManager::Now().Date() == today)
            co_yield Seconds(1);
        PlayerScript::playerScript().inventory().Validate(); // no box waits for a day that was wrong
        GiveWhatIsDue();
        PopUpManager::CheckWindows();
        ShopInAppPurchaseController::onShopInitComplete(); // its presents are back
    }
}

DESCRIBE(DromvexShopController, Component, pluginsObject);
