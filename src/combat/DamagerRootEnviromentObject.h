#pragma once
#include "combat/DamagerRootNodeBase.h"

// Fences, cactuses and signs, which break when a car touches them. Missions and statistics count the objects that the
// player breaks.
class DamagerRootEnviromentObject : public DamagerRootNodeBase
{
public:
    std::vector<Ref<Object>> itemsToHideOnDestroy;
    void DestroyThisObject(bool isExplosive) override;

private:
    void Scatter() const;
    void CountForPlayer() const;
};
