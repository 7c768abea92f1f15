#include "vehicle/PlayerInputKeyboard.h"

#include "engine/input/Input.h"
#include "vehicle/CarServices.h"
#include "vehicle/PlayerInputReciver.h"

void PlayerInputKeyboard::Read()
{
    if (!Car())
        return;
    const bool goesRight = RightKey.IsHeld() || right, goesLeft = LeftKey.IsHeld() || left;
    if (goesRight != goesLeft)
        wasLeft = goesLeft;
    if (goesRight || goesLeft)
    {
        // Of two opposite keys, the newer one counts. Players often press it before they release the other.
        PressToSide(goesRight && goesLeft ? !wasLeft : goesLeft, true);
        isNeedToApplyInput = true;
    }
    if (RightKey.WentUp() || LeftKey.WentUp() || StopArrow)
    {
        StopArrow = false;
        EndPress();
    }
    Pedals();
    const Key abilities[] = {Key::Digit1, Key::Digit2, Key::Digit3}; // indexed by slot
    for (int slot = 0; slot < 3; ++slot)
        if (Input::WentDown(abilities[slot]))
            CarServices::UseAbility(slot);
    PlayerInputBoolControll::Read();
}

// Called for example when a window opens on top of the controls. The window receives the keys now.
void PlayerInputKeyboard::OnDisabled()
{
    keyTimer = fadeReleaseTime = 0;
    if (reciver)
        reciver->DropPedals(Prior());
}

void PlayerInputKeyboard::Pedals()
{
    const int prior = Prior();
    const bool brakes = DownKey.IsHeld() || Input::IsHeld(Key::Space);
    const bool gas = brakes || UpKey.IsHeld();
    if (gas || RightKey.IsHeld() || LeftKey.IsHeld())
        CarServices::DriveByKeys();
    if (gas || wasAcc)
        reciver->SetAcceleration(gas ? 1 : 0, prior);
    if (brakes)
        reciver->StartTormoz(prior);
    else if (wasBack)
        reciver->StopTormoz(prior);
    wasAcc = gas;
    wasBack = brakes;
}

DESCRIBE(PlayerInputKeyboard, PlayerInputBoolControll);
