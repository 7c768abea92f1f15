#include "garage/PopUpManager.h"

#include "app/Screens.h"
#include "engine/core/FirstCopy.h"
#include "engine/storage/DateTime.h"
#include "engine/storage/Preferences.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/UI_ReciveItemWindow.h"
#include "modes/GameMissionController.h"
#include "ui/KeyMenu.h"

PopUpManager& PopUpManager::instance()
{
    return FirstCopy(_instance, "PopUps");
}

void PopUpWindow::OnEnabled()
{
    PopUpManager::instance().currentWindow = this;
    if (KeyMenu* const keys = Owner().Get<KeyMenu>())
        keys->opensAutomatically = true;
}

void PopUpWindow::OnDisabled()
{
    if (IsGone()) // the pop-ups are being destroyed, and instance() would create them again
        return;
    PopUpManager& manager = PopUpManager::instance();
    if (manager.currentWindow == this)
        manager.currentWindow = nullptr;
    manager.CheckAutoWindows();
}

bool PopUpManager::IsOpen()
{
    return (_instance && _instance->currentWindow) || UI_ReciveItemWindow::IsOpen() ||
           UI_LootBoxWindowSoloCard::IsDue();
}

bool PopUpManager::IsBusy()
{
    const bool isInRound = GameMissionController::Instance() && !customAction;
    return isInRound || Screens::isPreloaderShowed() || UI_LootBoxWindowSoloCard::IsDue();
}

void PopUpManager::CheckWindows()
{
    LogInfo("<color=green>PopUpManager.CheckWindows</color>");
    PopUpManager& manager = instance();
    // Do nothing if a window is open, or while a window is being asked whether it is due: that can complete a mission,
    // which calls this function again.
    if (IsBusy() || manager.currentWindow)
        return;
    manager.isArrival = false;
    manager.room = AtOnce;
    manager.CheckAutoWindows();
}

void PopUpManager::Arrive()
{
    PopUpManager& manager = instance();
    manager.isArrival = true;
    manager.room = manager.currentWindow ? AtOnce - 1 : AtOnce;
    manager.CheckAutoWindows();
}

void PopUpManager::CheckAutoWindows()
{
    checkRout.Stop();
    if (!IsBusy() && !currentWindow)
        checkRout = StartRoutine(Check());
}

bool PopUpManager::CheckArray(const std::vector<Ref<PopUpWindow>>& list)
{
    constexpr const char* lastNews = "lastNews"; // preference: date on which the last promotional window opened
    const std::string today = DateTime::Now().Date().Text();
    const bool isInGarage = Screens::IsGarageShown();
    for (const Ref<PopUpWindow>& window : list)
    {
        const bool isTime =
            !window->IsNews() || (isArrival && room == AtOnce && Preferences::GetText(lastNews) != today);
        if (isInGarage && (room <= 0 || !isTime))
            continue;
        currentWindow = window;
        if (window->IsNeedToShow())
        {
            --room;
            if (window->IsNews())
                Preferences::SetText(lastNews, today);
            window->SetVisible(true);
            return true;
        }
    }
    currentWindow = nullptr;
    return false;
}

Routine PopUpManager::Check()
{
    LogInfo(" == == == CheckAutoWindows");
    if (CheckArray(popUpWindows))
        co_return;
    if (customAction)
    {
        const auto isOver = std::make_shared<bool>(false);
        customAction([isOver] { *isOver = true; });
        while (!*isOver)
            co_yield NextFrame();
    }
    CheckArray(popUpWindowsSecond);
}

DESCRIBE(PopUpWindow, Component);
DESCRIBE(PopUpManager, Component, popUpWindows, popUpWindowsSecond);
