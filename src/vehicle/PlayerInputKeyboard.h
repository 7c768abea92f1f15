#pragma once
#include "vehicle/PlayerInputBoolControll.h"

// Reads the keys that control the car: arrows or WASD to drive, space to brake, and 1, 2 and 3 for power-ups.
class PlayerInputKeyboard : public PlayerInputBoolControll
{
    void Read() override;
    void OnDisabled() override;
    void Pedals();
    bool wasAcc = false, wasBack = false;
    bool wasLeft = false; // side of the last steering key that was held alone
};
