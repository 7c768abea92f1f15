#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class PlayerInputReciver;

class PlayerInputJoystick : public Component // the gamepad
{
public:
    Ref<PlayerInputReciver> reciver;
    static bool IsGasHeld();

private:
    void OnFrame() override;
    void OnDisabled() override;
    void Stick();
    void Pedals();
    void Abilities();
    Vector2 lastInputMem{0, 0};
    bool isLTInited = false; // the trigger has moved
    bool isPulled = false;
};
