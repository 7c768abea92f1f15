#pragma once
// The current mission: its three tasks and its reward.
#include "engine/core/Signal.h"
#include "garage/BoxholdWindow.h"
#include "ui/UI_RewardItem.h"

class Bar;
class Image;
class Shape;
class TaskItem;
class TaskItemSubMission;
class UI_AdVideoUniversal;

std::string ProgressText(const TaskItem& task);
float ProgressShare(const TaskItem& task); // 0 to 1

class UI_SubMissionItem : public Component // one task
{
public:
    void SetValues(TaskItemSubMission& inD);
    void Skip(); // costs gold; missing gold can be paid in crystals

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

// Base of the windows for missions and events. It offers a rewarded video, and opens due pop-ups when it closes.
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
    void VisualUpdate() override; // also pays out completed missions
    void ClickPlay();
    void ClickEvents();

private:
    void OnCreated() override;
    std::vector<Ref<UI_SubMissionItem>> submissions;
    std::vector<Ref<Shape>> blocks; // one turns green for each completed task
    Ref<Text> missionIndexText, doneCount;
    Ref<UI_RewardItem> reward;
    Ref<Object> missionPanel, allDonePanel;
};

// Badge on a menu button, shown while a mission or event is new or completed and hasn't been looked at.
class GoalsAlert : public Component
{
public:
    static inline Signal<> onChange;
    void VisualUpdate();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    bool events = false; // daily and weekly events; otherwise the mission
    Ref<Object> root;
};
