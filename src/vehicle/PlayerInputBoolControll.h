#pragma once
#include "engine/core/Component.h"
#include "engine/interface/Pointer.h"

class CarScript;
class PlayerInputReciver;

// Steering by two sides: the longer one is held, the more the car turns; let go, the wheels ease back.
class PlayerInputBoolControll : public Component
{
public:
    Ref<PlayerInputReciver> reciver; // none: the one of the round
    bool left = false, right = false;
    bool StopArrow = false; // a side was let go, and nobody has seen to it yet
    void PressToSide(bool toLeft, bool press);
    void EndPress();
    void DropAngle(); // straight on
    bool IsPostPress() const { return !isNeedToApplyInput && fadeReleaseTime > 0; }
    virtual void Read(); // in each frame

protected:
    virtual int Prior() const;
    void OnStarted() override;
    CarScript* Car() const;
    bool isNeedToApplyInput = false;
    float keyTimer = 0;        // degrees on top, for holding on
    float fadeReleaseTime = 0; // seconds

private:
    float arrowRotateAngle = 0;
};

// The arrows on the screen. A thumb that slides steers to the side where it is.
class PlayerInputArrows : public PlayerInputBoolControll, public PointerReceiver
{
public:
    static inline void (*onPress)() = nullptr; // for the tutorials
    void PressToSideLeft(bool press) { Press(left, right, press); }
    void PressToSideRight(bool press) { Press(right, left, press); }
    void CheckNoPress(); // unless both are held, lets go

private:
    bool WantsDrags() const override { return true; }
    void OnDragBegan(const Pointer& pointer) override { OnDrag(pointer); }
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnded(const Pointer& pointer) override;
    void Press(bool& side, bool& otherSide, bool press);
    void LetGo();
    int Prior() const override;
    void Read() override;
    std::uint64_t steeredUntil = 0; // the frame in which the button that steered was let go
    std::map<int, bool> slid;       // fingers that have moved since they came, and whether they hold the right one
};
