#pragma once
// The first drive: a film, left and right, back, a way to steer, five rings in an arena, and on into the first lap.
#include "engine/maths/Maths.h"
#include "tutorial/TutorialStep.h"

class AnimationPlayer;
class Rectangle;
class UsefulItem;

class StepSaves1 : public TutorialStep // the next lessons show the arrows, whatever was chosen before
{
    std::string_view StepName() const override { return "Zero Saves"; }
    Routine ActionBody() override;
};

// The player's car rolls toward the gate, others race away, and the camera rises to where it stays from now on.
class Step0Cinematic : public TutorialStep
{
    std::string_view StepName() const override { return "Cinematic Intro"; }
    Routine ActionBody() override;
    void OnLateFrame() override;
    void Roll();
    Ref<AnimationPlayer> introAnimation;
    Ref<Object> cinematicCamera, sunrise, lines;
    std::vector<Vector4> rivals; // car, x, z and yaw of each that is ahead
    bool isFilm = false;
};

class UI_TutorialBlackLine : public Component // a dark bar over the film
{
public:
    void Show();
    void Hide() { StartRoutine(Shrink()); }

private:
    void OnCreated() override;
    Routine Shrink();
    Ref<Rectangle> rt;
    Vector2 basicSize{0, 0};
};

class Step1Controll : public TutorialStep
{
    std::string_view StepName() const override { return "Control"; }
    Routine ActionBody() override;
    Routine WaitAngle(float heading, bool isRight, Ref<Object> buttonToShow);
    float firstDirection = 0, secondDirection = 0; // headings to reach, degrees
    float delthaAngle = 20;                        // that close counts
};

class Step2Backride : public TutorialStep
{
    std::string_view StepName() const override { return "Backride"; }
    Routine ActionBody() override;
    static constexpr float HoldTime = 2; // seconds without letting go
};

class Step3Arena : public TutorialStep
{
public:
    void SetControll(int type); // the player has chosen a way to steer

private:
    std::string_view StepName() const override { return "Arena"; }
    Routine ActionBody() override;
    Routine OpenGate();
    Routine DriveTo(Vector3 point);
    void WaitForHand(float heading);
    Ref<Object> selectControlPanel;
    Ref<Object> morning;       // the sun has risen
    Ref<UsefulItem> indicator; // the arrowhead on the ground
    Ref<Object> litPoint;      // lights the ring that is next
    int arenaCheckpoints = 5;
    bool isWait = true;
    static constexpr float LongestStraight = 4; // seconds that the car may drive without a hand
    float idle = LongestStraight;               // he begins without one
    int shownSide = 0;                          // of the hand: -1 left, 1 right, 0 not there
};

class Step4EnterName : public TutorialStep // hands over to the first lap
{
    std::string_view StepName() const override { return "EnterName"; }
    Routine ActionBody() override;
};
