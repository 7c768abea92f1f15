#pragma once
// The events of the day and the week: what to do, how long there is, and what it brings.
#include "garage/BoxholdWindow.h"

class Bar;
class Image;
class Text;
class TimeLimitedEvents;
class UI_AdVideoUniversal;
class UI_RewardItem;

class UI_TimeLimitedEventSubwindow : public Component // one of them
{
public:
    void SetValues(const TimeLimitedEvents& tli);

private:
    Routine Countdown();
    Ref<const TimeLimitedEvents> eventObject;
    Ref<Object> isCompleteObject;
    Ref<Text> description, valueText, timeText;
    std::vector<Ref<UI_RewardItem>> rewardItems;
    Ref<Bar> greenLine;
    Ref<Image> sprite;
};

class UI_TimeLimitedWindowMain : public BoxholdUI::BoxholdWindow
{
public:
    void SetVisible(bool isVisible) override;
    void VisualUpdate();  // a new one takes the place of one that is over
    void ClickMissions(); // the tab beside it

private:
    Routine Refresh();
    Ref<Object> noInternetObject, initWindow;
    Ref<UI_TimeLimitedEventSubwindow> weekWindow, dayWindow;
    Ref<UI_AdVideoUniversal> adButton;
};
