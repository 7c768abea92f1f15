#pragma once
#include "engine/core/Component.h"

class CarScript;
class PlayerInputReciver;

// Steering with two buttons, left and right. The longer a button is held, the more the car turns. After its release,
// the wheels straighten gradually.
class PlayerInputBoolControll : public Component
{
public:
    Ref<PlayerInputReciver> reciver; // null: uses PlayerInputReciver::instance
    bool left = false, right = false;
    bool StopArrow = false; // keyboard only: set it to end the steering
    void PressToSide(bool toLeft, bool press);
    void EndPress();
    void DropAngle(); // steers straight ahead
    bool IsPostPress() const { return !isNeedToApplyInput && fadeReleaseTime > 0; }
    virtual void Read(); // called once per frame

protected:
    virtual int Prior() const;
    void OnStarted() override;
    CarScript* Car() const;
    bool isNeedToApplyInput = false;
    float keyTimer = 0;        // degrees added by holding a button
    float fadeReleaseTime = 0; // seconds until the wheels are straight

private:
    float arrowRotateAngle = 0;
};

// Arrow buttons on the screen. If several fingers touch them, the last one counts. It can slide to the other arrow.
class PlayerInputArrows : public PlayerInputBoolControll
{
public:
    static inline void (*onPress)() = nullptr; // called when an arrow is pressed; not set by the game
    void PressToSideLeft(bool press) { Press(left, press); }
    void PressToSideRight(bool press) { Press(right, press); }
    void CheckNoPress(); // called when an arrow is released: stops steering

private:
    void Press(bool& side, bool press);
    int Prior() const override;
    void Read() override;
};
