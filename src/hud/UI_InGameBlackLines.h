#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Rectangle;

// The dark bars above and below the round while nobody drives: briefing, pause and results.
class UI_InGameBlackLines : public Component
{
public:
    void ShowPanels(bool isAnimated);
    void HidePanels(bool isAnimated); // animated, the HUD slides in meanwhile
    bool IsShown() const;

private:
    Routine Move(bool isIn);
    void SetPlaces(Vector2 top, Vector2 bottom);
    void SetShown(bool isShown);
    Ref<Rectangle> topPanel, botPanel;
    static constexpr float animationTime = 0.5f; // seconds
    RoutineHandle animation;                     // the last call wins
};

// Takes the colours from the round behind the pause and the results.
class UI_BlackBG : public Component
{
public:
    static void ShowBG(bool isShow); // without windows there is none

private:
    void OnCreated() override { instance = this; }
    Ref<Object> bg;
    static inline Ref<UI_BlackBG> instance;
};
