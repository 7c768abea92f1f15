#pragma once
#include "engine/core/Component.h"

// What a power-up shows of itself to the player at this device. The HUD has one for each slot.
class PowerUpDial : public Component
{
public:
    virtual void SetCount(int count) = 0;
    virtual void SetReloadState(float loaded) = 0; // 1: ready
    virtual void Click() = 0;                      // a charge came in
    virtual void Refuse() = 0;                     // pressed while it is empty or loads
};
