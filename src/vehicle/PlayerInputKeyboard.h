#pragma once
#include "vehicle/PlayerInputBoolControll.h"

// The keys of a round: arrows, or W, A, S and D; space brakes too; 1, 2 and 3 use the power-ups.
class PlayerInputKeyboard : public PlayerInputBoolControll
{
    void Read() override;
    void OnDisabled() override;
    void Pedals();
    bool wasAcc = false, wasBack = false;
};
