#pragma once
// The events of the day and the week: what to do, how long there is, and what it brings.
#include "garage/UI_MissionWindow.h"

class Bar;
class Image;
class Text;
class TimeLimitedEvents;

class UI_TimeLimitedEventSubwindow : public Component // one of them
{
public:
    void SetValues(const TimeLimitedEvents& tli);
    void ClickPlay(); // where it can be done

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
    void VisualUpdate() override; // a new one takes the place of one that is over
    void ClickMissions();         // the tab beside it

private:
    Routine Refresh();
    Ref<Object> noInternetObject, initWindow;
    Ref<UI_TimeLimitedEventSubwindow> weekWindow, dayWindow;
};
