#pragma once
// The mission that the player is at: its three tasks, and what it brings.
#include "engine/core/Signal.h"
#include "garage/BoxholdWindow.h"
#include "ui/UI_RewardItem.h"

class Bar;
class Image;
class Shape;
class TaskItem;
class TaskItemSubMission;
class UI_AdVideoUniversal;

std::string ProgressText(const TaskItem& task); // how far it is, and the goal, as players read them
float ProgressShare(const TaskItem& task);      // 0 to 1

class UI_SubMissionItem : public Component // one task
{
public:
    void SetValues(TaskItemSubMission& inD);
    void Skip(); // for gold; what is missing of it may be paid in crystals

private:
    void AskForCrystals(int price);
    void BuyWithCry();
    void SkipActions();
    Ref<TaskItemSubMission> data;
    Ref<Text> description, progress, skipCost, cupConditionText;
    Ref<Object> skipButton, isCompleteObject2;
    Ref<Image> sprite;
    Ref<Bar> greenLine;
};

// Goals are looked at here, with a present for a video beside them; what became due meanwhile comes afterwards.
class GoalsWindow : public BoxholdUI::BoxholdWindow
{
public:
    void SetVisible(bool isVisible) override;
    virtual void VisualUpdate() = 0;

private:
    Ref<UI_AdVideoUniversal> adButton;
};

class UI_MissionWindow : public GoalsWindow
{
public:
    static inline Ref<UI_MissionWindow> instance;
    void VisualUpdate() override; // also pays what is done
    void ClickPlay();
    void ClickEvents(); // the tab beside it

private:
    void OnCreated() override;
    std::vector<Ref<UI_SubMissionItem>> submissions;
    std::vector<Ref<Shape>> blocks; // one for each task, filled when it is done
    Ref<Text> missionIndexText, doneCount;
    Ref<UI_RewardItem> reward;
    Ref<Object> missionPanel, allDonePanel;
};

// On a menu button: a sign while something behind it is new or done, and has not been looked at.
class GoalsAlert : public Component
{
public:
    static inline Signal<> onChange;
    void VisualUpdate();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    bool events = false; // those of the day and the week, else the mission
    Ref<Object> root;
};
