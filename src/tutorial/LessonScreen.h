#pragma once
// UI of the driving lessons: instructions, and a hand that points at the button to press. Most of the HUD below it is
// hidden.
#include "engine/core/Component.h"
#include "profile/PlayerScriptCariera.h"

class AudioSource;
class GUIinGame2;
class PlayerInputReciver;
class Rectangle;
class Text;
class TutorialHand;

class LessonScreen : public Component
{
public:
    static LessonScreen& Place(); // creates the screen and a new HUD
    GUIinGame2& gui() const;
    PlayerInputReciver& inputReciver() const;

    void Show(bool isShown);
    void ShowTopMessage(std::string_view key); // key in the text sheet "tutor"
    void HideTopMessage();
    void Done(); // plays the sound for a completed step
    // Shows the applause at the end of a lesson, then its loot box. Destroys this screen and the HUD.
    Routine Applaud(PlayerScriptCariera::Tutorials lessons);

    // Panels with the touch controls. They slide in from below, and disappear without an animation.
    Routine ShowPanelLeft();
    void HidePanelLeft();
    Routine ShowPowerUpButtonsAnim();
    void ResetUIpos(); // hides the panel with the power-up buttons
    void HideAbilityButtons();

    void ShowArrow(Object& target, bool isHeld = false); // points at a button to press or to hold
    void ShowHeld(float share);                          // progress of holding the button, 0 to 1
    void HideArrow();

private:
    void OnFrame() override;
    Routine Slide(Ref<Rectangle> panel, Vector2 from);
    static constexpr float T = 0.5f;                               // seconds of each slide, in real time
    static constexpr float hideTopPanelY = 150, panelBelow = -560; // units from their normal positions
    static constexpr float belowPlate = 116; // units that the signs of the HUD are moved down, below the instructions
    Ref<GUIinGame2> _gui;
    Ref<Rectangle> tutorAnim; // moves the instructions
    Ref<Text> tutorText;
    Ref<TutorialHand> rightArrow;
    Ref<AudioSource> sound;
    RoutineHandle message;
};
