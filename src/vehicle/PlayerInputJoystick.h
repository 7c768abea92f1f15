#pragma once
#include "engine/core/Component.h"
#include "engine/input/Input.h"
#include "engine/maths/Maths.h"

class PlayerInputReciver;

class PlayerInputJoystick : public Component // the gamepad
{
public:
    Ref<PlayerInputReciver> reciver;
    static constexpr EitherKey Gas = {Input::PadButton(5), Input::PadButton(13)};
    static bool PointsTheWay(); // where the car shall go, for who has chosen to do so; else it turns the wheels
    void Read();                // in each frame

private:
    void OnDisabled() override;
    void Stick();
    void Steer(float side);
    void Point(Vector2 way);
    void Pedals();
    void Abilities();
    Vector2 lastInputMem{0, 0};
    bool isLTInited = false; // the trigger has moved
    bool isPulled = false;
};
