#pragma once
#include "combat/ObjectCacheItem.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemObj.h"

class ItemRespawner;

// An orb on the road: a charge for one of the three power-ups.
class PowerUpAbility : public ObjectCacheNetItem
{
public:
    PowerUpType ability = PowerUpType::Fire;
    Ref<ItemRespawner> myRespawner; // that placed it
    Signal<> onPickUp;              // once: its handlers go with it

    void OCShow() override;
    void OCHide() override;
    void SetAutohideTime(float) override {} // it stays until somebody takes it
    void ReciveNetMessage(const std::string& message) override;

private:
    void OnTriggerEntered(const Trigger& entry) override;
    bool _used = false;
};

// A bottle of nitro; each can be taken once.
class PowerUpNitro : public Component
{
    void OnTriggerEntered(const Trigger& entry) override;
};
