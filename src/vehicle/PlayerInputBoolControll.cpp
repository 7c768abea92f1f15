#include "vehicle/PlayerInputBoolControll.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Widgets.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"

static constexpr float podkrutSpeed = 15; // how fast the wheels ease back, a second
static constexpr float cMaxFade = 0.3f;   // seconds that it takes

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

// --- arrows on the screen

int PlayerInputArrows::Prior() const
{
    return PlayerInputReciver::INPUT_PRIORITY_TOUCH;
}

void PlayerInputArrows::Press(bool& side, bool& otherSide, bool press)
{
    if (std::exchange(side, press) && !press)
        steeredUntil = Clock::Frame();
    if (!press)
        return LetGo();
    otherSide = false;
    if (onPress)
        onPress();
}

void PlayerInputArrows::OnDrag(const Pointer& pointer)
{
    const bool isRight = pointer.position.x > Owner().Get<Rectangle>()->Middle().x;
    const auto [held, isNew] = slid.try_emplace(pointer.finger, isRight);
    // No finger is quite still. As it begins to slide, its button has just let go of it.
    const bool steers = isNew && (steeredUntil == Clock::Frame() || !(left || right));
    if (std::exchange(held->second, isRight) != isRight || steers)
        isRight ? PressToSideRight(true) : PressToSideLeft(true);
}

void PlayerInputArrows::OnDragEnded(const Pointer& pointer)
{
    slid.erase(pointer.finger);
    left = right = false;
    LetGo();
}

// Another finger may still hold the other one.
void PlayerInputArrows::LetGo()
{
    const auto isHeld = [this](const char* side, bool isRight)
    {
        const Object* const arrow = Owner().Find(side);
        const auto isThere = [=](const auto& finger) { return finger.second == isRight; };
        return arrow && arrow->IsActive() && (arrow->Get<Button>()->IsPressed() || std::ranges::any_of(slid, isThere));
    };
    if (!left && !right)
        left = isHeld("Left", false), right = isHeld("Right", true);
    EndPress();
    isNeedToApplyInput = true;
}

void PlayerInputArrows::CheckNoPress()
{
    if (!left || !right)
        LetGo();
}

void PlayerInputArrows::Read()
{
    if (left || right)
    {
        PressToSide(left, true);
        isNeedToApplyInput = true;
    }
    PlayerInputBoolControll::Read();
}

DESCRIBE(PlayerInputBoolControll, Component, reciver);
DESCRIBE(PlayerInputArrows, PlayerInputBoolControll, PressToSideLeft, PressToSideRight, CheckNoPress);
