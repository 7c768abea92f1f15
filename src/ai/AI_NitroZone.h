#pragma once
#include "engine/core/Component.h"

// A part of the road on which bots use nitro, stealth or a shield. In races, the leader and cars on their last lap
// don't.
class AI_NitroZone : public Component
{
    void OnTriggerEntered(const Trigger& entry) override;
};
