#pragma once
// One step of a garage tutorial. Its object, with the hint and everything else that the step shows, is active from
// Launch() to NextStep().
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <functional>

class Button;
class Fade;
class PointerTrigger;
class Rectangle;
class TutorialHand;

class ShopTutorialStep : public Component
{
public:
    using Action = std::function<void()>;
    float prePause = 1;  // seconds before Launch(); unless 0, the tutorial adds 0.1
    bool isFree = false; // the whole garage is usable, until the player opens the play menu
    virtual void PreWaitAction() {}
    virtual void Launch(Action onFinishAction);
    void Hide() { Owner().SetActive(false); }
    void NextStep(); // ends the step; further calls have no effect

protected:
    bool IsLaunched() const { return bool(onFinish); }

private:
    Action onFinish;
};

// Waits until the player has closed all windows that opened automatically, so that their rewards are saved together
// with this tutorial.
class ShopTutorialStepWaitForWindows : public ShopTutorialStep
{
    void OnLateFrame() override;
};

// Points at the button to press, with a text beside it, unless something covers the button.
class ShopTutorialHint : public Component
{
public:
    // With isOnlyOne, Enter and the gamepad's A press the button. With leadsBack, the back key does too.
    void PointAt(Object& button, bool leadsBack, bool isOnlyOne);
    bool IsPointing() const;
    bool LeadsBack() const { return isBack && IsPointing(); }

private:
    void OnLateFrame() override;
    void PutPlate(const Rectangle& place);
    Ref<TutorialHand> hand;
    Ref<Fade> plate; // transparent instead of inactive, because its size is needed before it is visible
    Ref<Object> target;
    bool isBack = false, takesKeys = true;
    Vector2 before{0, 0};
    float still = 0;
};

// Asks the player to press a button of the garage. The garage is darkened, and a copy of the button is on top. Pressing
// the copy does what the original button does, and ends the step. The step also ends if the original doesn't appear for
// a while, so that the player can't get stuck. Free steps point at the original instead, and end when the play menu
// opens.
class ShopTutorialStepShadowButton : public ShopTutorialStep
{
public:
    void Launch(Action onFinishAction) override;
    virtual Object* GetShadowButtonPrefab();         // the copy, created if the original is visible; may be null
    virtual PointerTrigger* GetEventTrigger() const; // on this step's object, or null

protected:
    virtual Object* Original() const;
    virtual bool IsOver() const;                                        // there is nothing left to press
    virtual void Dress(const Object& /*original*/, Object& /*copy*/) {} // copies state that Copy() doesn't
    virtual void AfterTap() {}
    void OnDisabled() override;
    std::string shadowBtnName; // key of the original button

private:
    void OnLateFrame() override;
    void Arm();
    void Tapped();
    Ref<Object> instantOfBtn;
    float missing = 0; // seconds for which the original has been missing
};
