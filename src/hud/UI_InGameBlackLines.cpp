#include "hud/UI_InGameBlackLines.h"

#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/interface/Rectangle.h"
#include "hud/GUIinGame2.h"

void UI_InGameBlackLines::ShowPanels(bool isAnimated)
{
    animation.Stop();
    if (isAnimated)
    {
        animation = StartRoutine(Move(true));
        return;
    }
    SetPlaces({0, 0}, {0, 0});
    SetShown(true);
}

void UI_InGameBlackLines::HidePanels(bool isAnimated)
{
    animation.Stop();
    if (!isAnimated)
        return SetShown(false);
    animation = StartRoutine(Move(false));
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->ShowGUI(true);
}

bool UI_InGameBlackLines::IsShown() const
{
    return topPanel->Owner().IsActive();
}

// Runs in real time, from the current position.
Routine UI_InGameBlackLines::Move(bool isIn)
{
    const Vector2 fromTop = topPanel->AnchoredPosition(), fromBottom = botPanel->AnchoredPosition();
    const Vector2 top{0, isIn ? 0 : topPanel->SizeDelta().y}, bottom{0, isIn ? 0 : -botPanel->SizeDelta().y};
    if (isIn)
        SetShown(true);
    for (float t = 0; t < animationTime;)
    {
        t += Clock::UnscaledFrameTime();
        const float way = Clamp01(t / animationTime);
        SetPlaces(Lerp(fromTop, top, way), Lerp(fromBottom, bottom, way));
        co_yield NextFrame();
    }
    SetShown(isIn);
}

void UI_InGameBlackLines::SetPlaces(Vector2 top, Vector2 bottom)
{
    topPanel->SetAnchoredPosition(top);
    botPanel->SetAnchoredPosition(bottom);
}

void UI_InGameBlackLines::SetShown(bool isShown)
{
    topPanel->Owner().SetActive(isShown);
    botPanel->Owner().SetActive(isShown);
}

void UI_BlackBG::ShowBG(bool isShow)
{
    if (!instance)
        return;
    instance->bg->SetActive(isShow);
    const Camera* camera = Camera::First();
    if (ColorGrading* colors = camera ? camera->Owner().Get<ColorGrading>() : nullptr)
        colors->overBlend = isShow;
}

DESCRIBE(UI_InGameBlackLines, Component, topPanel, botPanel);
DESCRIBE(UI_BlackBG, Component, bg);
