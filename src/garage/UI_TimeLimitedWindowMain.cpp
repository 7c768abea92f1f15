#include "garage/UI_TimeLimitedWindowMain.h"

#include "app/AudioSystemManager.h"
#include "app/CountdownText.h"
#include "app/RealTimeManager.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "flow/UI_GameSelectMenu.h"
#include "profile/MissionManager.h"
#include "ui/UI_RewardItem.h"

using namespace BoxholdUI;

// ----------------------------------------------------------------------------------------------------------- one event
void UI_TimeLimitedEventSubwindow::SetValues(const TimeLimitedEvents& tli)
{
    eventObject = tli;
    const bool isDone = tli.IsCompleted();
    isCompleteObject->SetActive(isDone);
    playButton->SetActive(!isDone);
    valueText->Owner().SetActive(!isDone);
    description->SetText(tli.GetDescription());
    valueText->SetText(ProgressText(tli));
    greenLine->fill = ProgressShare(tli);
    greenLine->color = Color::Hex(isDone ? 0x5BD66F : 0xF4F6FB);
    sprite->sprite = MissionManager::GetMissionIcon(tli.primaryTaskKey());
    for (const Ref<UI_RewardItem>& line : rewardItems)
        line->Owner().SetActive(false);
    std::size_t next = 0;
    for (const auto& [key, amount] : tli.reward().ToDictionary())
        if (next < rewardItems.size())
        {
            rewardItems[next]->Owner().SetActive(true);
            rewardItems[next++]->SetValue(amount, key);
        }
    StopRoutines();
    StartRoutine(Countdown());
}

void UI_TimeLimitedEventSubwindow::ClickPlay()
{
    AudioSystemManager::ClickSound();
    UI_GameSelectMenu::wantedTasks = {eventObject->primaryTaskKey()};
    BoxholdWindow::Push(BoxholdCommands::selectGame);
}

Routine UI_TimeLimitedEventSubwindow::Countdown()
{
    while (eventObject)
    {
        const TimeSpan left = eventObject->elapsedTime() - RealTimeManager::Now();
        timeText->SetText(CountdownText(left));
        if (left <= 0)
            break;
        co_yield Seconds(1);
    }
    co_yield NextFrame(); // the event might already be over: don't refresh while the window is being filled
    Owner().GetAbove<UI_TimeLimitedWindowMain>()->VisualUpdate(); // the next event has started
}

// -------------------------------------------------------------------------------------------------------------- window
void UI_TimeLimitedWindowMain::VisualUpdate()
{
    StopRoutines();
    StartRoutine(Refresh());
}

Routine UI_TimeLimitedWindowMain::Refresh()
{
    initWindow->SetActive(true);
    noInternetObject->SetActive(false);
    weekWindow->Owner().SetActive(false);
    dayWindow->Owner().SetActive(false);
    MissionManager& missions = MissionManager::instance();
    co_yield missions.StartRoutine(missions.UpdateTimeLimitedEvents());
    initWindow->SetActive(false);
    MissionManager& now = MissionManager::instance(); // might have been created again meanwhile
    if (!RealTimeManager::ready() || !now.timeEventDay || !now.timeEventWeek)
    {
        noInternetObject->SetActive(true);
        co_return;
    }
    for (const auto& [window, event] :
         {std::pair(weekWindow, now.timeEventWeek), std::pair(dayWindow, now.timeEventDay)})
    {
        window->Owner().SetActive(true);
        window->SetValues(*event);
        if (IsVisible()) // this also runs while the window is hidden
            event->SetAlert(false);
    }
    now.UpdateAlertIconVisible();
    now.Save();
}

void UI_TimeLimitedWindowMain::ClickMissions()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClearStack();
    Push(BoxholdCommands::missions);
}

DESCRIBE(UI_TimeLimitedEventSubwindow, Component, isCompleteObject, playButton, description, valueText, timeText,
         rewardItems, greenLine, sprite, ClickPlay);
DESCRIBE(UI_TimeLimitedWindowMain, GoalsWindow, noInternetObject, initWindow, weekWindow, dayWindow, ClickMissions);
