#include "combat/DamagerRootEnviromentObject.h"

#include "engine/physics/Body.h"
#include "profile/MissionManager.h"
#include "profile/StatSystem.h"
#include "round/RoundView.h"

void DamagerRootEnviromentObject::DestroyThisObject(bool)
{
    if (RoundView::Now().IsLastDamagerMe(lastDamageCar))
        CountForPlayer();
    for (const Ref<Object>& item : itemsToHideOnDestroy)
        if (item)
            item->SetActive(false);
    DamagerRootNodeBase::DestroyThisObject(false);
    if (Body* body = Owner().Get<Body>())
        body->SetKinematic(true); // without its parts it would fall for ever
}

void DamagerRootEnviromentObject::CountForPlayer() const
{
    MissionManager& missions = MissionManager::instance();
    switch (deathEffectType)
    {
    case OnDestroyEffectType::fence:
    case OnDestroyEffectType::metalFence:
        StatSystem::AddValue(1, StatisticKeys::BrokenFence);
        missions.AddEventAction(MissionManager::kCrashFences, 1);
        break;
    case OnDestroyEffectType::cactus:
        StatSystem::AddValue(1, StatisticKeys::BrokenCactuses);
        missions.AddEventAction(MissionManager::kCrashCactus, 1);
        break;
    case OnDestroyEffectType::sign:
        missions.AddEventAction(MissionManager::kCrashSign, 1);
        break;
    default:
        break;
    }
}

DESCRIBE(DamagerRootEnviromentObject, DamagerRootNodeBase, itemsToHideOnDestroy);
