// How cars die, who gets the credit, and how they respawn.
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "combat/DamagerAddNode.h"
#include "combat/DamagerRootNode.h"
#include "combat/HP_bar.h"
#include "engine/drawing/Particles.h"
#include "engine/physics/Body.h"
#include "profile/StatSystem.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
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
    CountInStatistics();
    HuntDropCheck(true);
    _car->DestroyCar(Constants::instance().carRespawnTime, false);
}

void DamagerRootNode::CountInStatistics() const
{
    if (IsPlayersCar() || !RoundView::Now().IsLastDamagerMe(lastDamageCar)) // suicides don't count
        return;
    static constexpr std::pair<DamageType, const char*> counters[] = {
        {DamageType::car, StatisticKeys::KillsRam},     {DamageType::barrel, StatisticKeys::KillsBarrel},
        {DamageType::mine, StatisticKeys::KillsMine},   {DamageType::rocket, StatisticKeys::KillsRocket},
        {DamageType::tesla, StatisticKeys::KillsTesla}, {DamageType::deepDeath, StatisticKeys::KillsDeep}};
    for (const auto& [type, counter] : counters)
        if (type == lastDamageType)
            StatSystem::AddValue(1, counter);
}

void DamagerRootNode::HuntDropCheck(bool tellsOthers)
{
    RoundView& round = RoundView::Now();
    if (!round.CarriesTreasure(*_car))
        return;
    const Vector3 place = round.OnRoad(Owner().Position());
    round.DropTreasure(place);
    if (OnlineRound* online = OnlineRound::Now(); online && tellsOthers && _car->isGMPMaster())
        online->THDropOnDeathItem(place);
}

void DamagerRootNode::AddKills()
{
    if (!IsInLastDamagerTime())
        lastDamageCar = -1;
    RoundView& round = RoundView::Now();
    if (round.FallCountsAsRam() && lastDamageType == DamageType::deepDeath)
    {
        lastDamageType = DamageType::car;
        lastDamageCar = -1;
    }
    const Driver* const victim = round.GetDriverByCar(_car.Get());
    if (victim)
        round.DriverKillDriver(lastDamageCar < 0 ? victim->index : lastDamageCar, victim->index, lastDamageType,
                               lastDamageTime, false);
}

void DamagerRootNode::DeepDeath(CarScript& fallen)
{
    LogInfo("-- -- -- - -WOW! DeepDeath!");
    fallen.isDeepDeath = true;
    lastDamageType = DamageType::deepDeath; // set before IsInLastDamagerTime, which allows more time after a fall
    if (!IsInLastDamagerTime())
        lastDamageCar = -1;
    if (RoundView::Now().FallCountsAsRam())
    {
        fallen.isDeepDeath = false;
        lastDamageType = DamageType::car;
    }
    else if (IsPlayersCar())
        PluginsManager::AddAchivment(Constants::kAchDeepDeath, 1);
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
        hpBar->Hide(); // the bar still shows the wreck's health
    for (const Ref<Particles>& smoke : lowHpParticles)
        smoke->Stop();
    if (soundMagarer)
    {
        soundMagarer->CarReborn();
        soundMagarer->Say("respawn");
    }
}
