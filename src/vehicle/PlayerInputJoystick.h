#pragma once
#include "engine/core/Component.h"
#include "engine/input/Input.h"
#include "engine/maths/Maths.h"

class PlayerInputReciver;

class PlayerInputJoystick : public Component // gamepad controls
{
public:
    Ref<PlayerInputReciver> reciver;
    static constexpr EitherKey Gas = {Input::PadButton(5), Input::PadButton(13)};
    // Returns whether the stick sets the heading instead of turning the wheels. Depends on the player's settings.
    static bool StickSetsHeading();
    void Read(); // called once per frame

private:
    void OnDisabled() override;
    void Stick();
    void Steer(float side);
    void Point(Vector2 way);
    void Pedals();
    void Abilities();
    Vector2 lastInputMem{0, 0};
    bool isLTInited = false; // the trigger has been moved
    bool isPulled = false;
};
