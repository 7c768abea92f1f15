#include "older/ParameterBars.h"

#include "engine/core/Clock.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"

void UI_parameterBar::SetValues(int curValue, int wasValue, int maxValue, int labelValue)
{
    _curValue = curValue, _wasValue = wasValue, _maxValue = std::max(1, maxValue);
    state = changeEffect && wasValue != curValue ? 0 : 1;
    if (mainValueText)
        mainValueText->SetText(Join(labelValue));
    Draw();
}

void UI_parameterBar::OnFrame()
{
    constexpr float speed = 2; // per second: the animation takes half a second
    if (state >= 1)
        return;
    state = std::min(1.f, state + Clock::FrameTime() * speed);
    Draw();
}

void UI_parameterBar::Place(Rectangle& fill, int from, int to, int maxValue)
{
    const float a = Clamp01(float(from) / float(maxValue)), b = Clamp01(float(to) / float(maxValue));
    fill.SetAnchors({std::min(a, b), 0}, {std::max(a, b), 1});
    fill.SetOffsets({0, 0}, {0, 0});
}

void UI_parameterBar::Draw()
{
    const int change = _curValue - _wasValue, done = int(state * float(change));
    Rectangle& moving = change > 0 ? *lineAdd : change < 0 ? *lineRemove : *lineNoChange;
    const bool isOldSeen = !addFromStart && change != 0;
    for (const Ref<Rectangle>& line : {lineAdd, lineRemove, lineNoChange})
        line->Owner().SetActive(line == &moving || (line == lineNoChange && isOldSeen));
    Place(*lineNoChange, 0, _wasValue, _maxValue);
    Place(moving, isOldSeen ? _wasValue : 0, _wasValue + done, _maxValue);
    if (delthaValueText)
        delthaValueText->SetText(
            done == 0 || !changeEffect ? "" : Join("<color=", done > 0 ? "#5BD66F>+" : "#FF7272>", done, "</color>"));
}

int UI_parameterBarSqrtScaled::SQRTvalue(int value, int maxValue)
{
    return maxValue > 0 && value > 0 ? int(std::sqrt(float(value) / float(maxValue)) * float(maxValue)) : 0;
}

void UI_parameterBarSqrtScaled::SetValues(int curValue, int wasValue, int maxValue, int labelValue)
{
    if (isUseSQRTscale)
        curValue = SQRTvalue(curValue, maxValue), wasValue = SQRTvalue(wasValue, maxValue);
    UI_parameterBar::SetValues(curValue, wasValue, maxValue, labelValue);
}

void UI_parameterBarUpgrade::SetUpgradeValues(int was, int will, int maxUpgrade, int max, int lavelVal)
{
    if (isUseSQRTscale)
        maxUpgrade = SQRTvalue(maxUpgrade, max);
    Place(*maxUpgradeBar, 0, maxUpgrade, std::max(1, max));
    SetValues(will, was, max, lavelVal);
}

void UI_parameterDiscret::BuildThis()
{
    for (int i = int(points.size()); i < count; ++i)
    {
        Object& segment = NewObject(Join("Segment", i), &Owner());
        points.emplace_back(&segment.Add<Shape>());
    }
}

void UI_parameterDiscret::SetValue(int value)
{
    BuildThis();
    for (int i = 0; i < int(points.size()); ++i)
        points[std::size_t(i)]->color = i < value ? Color::Hex(0x35C9E0) : Color::Hex(0x0E1320);
}

void UI_parameterDiscret::OnFrame()
{
    if (!animImage)
        return;
    animImage->color = Color(0, 1, 0, std::abs(val - 0.5f) * 2);
    val = std::fmod(val + Clock::FrameTime(), 1.f);
}

DESCRIBE(UI_parameterBar, Component, addFromStart, changeEffect, lineAdd, lineRemove, lineNoChange, mainValueText,
         delthaValueText);
DESCRIBE(UI_parameterBarSqrtScaled, UI_parameterBar, isUseSQRTscale);
DESCRIBE(UI_parameterBarUpgrade, UI_parameterBarSqrtScaled, maxUpgradeBar);
DESCRIBE(UI_parameterDiscret, Component, count, animImage);
