#pragma once
#include "combat/DamagerRootNodeBase.h"

// Fences, cactuses, signs and other props that break when a car touches them.
class DamagerRootEnviromentObject : public DamagerRootNodeBase
{
public:
    std::vector<Ref<Object>> itemsToHideOnDestroy;
    void DestroyThisObject(bool isExplosive) override;

private:
    void Scatter() const;
    void CountForPlayer() const;
};
