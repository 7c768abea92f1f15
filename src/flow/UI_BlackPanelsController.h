#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Image;
class Rectangle;

// The dark bars above and below the loading screen's picture.
class UI_BlackPanelsController : public Component
{
public:
    static void ShowPanelsPreloaderStatic();
    static void HidePanelsStatic(bool isAnimaton);
    static void MoveByPreloader(float ww); // beside its panel, which slides

    void ShowPanelsPreloader();
    void ShowPanelsAnother(bool isAnimation);
    // Sizes are distances of their inner edges from the middle of the screen.
    void ShowPanels(float topSize, float botSize, bool isAnimation);
    void HidePanels(bool isAnimaton);
    void RelaunchAnimation();
    void StopAnimations();
    void UpdateStatePanels();
    void SetBackGroundColor(const Color& setColor, bool isShow);

private:
    void OnCreated() override;
    Routine Animate();

    Ref<Rectangle> topPanel, botPanel, moveRect;
    Ref<Image> fillPanel;                   // over the whole screen, behind them
    float _state = 0, _changeDirection = 1; // 0 out, 1 in
    float _topSize = 150, _botSize = 150;
    RoutineHandle panelsAnimation;
    static constexpr float hideTime = 0.5f; // seconds
    static inline Ref<UI_BlackPanelsController> _instance;
};
