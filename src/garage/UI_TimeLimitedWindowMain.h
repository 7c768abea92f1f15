#pragma once
// The daily and the weekly event: task, time left and rewards.
#include "garage/UI_MissionWindow.h"

class Bar;
class Image;
class Text;
class TimeLimitedEvents;

class UI_TimeLimitedEventSubwindow : public Component
{
public:
    void SetValues(const TimeLimitedEvents& tli);
    void ClickPlay(); // opens the play menu

private:
    Routine Countdown();
    Ref<const TimeLimitedEvents> eventObject;
    Ref<Object> isCompleteObject, playButton;
    Ref<Text> description, valueText, timeText;
    std::vector<Ref<UI_RewardItem>> rewardItems;
    Ref<Bar> greenLine;
    Ref<Image> sprite;
};

class UI_TimeLimitedWindowMain : public GoalsWindow
{
public:
    void VisualUpdate() override; // also replaces events that are over
    void ClickMissions();

private:
    Routine Refresh();
    Ref<Object> noInternetObject, initWindow;
    Ref<UI_TimeLimitedEventSubwindow> weekWindow, dayWindow;
};
