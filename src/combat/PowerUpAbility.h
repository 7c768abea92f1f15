#pragma once
#include "combat/ObjectCacheItem.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemObj.h"

class ItemRespawner;

// Orb on the road that charges one of the car's three power-ups.
class PowerUpAbility : public ObjectCacheNetItem
{
public:
    PowerUpType ability = PowerUpType::Fire;
    Ref<ItemRespawner> myRespawner; // the spawner of this orb; null if a lesson has placed it
    Signal<> onPickUp;              // cleared when the orb is hidden

    void OCShow() override;
    void OCHide() override;
    void SetAutohideTime(float) override {} // stays until it is picked up
    void ReciveNetMessage(const std::string& message) override;

private:
    void OnTriggerEntered(const Trigger& entry) override;
    bool _used = false;
};

// Bottle of nitro. Disappears when picked up.
class PowerUpNitro : public Component
{
    void OnTriggerEntered(const Trigger& entry) override;
};
