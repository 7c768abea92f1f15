#include "app/UI_BlackPanelsController.h"

#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"

void UI_BlackPanelsController::OnCreated()
{
    if (!KeepFirst(_instance, this))
        return;
    Owner().Survive();
    topPanel->SetAnchors({0, 0.5f}, {1, 1});
    botPanel->SetAnchors({0, 0}, {1, 0.5f});
    HidePanels(false);
}

void UI_BlackPanelsController::ShowPanelsPreloaderStatic()
{
    if (!_instance)
        Copy(Template("BlackPanels"));
    _instance->ShowPanelsPreloader();
}

void UI_BlackPanelsController::HidePanelsStatic(bool isAnimaton)
{
    if (_instance)
        _instance->HidePanels(isAnimaton);
}

void UI_BlackPanelsController::MoveByPreloader(float ww)
{
    if (_instance)
        _instance->moveRect->SetOffsets({ww, 0}, {ww, 0});
}

void UI_BlackPanelsController::ShowPanelsPreloader()
{
    Owner().SetActive(true);
    ShowPanels(335, 295, false);
    fillPanel->Owner().SetActive(false);
}

void UI_BlackPanelsController::ShowPanelsAnother(bool isAnimation)
{
    SetBackGroundColor({0, 0, 0, 0.42f}, true);
    ShowPanels(415, 380, isAnimation);
}

void UI_BlackPanelsController::MeasureHeight()
{
    hSize = Canvas::ScreenSize().y / 2;
}

void UI_BlackPanelsController::ShowPanels(float topSize, float botSize, bool isAnimation)
{
    _topSize = topSize, _botSize = botSize;
    MeasureHeight();
    _changeDirection = 1;
    if (isAnimation)
        return RelaunchAnimation();
    StopAnimations();
    _state = 1;
    UpdateStatePanels();
}

void UI_BlackPanelsController::HidePanels(bool isAnimaton)
{
    MeasureHeight();
    fillPanel->Owner().SetActive(false);
    _changeDirection = -1;
    if (isAnimaton)
        return RelaunchAnimation();
    StopAnimations();
    _state = 0;
    UpdateStatePanels();
}

void UI_BlackPanelsController::RelaunchAnimation()
{
    StopAnimations();
    panelsAnimation = StartRoutine(Animate());
}

void UI_BlackPanelsController::StopAnimations()
{
    panelsAnimation.Stop();
}

Routine UI_BlackPanelsController::Animate()
{
    for (_state = Clamp01(_state); _state >= 0 && _state <= 1;)
    {
        _state += Clock::UnscaledFrameTime() * _changeDirection / hideTime;
        UpdateStatePanels();
        co_yield NextFrame();
    }
}

void UI_BlackPanelsController::UpdateStatePanels()
{
    const float s = Clamp01(_state);
    topPanel->SetOffsets({0, hSize + s * (_topSize - hSize)}, {0, 0});
    botPanel->SetOffsets({0, 0}, {0, -(hSize + s * (_botSize - hSize))});
}

void UI_BlackPanelsController::SetBackGroundColor(const Color& setColor, bool isShow)
{
    fillPanel->color = setColor;
    fillPanel->Owner().SetActive(isShow);
}

DESCRIBE(UI_BlackPanelsController, Component, topPanel, botPanel, moveRect, fillPanel);
