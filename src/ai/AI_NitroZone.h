#pragma once
#include "engine/core/Component.h"

// A straight on which bots use what speeds or shields them. Who leads a race, and who is on the last lap, keeps it.
class AI_NitroZone : public Component
{
    void OnTriggerEntered(const Trigger& entry) override;
};
