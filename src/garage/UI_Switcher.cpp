#include "garage/UI_Switcher.h"

#include "app/AudioSystemManager.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "garage/UI_SettingsPanel.h"
#include "modes/GameMissionController.h"
#include "modes/RoundHud.h"

void UI_Switcher::SetCurrentValue(int value)
{
    _currentValue = std::clamp(value, 0, int(avaibleValues.size()) - 1);
    const std::string& now = avaibleValues.at(std::size_t(_currentValue));
    if (localizer)
        text->SetText(now);
    else
        text->SetKey(now);
}

void UI_Switcher::Step(int way)
{
    AudioSystemManager::ClickSound();
    if (const int count = int(avaibleValues.size()); count > 0)
        SetCurrentValue((_currentValue + way + count) % count);
    if (localizer)
        UI_SettingsPanel::SetLanguage(_currentValue);
    else if (isQuality)
        UI_SettingsPanel::SetQuality(UI_SettingsPanel::QualityByWeight(_currentValue));
}

// ----------------------------------------------------------------------------------------------------- control schemes
// Skips stickDynamic, which the game doesn't offer anywhere.
static CarServices::ControlType NextControlType(int step)
{
    using CarServices::ControlType;
    constexpr int count = int(ControlType::maxValue);
    int type = int(UI_SettingsPanel::controlType());
    do
        type = (type + step + count) % count;
    while (type == int(ControlType::stickDynamic));
    return ControlType(type);
}

void UI_SwitcherController::Next()
{
    AudioSystemManager::ClickSound();
    SetControlType(NextControlType(1));
}

void UI_SwitcherController::Prev()
{
    AudioSystemManager::ClickSound();
    SetControlType(NextControlType(-1));
}

void UI_SwitcherController::SetControlType(ControlType type)
{
    UI_SettingsPanel::SetControlType(type);
    SetCurrentValue(int(type));
    about->SetKey(avaibleValues.at(std::size_t(type)) + "_desc");
    RoundHud::SetControll(int(type));
    for (const Ref<Object>& icon : controlIcons)
        icon->SetActive(icon == controlIcons.at(std::size_t(type)).Get()); // two control types share an icon
    forceToggleAutoMoveing->SetActive(UI_SettingsPanel::isAutomoveForced() || RoundView::Now().HasAutoThrottle());
}

void UI_SwitcherController::SetFlipControl(bool isFlipControl)
{
    RoundHud::FlipControll();
    const auto put = [](const Ref<Rectangle>& what, bool isRight)
    {
        const Vector2 corner{isRight, 0};
        what->SetAnchors(corner);
        what->SetPivot(corner);
        what->SetAnchoredPosition({0, 0});
    };
    put(controlPanel, isFlipControl);
    put(abilitys, !isFlipControl);
}

DESCRIBE(UI_Switcher, Component, avaibleValues, text, localizer, isQuality, Next, Prev);
DESCRIBE(UI_SwitcherController, UI_Switcher, controlIcons, controlPanel, abilitys, forceToggleAutoMoveing, about);
