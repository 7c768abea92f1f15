#pragma once
#include "engine/core/Component.h"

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

// The arrows on the screen. Of several fingers the last comer steers, to the side where it is now.
class PlayerInputArrows : public PlayerInputBoolControll
{
public:
    static inline void (*onPress)() = nullptr; // for the tutorials
    void PressToSideLeft(bool press) { Press(left, press); }
    void PressToSideRight(bool press) { Press(right, press); }
    void CheckNoPress(); // unless both are held, lets go

private:
    void Press(bool& side, bool press);
    int Prior() const override;
    void Read() override;
};
