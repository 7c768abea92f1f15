#pragma once
#include "engine/core/Component.h"

// Shows the state of a power-up to the local player. The HUD has one per slot.
class PowerUpDial : public Component
{
public:
    virtual void SetCount(int count) = 0;
    virtual void SetReloadState(float loaded) = 0; // 0 to 1, 1 is ready
    virtual void Click() = 0;                      // called when a charge was added, and when the HUD connects the dial
    virtual void Refuse() = 0; // called if the player tries to fire without a charge or during the cooldown
};
