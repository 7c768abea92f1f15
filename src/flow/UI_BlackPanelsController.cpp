#include "flow/UI_BlackPanelsController.h"

#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"

void UI_BlackPanelsController::OnCreated()
{
    if (!KeepFirst(_instance, this))
        return;
    Owner().MakePersistent();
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

void UI_BlackPanelsController::ShowPanels(float topSize, float botSize, bool isAnimation)
{
    _topSize = topSize, _botSize = botSize;
    _changeDirection = 1;
    if (isAnimation)
        return RelaunchAnimation();
    StopAnimations();
    _state = 1;
    UpdateStatePanels();
}

void UI_BlackPanelsController::HidePanels(bool isAnimaton)
{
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

// Moves the anchors, because the window might be resized meanwhile.
void UI_BlackPanelsController::UpdateStatePanels()
{
    const float s = Clamp01(_state);
    topPanel->SetAnchors({0, 1 - s / 2}, {1, 1});
    topPanel->SetOffsets({0, s * _topSize}, {0, 0});
    botPanel->SetAnchors({0, 0}, {1, s / 2});
    botPanel->SetOffsets({0, 0}, {0, -s * _botSize});
}

void UI_BlackPanelsController::SetBackGroundColor(const Color& setColor, bool isShow)
{
    fillPanel->color = setColor;
    fillPanel->Owner().SetActive(isShow);
}

DESCRIBE(UI_BlackPanelsController, Component, topPanel, botPanel, moveRect, fillPanel);
