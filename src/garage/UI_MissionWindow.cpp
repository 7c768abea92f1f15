#include "garage/UI_MissionWindow.h"

#include "app/AudioSystemManager.h"
#include "app/TextTools.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/UI_AdVideoUniversal.h"
#include "flow/UI_GameSelectMenu.h"
#include "garage/PopUpManager.h"
#include "garage/Purchase.h"
#include "garage/UI_Shop.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "profile/ResourceCost.h"
#include "ui/ModalWindows.h"
#include "ui/PriceTag.h"

using namespace BoxholdUI;

// ------------------------------------------------------------------------------------------------------------ one task
// Tasks for a place in a round show "0 / 1" or "1 / 1". With the place itself, "3 / 1" would look like more than
// enough.
static bool IsPlace(const TaskItem& task)
{
    return task.primaryTaskKey() == "FinalPlace";
}

std::string ProgressText(const TaskItem& task)
{
    const std::string key = task.primaryTaskKey();
    return Join("<b>", IsPlace(task) ? Join(int(task.IsCompleted())) : GoalText(key, task.primaryValue(), true),
                "</b> <size=34>/ ", IsPlace(task) ? "1" : GoalText(key, task.primaryGoal(), true), "</size>");
}

float ProgressShare(const TaskItem& task)
{
    if (IsPlace(task))
        return task.IsCompleted() ? 1 : 0;
    return task.primaryGoal() > 0 ? task.primaryValue() / task.primaryGoal() : 1;
}

void UI_SubMissionItem::SetValues(TaskItemSubMission& inD)
{
    if (skipButton && !(data == &inD))
        skipButton->SetActive(false); // so that the reactivated button ignores a double click on the previous task
    data = inD;
    const bool isDone = inD.IsCompleted();
    description->SetText(inD.GetDescription());
    progress->SetText(ProgressText(inD));
    progress->Owner().SetActive(!isDone);
    sprite->sprite = MissionManager::GetMissionIcon(inD.primaryTaskKey());
    isCompleteObject2->SetActive(isDone);
    if (!skipButton) // short version, shown before a round
        return;
    PriceTag::Show(*skipCost, inD.skipCost(), /*isCrystals*/ false);
    skipButton->SetActive(!isDone);
    cupConditionText->Owner().SetActive(inD.minCup() >= 0 && !isDone); // if negative, every round counts
    cupConditionText->SetText(Join(Texts::Get("ID_Cup"), " ", inD.minCup() + 1, "+"));
    greenLine->fill = ProgressShare(inD);
    greenLine->Owner().SetActive(!isDone);
}

void UI_SubMissionItem::Skip()
{
    if (!data || data->IsCompleted())
        return;
    PlayerScript& player = PlayerScript::playerScript();
    const int missing = data->skipCost() - player.GetGold();
    if (missing > 0)
        return AskForCrystals(FullCost(missing, /*isCrystalCost*/ false).ConvertToCry());
    player.BuyByGold(data->skipCost());
    SkipActions();
}

void UI_SubMissionItem::AskForCrystals(int price)
{
    AudioSystemManager::ClickSound("ui_poor");
    const auto pay = [self = Ref<UI_SubMissionItem>(this)]
    {
        if (self)
            self->BuyWithCry();
    };
    const std::string question =
        WithNumber(Texts::Get("ID_ui_skip_for", "ui"), Join("<sprite=crystal> <b>", price, "</b>"));
    ModalWindows::Confirm(Texts::Get("ID_ui_skip", "ui"), question, pay);
}

// Pays with all the gold, and with crystals for the rest. Both amounts might have changed since the player was asked.
void UI_SubMissionItem::BuyWithCry()
{
    if (!data || data->IsCompleted())
        return;
    PlayerScript& player = PlayerScript::playerScript();
    const int gold = std::min(player.GetGold(), data->skipCost());
    const int price = FullCost(data->skipCost() - gold, /*isCrystalCost*/ false).ConvertToCry();
    const auto skip = [&]
    {
        player.BuyByGold(gold);
        SkipActions();
    };
    if (!Purchase::Pay(price, skip))
        Purchase::LookForCrystals();
}

