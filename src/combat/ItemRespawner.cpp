#include "combat/ItemRespawner.h"

#include "app/Constants.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpAbility.h"
#include "engine/maths/Dice.h"
#include "round/RoundView.h"

void ItemRespawner::OnStarted()
{
    StartRoutine(LifeTime());
}

Routine ItemRespawner::LifeTime()
{
    while (!RoundView::Now().HasBegun())
        co_yield NextFrame();
    co_yield Seconds(Constants::instance().timeRespawnWeapons);
    const SpawnItem* const item = Choose();
    Object* const orb = item ? ObjectCache::AbilityOrb(item->powerUpType, Owner().Position()) : nullptr;
    if (!orb)
        co_return;
    orb->SetParent(&Owner());
    thisAliveObject = orb->Get<PowerUpAbility>();
    thisAliveObject->myRespawner = this;
}

const ItemRespawner::SpawnItem* ItemRespawner::Choose() const
{
    float sum = 0;
    for (const SpawnItem& item : items)
        sum += item.probability;
    float chosen = Dice::Float(0, sum);
    for (const SpawnItem& item : items)
        if ((chosen -= item.probability) <= 0)
            return &item;
    return items.empty() ? nullptr : &items.back();
}

void ItemRespawner::Consumed()
{
    thisAliveObject = {};
    StartRoutine(LifeTime());
}

void ItemRespawner::ReloadRespawner()
{
    const RoundView& round = RoundView::Now();
    if (thisAliveObject && !thisAliveObject->Owner().IsActive())
        thisAliveObject = {};
    if (round.IsRound() && !round.isTutorialRound() && !thisAliveObject)
        StartRoutine(LifeTime());
}

DESCRIBE_RECORD(ItemRespawner::SpawnItem, powerUpType, probability);
DESCRIBE(ItemRespawner, Component, items);
