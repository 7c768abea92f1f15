#include "ui/UI_StarCounter.h"

#include "app/TextTools.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/drawing/Particles.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"

void UI_StarOne::SetIsOn(bool on)
{
    Owner().SetActive(true);
    _isOn = on;
    ApplyStarState();
}

void UI_StarOne::SetOnAnimated(float delay)
{
    if (delay < 0)
        LogError("Delay Time < 0: ", WithDecimals(delay, 2));
    if (_isOn)
        return;
    if (delay > 0 && IsRunning())
    {
        ApplyStarState();
        StartRoutine(WaitAndAppear(delay));
        return;
    }
    _isOn = true;
    ApplyStarState();
}

Routine UI_StarOne::WaitAndAppear(float delay)
{
    co_yield Seconds(delay);
    PostDelay();
}

void UI_StarOne::PostDelay()
{
    _isOn = true;
    ApplyStarState();
    AppearAnimation();
}

void UI_StarOneColoredSprite::ApplyStarState()
{
    thisImage->color = isOn() ? colorOn : colorOff;
    // If `second` is transparent, the icon uses its default second tone.
    thisImage->second = isOn() ? Color{0, 0, 0, 0} : Lerp(colorOff, Color{0, 0, 0, 1}, 0.3f);
}

void UI_StarOneColoredSprite::AppearAnimation()
{
    if (withParticles)
        withParticles->Play();
    if (AnimationPlayer* player = Owner().Get<AnimationPlayer>())
        player->Play();
}

void UI_StarCounter::SetStars(int wasCount, int nowCount, int maxCount, float delay)
{
    constexpr float between = 0.3f; // seconds
    if (maxCount > int(stars.size()))
    {
        LogError("Stars count");
        maxCount = int(stars.size());
    }
    for (int i = 0; i < int(stars.size()); ++i)
    {
        UI_StarOne& star = *stars[std::size_t(i)];
        if (i >= maxCount && i >= wasCount)
        {
            star.Owner().SetActive(false);
            continue;
        }
        star.SetIsOn(i < wasCount);
        if (i >= wasCount && i < nowCount)
            star.SetOnAnimated(float(i - wasCount) * between + delay);
    }
}

void UI_StarCounter::SetTasks(const std::vector<std::string>& tasksTexts)
{
    for (std::size_t i = 0; i < missionsTxt.size(); ++i)
    {
        missionsTxt[i]->Owner().SetActive(i < tasksTexts.size());
        if (i < tasksTexts.size())
            missionsTxt[i]->SetText(tasksTexts[i]);
    }
}

void UI_StarCounterText::Show(int count, int maxCount)
{
    textVal->SetText(Join("<b>", count, "</b>/", maxCount));
}

void UI_StarCounterText::SetStars(int wasCount, int nowCount, int maxCount, float delay)
{
    if (wasCount == nowCount)
        Show(nowCount, maxCount);
    else
        StartRoutine(CountUp(wasCount, nowCount, maxCount, delay));
}

Routine UI_StarCounterText::CountUp(int wasCount, int nowCount, int maxCount, float delay)
{
    constexpr float whole = 3; // seconds
    co_yield Seconds(delay);
    for (int i = wasCount; i <= nowCount; ++i)
    {
        Show(i, maxCount);
        co_yield Seconds(whole / float(nowCount - wasCount));
    }
    Show(nowCount, maxCount);
}

DESCRIBE(UI_StarOne, Component);
DESCRIBE(UI_StarOneColoredSprite, UI_StarOne, thisImage, colorOn, colorOff, withParticles);
DESCRIBE(UI_StarCounter, Component, stars, missionsTxt);
DESCRIBE(UI_StarCounterText, Component, textVal);