void UI_SubMissionItem::SkipActions()
{
    AudioSystemManager::ClickSound("ui_buy");
    data->ForceSkip();
    MissionManager& missions = MissionManager::instance();
    missions.CheckComplete(); // can complete and replace the whole mission
    missions.Save();
    PlayerScript::playerScript().Save();
    UI_MissionWindow::instance->VisualUpdate();
}

// ------------------------------------------------------------------------------------------------------------- windows
void GoalsWindow::SetVisible(bool isVisible)
{
    const bool wasVisible = IsVisible();
    BoxholdWindow::SetVisible(isVisible);
    if (isVisible && !wasVisible)
    {
        VisualUpdate();
        UI_Shop::OfferVideo(*adButton);
    }
    else if (wasVisible && !isVisible)
        PopUpManager::CheckWindows();
}

void UI_MissionWindow::OnCreated()
{
    instance = this;
    BoxholdWindow::OnCreated();
}

void UI_MissionWindow::VisualUpdate()
{
    MissionManager& missions = MissionManager::instance();
    missions.CheckComplete();
    Mission* mission = missions.GetMission();
    const bool isLeft = mission && !mission->reward().recived(); // the last mission stays after its reward was paid
    missionPanel->SetActive(isLeft);
    allDonePanel->SetActive(!isLeft);
    const auto all = mission ? mission->submissions() : std::vector<TaskItemSubMission*>();
    for (TaskItemSubMission* task : all)
        task->SetAlert(false); // also for the last mission, which is no longer shown
    const auto tasks = isLeft ? all : std::vector<TaskItemSubMission*>();
    std::size_t done = 0;
    for (std::size_t i = 0; i < submissions.size(); ++i)
    {
        submissions[i]->Owner().SetActive(i < tasks.size());
        if (i >= tasks.size())
            continue;
        submissions[i]->SetValues(*tasks[i]);
        done += tasks[i]->IsCompleted();
    }
    for (std::size_t i = 0; i < blocks.size(); ++i)
        blocks[i]->color = Color::Hex(i < done ? 0x5BD66F : 0x0E1320);
    doneCount->SetText(Join("<b>", done, "</b> / ", tasks.size()));
    if (isLeft)
        reward->SetValue(mission->reward().ToXP(), "XP");
    missionIndexText->SetText(Join(PlayerScript::playerScript().data.missionsCompleted + 1));
    missions.UpdateAlertIconVisible();
    missions.Save();
}

void UI_MissionWindow::ClickPlay()
{
    AudioSystemManager::ClickSound();
    UI_GameSelectMenu::wantedTasks.clear();
    const Mission* mission = MissionManager::instance().GetMission();
    for (const TaskItemSubMission* task : mission ? mission->submissions() : std::vector<TaskItemSubMission*>())
        if (!task->IsCompleted())
            UI_GameSelectMenu::wantedTasks.push_back(task->primaryTaskKey());
    Push(BoxholdCommands::selectGame);
}

void UI_MissionWindow::ClickEvents()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClearStack();
    Push(BoxholdCommands::events);
}

// --------------------------------------------------------------------------------------------------------------- badge
void GoalsAlert::OnEnabled()
{
    onChange.Add(this, &GoalsAlert::VisualUpdate);
    VisualUpdate();
}

void GoalsAlert::OnDisabled()
{
    onChange.RemoveAll(this);
}

void GoalsAlert::VisualUpdate()
{
    MissionManager& missions = MissionManager::instance();
    const auto isNew = [](const TaskItem* task) { return task && task->alertFlag(); };
    if (events)
        return root->SetActive(isNew(missions.timeEventDay.Get()) || isNew(missions.timeEventWeek.Get()));
    const Mission* mission = missions.GetMission();
    root->SetActive(mission && std::ranges::any_of(mission->submissions(), isNew));
}

DESCRIBE(UI_SubMissionItem, Component, description, progress, skipCost, cupConditionText, skipButton, isCompleteObject2,
         sprite, greenLine, Skip);
DESCRIBE(GoalsWindow, BoxholdWindow, adButton);
DESCRIBE(UI_MissionWindow, GoalsWindow, submissions, blocks, missionIndexText, doneCount, reward, missionPanel,
         allDonePanel, ClickPlay, ClickEvents);
DESCRIBE(GoalsAlert, Component, events, root);
