#include "vehicle/PlayerInputBoolControll.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Widgets.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"

static constexpr float podkrutSpeed = 15; // how fast the wheels straighten, per second
static constexpr float cMaxFade = 0.3f;   // seconds until the wheels are straight

int PlayerInputBoolControll::Prior() const
{
    return PlayerInputReciver::INPUT_PRIORITY_KEYBOARD;
}

void PlayerInputBoolControll::OnStarted()
{
    if (!reciver)
        reciver = PlayerInputReciver::instance;
}

CarScript* PlayerInputBoolControll::Car() const
{
    return reciver ? reciver->targetCar() : nullptr;
}

void PlayerInputBoolControll::PressToSide(bool toLeft, bool press)
{
    if (!press)
        return EndPress();
    const CarScript* car = Car();
    if (!car)
        return;
    const Constants& constants = Constants::instance();
    const float step = constants.KeyboardControlRotation;
    const float most = std::max(constants.CarWheelMaxAngle, constants.maxDriftWheellAngle) - step;
    keyTimer =
        car->isDrift() ? most : std::min(most, keyTimer + constants.ArrowsControllSpeed * Clock::UnscaledFrameTime());
    arrowRotateAngle = Repeat(car->currentRotation() + (step + keyTimer) * (toLeft ? -1.f : 1.f), 360);
}

void PlayerInputBoolControll::EndPress()
{
    keyTimer = 0;
    fadeReleaseTime = cMaxFade;
}

void PlayerInputBoolControll::DropAngle()
{
    if (const CarScript* car = Car())
        arrowRotateAngle = car->currentRotation();
}

void PlayerInputBoolControll::Read()
{
    const CarScript* car = Car();
    if (!car)
        return;
    if (!isNeedToApplyInput)
    {
        if (fadeReleaseTime <= 0)
            return;
        fadeReleaseTime -= Clock::FrameTime();
        if (fadeReleaseTime <= 0)
            DropAngle();
        else
            arrowRotateAngle = LerpAngle(arrowRotateAngle, car->currentRotation(), Clock::FrameTime() * podkrutSpeed);
    }
    reciver->SetTargetAngle(arrowRotateAngle, Prior());
    isNeedToApplyInput = false;
}

// --- arrow buttons

int PlayerInputArrows::Prior() const
{
    return PlayerInputReciver::INPUT_PRIORITY_TOUCH;
}

void PlayerInputArrows::Press(bool& side, bool press)
{
    left = right = false;
    side = press;
    if (!press)
        CheckNoPress();
    else if (onPress)
        onPress();
}

void PlayerInputArrows::CheckNoPress()
{
    if (left && right)
        return;
    EndPress();
    isNeedToApplyInput = true;
}

void PlayerInputArrows::Read()
{
    if (const Pointer* const finger = Interface::LastPointerOn(Owner()))
        if (const bool isRight = finger->position.x > Rectangle::Of(Owner()).Middle().x; !(isRight ? right : left))
            isRight ? PressToSideRight(true) : PressToSideLeft(true);
    Owner().Find("Left")->Get<Button>()->Show(left); // a finger can slide from one arrow to the other
    Owner().Find("Right")->Get<Button>()->Show(right);
    if (left || right)
    {
        PressToSide(left, true);
        isNeedToApplyInput = true;
    }
    PlayerInputBoolControll::Read();
}

DESCRIBE(PlayerInputBoolControll, Component, reciver);
DESCRIBE(PlayerInputArrows, PlayerInputBoolControll, PressToSideLeft, PressToSideRight, CheckNoPress);
