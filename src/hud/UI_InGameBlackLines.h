#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Rectangle;

// Dark bars at the top and bottom of the screen during briefing, pause and results.
class UI_InGameBlackLines : public Component
{
public:
    void ShowPanels(bool isAnimated);
    void HidePanels(bool isAnimated); // animated: also slides in the HUD
    bool IsShown() const;

private:
    Routine Move(bool isIn);
    void SetPlaces(Vector2 top, Vector2 bottom);
    void SetShown(bool isShown);
    Ref<Rectangle> topPanel, botPanel;
    static constexpr float animationTime = 0.5f; // seconds
    RoutineHandle animation;                     // stopped by a new call
};

// Desaturates the round behind the pause menu and the results.
class UI_BlackBG : public Component
{
public:
    static void ShowBG(bool isShow);

private:
    void OnCreated() override { instance = this; }
    Ref<Object> bg;
    static inline Ref<UI_BlackBG> instance;
};
