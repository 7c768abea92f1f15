#include "modes/ItemRespawner.h"

#include "app/Constants.h"
#include "combat/ObjectCache.h"
#include "engine/maths/Dice.h"

void ItemRespawner::OnStarted()
{
    StartRoutine(LifeTime());
}

void ItemRespawner::Consumed()
{
    StartRoutine(LifeTime());
}

Routine ItemRespawner::LifeTime()
{
    co_yield Seconds(Constants::instance().timeRespawnWeapons);
    if (items.empty())
        co_return;
    if (Object* orb = ObjectCache::AbilityOrb(Choose().powerUpType, Owner().Position())) // none left: it stays empty
        orb->SetParent(&Owner());
}

const ItemRespawner::SpawnItem& ItemRespawner::Choose() const
{
    float sum = 0;
    for (const SpawnItem& item : items)
        sum += item.probability;
    float rest = Dice::Float(0, sum);
    for (const SpawnItem& item : items)
        if ((rest -= item.probability) <= 0)
            return item;
    return items.back();
}

DESCRIBE_RECORD(ItemRespawner::SpawnItem, powerUpType, probability);
DESCRIBE(ItemRespawner, Component, items);
