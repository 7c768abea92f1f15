#include "garage/DromvexShopController.h"

#include "app/AudioSystemManager.h"
#include "app/PluginsManager.h"
#include "app/RealTimeManager.h"
#include "app/Screens.h"
#include "app/TextTools.h"
#include "engine/core/Clock.h"
#include "engine/interface/Widgets.h"
#include "engine/maths/Dice.h"
#include "engine/storage/Texts.h"
#include "flow/GameCacher.h"
#include "flow/Preloader.h"
#include "flow/UI_ChallengePanel.h"
#include "flow/UI_Loader.h"
#include "flow/UI_PlayMenuMap.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/BoxholdCarController.h"
#include "garage/BoxholdWindow.h"
#include "garage/DontDestroy.h"
#include "garage/lessons/ShopTutorial.h"
#include "garage/lessons/ShopTutorialSteps.h"
#include "garage/PopUpManager.h"
#include "garage/ShopInAppPurchase.h"
#include "garage/TopPanelWindow.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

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

// Deducts the trophies for leaving a round early, whether through the pause menu or by closing the game.
void DromvexShopController::CountAbandonedRound()
{
    PlayerScript& player = PlayerScript::playerScript();
    // A player who leaves through the pause menu has already seen the cost.
    const bool wasClosed = std::exchange(player.isJustStarted, false);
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

void DromvexShopController::GivePendingRewards()
{
    PlayerScript& player = PlayerScript::playerScript();
    MissionManager& missions = MissionManager::instance();
    missions.UpdateMissions();
    missions.StartRoutine(missions.UpdateTimeLimitedEvents());
    if (!player.cariera.CheckTutorial(PlayerScriptCariera::Tutorials::Lootbox))
        return;
    missions.EveryDayRewardCheck();
    GiveBoxesForStars();
}

void DromvexShopController::GiveBoxesForStars()
{
    Inventory& items = PlayerScript::playerScript().inventory();
    const int expected = items.boxesCount() + items.starsForLootBox() / Inventory::kStarsPerBox;
    items.IsStarCountReciveLootBox();
    if (items.boxesCount() < expected)
        ModalWindows::Message(Texts::Get("ID_ui_star_box", "ui"), Texts::Get("ID_ui_box_lost", "ui"));
}

// Schedules a reminder for 19:00 today, or for 10:00 tomorrow if it is past 16:00. It replaces the previous one.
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
    UI_LootBoxWindowSoloCard::PreloadLootboxReciver();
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
    if (RunNextTutorial())
        return;
    AudioSystemManager::musicManager->PlayShopMusic();
    Preloader::HidePreloaderStatic();
    visit.Stop();
    visit = StartRoutine(GiveOnEachDay());
}

bool DromvexShopController::RunNextTutorial()
{
    using Tutorials = PlayerScriptCariera::Tutorials;
    struct Lesson
    {
        Tutorials id;
        ShopTutorial* tutorial;
        ShopTutorialStepShadowButtonLaunchGame* race;
    };
    PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    if (cariera.CheckTutorial(Tutorials::NewModes))
        return false;
    if (Preloader::IsRoundOnItsWay()) // the garage was shown twice in a row
        return true;
    if (!cariera.CheckTutorial(Tutorials::UpgradeCar))
        ShopTutorial::BeginAnew();
    for (const Lesson& lesson : {Lesson{Tutorials::UpgradeCar, tutorialUpDuster.Get(), nullptr},
                                 {Tutorials::Race1, nullptr, race_1.Get()},
                                 {Tutorials::Lootbox, tutorialLootBox.Get(), nullptr},
                                 {Tutorials::Race2, nullptr, race_2.Get()},
                                 {Tutorials::Recolor, tutorialRecolor.Get(), nullptr},
                                 {Tutorials::Race3, nullptr, race_3.Get()},
                                 {Tutorials::NewModes, tutorialNewMode.Get(), nullptr}})
    {
        if (cariera.CheckTutorial(lesson.id))
            continue;
        if (lesson.tutorial)
        {
            lesson.tutorial->RunTutorial(lesson.id);
            return false;
        }
        if (ShopTutorial::lastRace != lesson.id)
        {
            LoadAliveScene(*lesson.race);
            return true;
        }
        if (ShopTutorial::TakeAnotherTry())
        {
            Preloader::HidePreloaderStatic();
            ModalWindows::Confirm(
                Texts::Get("ID_tutor_try_again", "tutor"), Texts::Get("ID_tutor_try_again1", "tutor"),
                [race = Ref(*lesson.race)] { LoadAliveScene(*race); }, [this] { Enter(); });
            return true;
        }
        // The player quit this race, and the only offer to repeat a race has already been made.
        cariera.CompleateTutorial(lesson.id);
    }
    return false;
}

void DromvexShopController::LoadAliveScene(ShopTutorialStepShadowButtonLaunchGame& race)
{
    race.BeginRace(/*isAnimated*/ false);
}

void DromvexShopController::LoadAliveScene(const GameMissionController& mission, PlayerScriptCariera::Tutorials tutr)
{
    UI_ChallengePanel::customGMC = mission;
    Preloader::onStartGame.AddFree(
        [tutr](GameMissionController& gmc)
        { gmc.onEndGame.AddFree([tutr] { PlayerScript::playerScript().cariera.CompleateTutorial(tutr); }); });
    UI_ChallengePanel::instance->BeginLoad(false);
}

// Gifts wait until no tutorial is running and the player is on the main screen. They are checked again when the date
// changes, because the garage can stay open overnight, and the clock can be corrected.
Routine DromvexShopController::GiveOnEachDay()
{
    while (Screens::isPreloaderShowed() || ShopTutorial::IsRunning() || BoxholdWindow::GetStackLenght() > 0)
        co_yield NextFrame();
    GivePendingRewards();
    while (ModalWindows::IsOpen())
        co_yield NextFrame();
    PopUpManager::Arrive();
    for (;;)
    {
        const DateTime today = RealTimeManager::Now().Date();
        while (RealTimeManager::Now().Date() == today)
            co_yield Seconds(1);
        GivePendingRewards();
        PopUpManager::CheckWindows();
        ShopInAppPurchaseController::onShopInitComplete(); // today's offers are available again
    }
}

DESCRIBE(DromvexShopController, Component, pluginsObject, tutorialUpDuster, tutorialLootBox, tutorialRecolor,
         tutorialNewMode, race_1, race_2, race_3);
