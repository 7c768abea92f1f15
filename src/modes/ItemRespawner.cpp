#include "modes/ItemRespawner.h"

#include "app/Constants.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpAbility.h"
#include "engine/maths/Dice.h"
#include "modes/GameMissionController.h"
#include "vehicle/CarScript.h"

void ItemRespawner::OnStarted()
{
    StartRoutine(LifeTime());
}

Routine ItemRespawner::LifeTime()
{
    const GameMissionController* round = GameMissionController::Instance();
    while (round && round->gameState < GameMissionController::GameState::Play)
    {
        co_yield NextFrame();
        round = GameMissionController::Instance();
    }
    co_yield Seconds(Constants::instance().timeRespawnWeapons);
    const SpawnItem* const item = Choose();
    Object* const orb = item ? ObjectCache::AbilityOrb(item->powerUpType, Owner().Position()) : nullptr;
    if (!orb)
        co_return;
    thisAliveObject = orb->Get<PowerUpAbility>();
    thisAliveObject->myRespawner = this;
    round = GameMissionController::Instance();
    if (round)
        thisAliveObject->SetPlayerAndObjectIndexes(round->me, round->MyCar() ? round->MyCar()->abstractIndex() : 0);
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
    const GameMissionController* const round = GameMissionController::Instance();
    if (thisAliveObject && !thisAliveObject->Owner().IsActive())
        thisAliveObject = {};
    if (round && !round->isTutorialRound() && !thisAliveObject)
        StartRoutine(LifeTime());
}

DESCRIBE_RECORD(ItemRespawner::SpawnItem, powerUpType, probability);
DESCRIBE(ItemRespawner, Component, items);
