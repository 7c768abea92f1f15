#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Image;
class Rectangle;

// Dark bars above and below the image of the loading screen.
class UI_BlackPanelsController : public Component
{
public:
    static void ShowPanelsPreloaderStatic();
    static void HidePanelsStatic(bool isAnimaton);
    static void MoveByPreloader(float ww); // moves the bars together with the Preloader's panel

    void ShowPanelsPreloader();
    void ShowPanelsAnother(bool isAnimation);
    // Sizes are distances from the centre of the screen to the inner edges of the bars.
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
    Ref<Image> fillPanel;                   // covers the whole screen behind the bars
    float _state = 0, _changeDirection = 1; // _state: 0 hidden, 1 shown
    float _topSize = 150, _botSize = 150;
    RoutineHandle panelsAnimation;
    static constexpr float hideTime = 0.5f; // seconds
    static inline Ref<UI_BlackPanelsController> _instance;
};
