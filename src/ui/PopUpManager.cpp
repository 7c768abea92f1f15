#include "ui/PopUpManager.h"

#include "app/Screens.h"
#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "engine/core/FirstCopy.h"
#include "modes/GameMissionController.h"

PopUpManager& PopUpManager::instance()
{
    return FirstCopy(_instance, "PopUps");
}

void PopUpWindow::OnDisabled()
{
    if (IsGone()) // with everything else
        return;
    PopUpManager& manager = PopUpManager::instance();
    if (manager.currentWindow == this)
        manager.currentWindow = nullptr;
    PopUpManager::CheckWindows();
}

void PopUpManager::CheckWindows()
{
    const bool isBusy = GameMissionController::Instance() && !customAction;
    if (isBusy || Screens::IsLoadingShown() || UI_LootBoxWindowSoloCard::IsDue())
        return;
    PopUpManager& manager = instance();
    if (manager.currentWindow) // shown, or just being asked: what it pays may finish a mission, and that comes here
        return;
    manager.checkRout.Stop();
    manager.checkRout = manager.StartRoutine(manager.Check());
}

bool PopUpManager::CheckArray(const std::vector<Ref<PopUpWindow>>& list)
{
    for (const Ref<PopUpWindow>& window : list)
    {
        currentWindow = window;
        if (window->IsNeedToShow())
        {
            window->SetVisible(true);
            return true;
        }
    }
    currentWindow = nullptr;
    return false;
}

Routine PopUpManager::Check()
{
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
