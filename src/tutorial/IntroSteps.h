#pragma once
// Steps of the first lesson: a cinematic, steering left and right, reversing, choosing a control scheme, five rings in
// an arena, and on to the first lap.
#include "engine/maths/Maths.h"
#include "tutorial/TutorialStep.h"

class AnimationPlayer;
class Rectangle;
class UsefulItem;

// Selects the arrow controls, which the next steps explain.
class StepSaves1 : public TutorialStep
{
    std::string_view StepName() const override { return "Zero Saves"; }
    Routine ActionBody() override;
};

// The player's car rolls towards the gate while others race away. The camera rises to its normal position.
class Step0Cinematic : public TutorialStep
{
    std::string_view StepName() const override { return "Cinematic Intro"; }
    Routine ActionBody() override;
    void OnLateFrame() override;
    void Roll();
    Ref<AnimationPlayer> introAnimation;
    Ref<Object> cinematicCamera, sunrise, lines;
    std::vector<Vector4> rivals; // index of the car, x, z and yaw of each car ahead
    bool isFilm = false;
};

// Dark bar during the cinematic.
class UI_TutorialBlackLine : public Component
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
    float delthaAngle = 20;                        // tolerance in degrees
};

class Step2Backride : public TutorialStep
{
    std::string_view StepName() const override { return "Backride"; }
    Routine ActionBody() override;
    static constexpr float HoldTime = 2; // seconds to hold the brake without a break
};

class Step3Arena : public TutorialStep
{
public:
    void SetControll(int type); // called by the buttons that select a control scheme

private:
    std::string_view StepName() const override { return "Arena"; }
    Routine ActionBody() override;
    Routine OpenGate();
    Routine DriveTo(Vector3 point);
    void WaitForHand(float heading);
    Ref<Object> selectControlPanel;
    Ref<Object> morning;       // daylight
    Ref<UsefulItem> indicator; // arrow on the ground
    Ref<Object> litPoint;      // light of the next ring
    int arenaCheckpoints = 5;
    bool isWait = true;
    static constexpr float LongestStraight = 4; // seconds without input until the game waits for the player
    float idle = LongestStraight;               // seconds without input; the first turn shows the hand at once
    int shownSide = 0;                          // where the hand is: -1 left, 1 right, 0 hidden
};

// Continues with the first lap.
class Step4EnterName : public TutorialStep
{
    std::string_view StepName() const override { return "EnterName"; }
    Routine ActionBody() override;
};
