#include "combat/DamagerRootEnviromentObject.h"

#include "app/Constants.h"
#include "combat/DamagerAddNode.h"
#include "engine/maths/Dice.h"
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
    Scatter();
    if (Body* body = Owner().Get<Body>())
        body->SetKinematic(true); // the object has no active collider now, so it would fall forever
}

// Throws the parts aside. Otherwise they would stay on the car's bumper.
void DamagerRootEnviromentObject::Scatter() const
{
    constexpr float inherited = 0.6f, aside = 8, up = 5, spin = 12; // fraction of the car's velocity, m/s, m/s, rad/s
    for (const Ref<DamagerAddNode>& part : nodes)
    {
        Body* const body = part && part->isDestroyed() ? part->Owner().Get<Body>() : nullptr;
        if (!body)
            continue;
        const Vector3 chance{Dice::Float(-0.5f, 0.5f), Dice::Float(), Dice::Float(-0.5f, 0.5f)};
        const Vector3 across = Normalized(Cross(Up, lastVeloVector));
        part->Owner().SetLayer(Constants::LayerTrashInMap);
        body->SetVelocity(lastVeloVector * inherited + across * (aside * chance.x) + Up * (up * chance.y));
        body->SetAngularVelocity((chance - Up * 0.5f) * spin);
    }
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
