// How a car dies by its health, who is credited with it, and how it comes back.
#include "ai/Graph.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "combat/DamagerAddNode.h"
#include "combat/DamagerRootNode.h"
#include "combat/HP_bar.h"
#include "engine/core/World.h"
#include "engine/drawing/Particles.h"
#include "engine/physics/Body.h"
#include "modes/GameMissionController.h"
#include "multiplayer/OnlineRound.h"
#include "profile/StatSystem.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"

void DamagerRootNode::DestroyThisObject(bool isExplosive)
{
    _hp = -1;
    DamagerRootNodeBase::DestroyThisObject(isExplosive);
    if (!_car)
        return;
    if (soundMagarer)
        soundMagarer->CarDestroy();
    if (missionController)
    {
        CountKill();
        HuntDropCheck(true);
    }
    _car->DestroyCar(Constants::instance().carRespawnTime, false);
}

void DamagerRootNode::CountKill() const
{
    if (!missionController->IsLastDamagerMe(lastDamageCar))
        return;
    static constexpr std::pair<DamageType, const char*> counters[] = {
        {DamageType::car, StatisticKeys::KillsRam},     {DamageType::barrel, StatisticKeys::KillsBarrel},
        {DamageType::mine, StatisticKeys::KillsMine},   {DamageType::rocket, StatisticKeys::KillsRocket},
        {DamageType::tesla, StatisticKeys::KillsTesla}, {DamageType::deepDeath, StatisticKeys::KillsDeep}};
    for (const auto& [type, counter] : counters)
        if (type == lastDamageType)
            StatSystem::AddValue(1, counter);
}

Vector3 DamagerRootNode::NearestWayPoint() const
{
    const Vector3 here = Owner().Position();
    const Graph* const roads = World::FindOne<Graph>();
    const WayPoint* const nearest = roads ? roads->Point(roads->FindClosestPoint(here)) : nullptr;
    return nearest ? nearest->Owner().Position() : here;
}

void DamagerRootNode::HuntDropCheck(bool tellsOthers)
{
    if (!missionController || !missionController->CarriesTreasure(*_car))
        return;
    const Vector3 place = NearestWayPoint();
    missionController->DropTreasure(place);
    if (OnlineRound* online = OnlineRound::Now(); online && tellsOthers && _car->isGMPMaster())
        online->THDropOnDeathItem(place);
}

void DamagerRootNode::AddKills()
{
    if (!IsInLastDamagerTime())
        lastDamageCar = -1;
    if (!missionController)
        return;
    if (missionController->FallCountsAsRam() && lastDamageType == DamageType::deepDeath)
    {
        lastDamageType = DamageType::car;
        lastDamageCar = -1;
    }
    const Driver* const victim = missionController->GetDriverByCar(_car.Get());
    if (victim)
        missionController->DriverKillDriver(lastDamageCar < 0 ? victim->index : lastDamageCar, victim->index,
                                            lastDamageType, lastDamageTime, false);
}

void DamagerRootNode::DeepDeath(CarScript& fallen)
{
    LogInfo("-- -- -- - -WOW! DeepDeath!");
    fallen.isDeepDeath = true;
    lastDamageType = DamageType::deepDeath; // first, because it makes the window longer
    if (!IsInLastDamagerTime())
        lastDamageCar = -1;
    if (missionController && missionController->FallCountsAsRam())
    {
        fallen.isDeepDeath = false;
        lastDamageType = DamageType::car;
    }
    else if (IsPlayersCar())
        PluginsManager::AddAchivment(Achievements::DeepDeath, 1);
}

void DamagerRootNode::waterDeath()
{
    if (!IsInLastDamagerTime())
        lastDamageCar = -1;
    lastDamageType = DamageType::deepDeath;
}

void DamagerRootNode::Reborn()
{
    needToUpdateMass = true;
    DamagerRootNodeBase::Reborn();
    if (_car)
    {
        Body& body = *_car->cachedRigidBody();
        body.drag = 0.1f;
        body.angularDrag = 0.5f;
        HuntDropCheck(false);
    }
    decors.insert(decors.end(), deadDecors.begin(), deadDecors.end());
    deadDecors.clear();
    decorDamageCountRecived = 0;
    _hp = maxHP();
    if (hpBar)
        hpBar->SetHP(1);
    for (const Ref<Particles>& smoke : lowHpParticles)
        smoke->Stop();
    if (soundMagarer)
    {
        soundMagarer->CarReborn();
        soundMagarer->Say("respawn");
    }
}
