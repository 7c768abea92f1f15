#pragma once
#include "combat/DamagerRootNodeBase.h"

// Fences, cactuses and signs: they break at the first touch of a car, and the player's are counted.
class DamagerRootEnviromentObject : public DamagerRootNodeBase
{
public:
    std::vector<Ref<Object>> itemsToHideOnDestroy;
    void DestroyThisObject(bool isExplosive) override;

private:
    void Scatter() const;
    void CountForPlayer() const;
};
