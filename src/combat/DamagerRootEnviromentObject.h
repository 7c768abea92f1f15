#pragma once
#include "combat/DamagerRootNodeBase.h"

// Fences, cactuses and signs. They break when a car touches them. Those that the player breaks count for missions and
// statistics.
class DamagerRootEnviromentObject : public DamagerRootNodeBase
{
public:
    std::vector<Ref<Object>> itemsToHideOnDestroy;
    void DestroyThisObject(bool isExplosive) override;

private:
    void Scatter() const;
    void CountForPlayer() const;
};
