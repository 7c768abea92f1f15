#pragma once
// One step of a lesson in the garage. Its object, with all that it shows, is there from its launch to its end.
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
    float prePause = 1;             // seconds before its launch, and a tenth more; 0: none
    bool isFree = false;            // nothing is learned now: all of the garage is open until he wants to play
    virtual void PreWaitAction() {} // called before those seconds begin
    virtual void Launch(Action onFinishAction);
    void Hide() { Owner().SetActive(false); }
    void NextStep(); // every step ends here, and once only

protected:
    bool IsLaunched() const { return bool(onFinish); }

private:
    Action onFinish;
};

// Waits until he has closed what opened by itself: what that gives belongs to the lesson, too.
class ShopTutorialStepLookedAt : public ShopTutorialStep
{
    void OnLateFrame() override;
};

// Points at what to press, with the crew's words beside it, while nothing else lies over that.
class ShopTutorialHint : public Component
{
public:
    // Enter and A press it, unless there are others to choose; the back key does where it leads back.
    void PointAt(Object& button, bool leadsBack, bool isOnlyOne);
    bool IsPointing() const;
    bool LeadsBack() const { return isBack && IsPointing(); }

private:
    void OnLateFrame() override;
    void PutPlate(const Rectangle& place);
    Ref<TutorialHand> hand;
    Ref<Fade> plate; // clear, not off: its size is known before it is seen
    Ref<Object> target;
    bool isBack = false, takesKeys = true;
    Vector2 before{0, 0};
    float still = 0;
};

// Asks to press a button of the garage. All of that lies in the dark; a copy of the button lies above it, does what the
// real one does, and ends the step. One that never comes ends the step, too: nobody is locked in.
class ShopTutorialStepShadowButton : public ShopTutorialStep
{
public:
    void Launch(Action onFinishAction) override;
    virtual Object* GetShadowButtonPrefab();         // the copy; none while the real one is not seen
    virtual PointerTrigger* GetEventTrigger() const; // its own

protected:
    virtual Object* Original() const;
    virtual bool IsOver() const;                                        // there is nothing left to press
    virtual void Dress(const Object& /*original*/, Object& /*copy*/) {} // with what fields don't tell
    virtual void AfterTap() {}
    void OnDisabled() override;
    std::string shadowBtnName; // key of the real one

private:
    void OnLateFrame() override;
    void Arm();
    void Tapped();
    Ref<Object> instantOfBtn;
    float missing = 0; // seconds that the real one has not come
};
