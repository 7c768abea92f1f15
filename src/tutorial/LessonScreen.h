#pragma once
// What the crew shows while somebody learns to drive: a white plate with what to do, and a hand at what to press. It
// lies over the round's interface, of which only what can be pressed is left.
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
    static LessonScreen& Place(); // with a new interface
    GUIinGame2& gui() const;
    PlayerInputReciver& inputReciver() const;

    void Show(bool isShown);                   // all of it
    void ShowTopMessage(std::string_view key); // of the sheet "tutor"
    void HideTopMessage();
    void Done(); // a lesson has gone well
    // All of them have: applause, and then the box. Screen and round's interface are gone by then.
    Routine Applaud(PlayerScriptCariera::Tutorials lessons);

    // The panels under the thumbs slide in from below, or are gone at once.
    Routine ShowPanelLeft();
    void HidePanelLeft();
    Routine ShowPowerUpButtonsAnim();
    void ResetUIpos();
    void HideAbilityButtons();

    void ShowArrow(Object& target, bool isHeld = false); // press this, or hold it
    void ShowHeld(float share);                          // how long it has been held, 0 to 1
    void HideArrow();

private:
    void OnFrame() override;
    Routine Slide(Ref<Rectangle> panel, Vector2 from);
    static constexpr float T = 0.5f;                               // seconds of every slide, in real time
    static constexpr float hideTopPanelY = 150, panelBelow = -560; // units from their places
    static constexpr float belowPlate = 116;                       // units that the round's own signs lie lower
    Ref<GUIinGame2> _gui;
    Ref<Rectangle> tutorAnim; // moves the plate
    Ref<Text> tutorText;
    Ref<TutorialHand> rightArrow;
    Ref<AudioSource> sound;
    RoutineHandle message;
};
