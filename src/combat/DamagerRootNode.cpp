#include "combat/DamagerRootNode.h"

#include "ai/AI_Deathmatch.h"
#include "ai/Graph.h"
#include "app/Constants.h"
#include "combat/BoosterManager.h"
#include "combat/BuffPowerUps.h"
#include "combat/CombatNeighbours.h"
#include "combat/DamagerAddNode.h"
#include "combat/DamagerRootEnviromentObject.h"
#include "combat/DropObjectScript.h"
#include "combat/HP_bar.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Particles.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "modes/GameMissionController.h"
#include "profile/Neighbours.h"
#include "profile/PlayerScript.h"
#include "profile/StatSystem.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"

static constexpr float GlancingAngle = 30; // degrees: a flatter hit on a wall does nothing
static constexpr float HardRam = 6;        // m/s
static constexpr float RamImpulse = 10000; // N s, on the rammed car
static constexpr float LeastDamage = 1;    // by a ram
static constexpr float LowHealth = 0.1f;   // share of the health: it smokes, and every decoration is off
static constexpr float WatcherAlarm = 10;  // damage that a bot reckons with when it is rammed

void DamagerRootNode::OnStarted()
{
    _hp = maxHP();
    DamagerRootNodeBase::OnStarted();
    _car = Owner().Get<CarScript>();
    soundMagarer = Owner().GetBelow<CarSoundsManager>(true);
    if (hpBar)
        hpBar->InitHPBar();
}

void DamagerRootNode::OnDestroyed()
{
    if (hpBar)
        hpBar->Remove();
}

Driver* DamagerRootNode::MyDriver() const
{
    return _car ? _car->GetDriver() : nullptr;
}

bool DamagerRootNode::IsPlayersCar() const
{
    return _car && missionController && missionController->MyCar() == _car.Get();
}

// --- health

float DamagerRootNode::maxHP() const
{
    float health = _customMaxHP;
    if (health <= 0)
    {
        health = 0;
        for (std::size_t i = 0; i < gears.size(); ++i)
            health += gears[i]->GetArmor(gearLvls[i]);
    }
    return health * _botHPmultipler;
}

void DamagerRootNode::ClearGears()
{
    gears.clear();
    gearLvls.clear();
}

void DamagerRootNode::AddGear(const ShopGear& gear, int level)
{
    if (std::ranges::find(gears, &gear) != gears.end())
        return;
    gears.push_back(&gear);
    gearLvls.push_back(level);
}

bool DamagerRootNode::AddNode(DamagerAddNode& part)
{
    part.isCar = true;
    if (!DamagerRootNodeBase::AddNode(part))
        return false;
    if (DamagerJointNode* decoration = dynamic_cast<DamagerJointNode*>(&part))
    {
        decors.emplace_back(decoration);
        decorDamageCount += 2;
    }
    if (Owner().Get<CarScript>())
        _hp = maxHP(); // a new part makes the car whole
    needToUpdateMass = true;
    return true;
}

void DamagerRootNode::RemoveNode(DamagerAddNode& part) // a gear that is exchanged
{
    DamagerRootNodeBase::RemoveNode(part);
    if (std::erase(decors, Ref(part)) + std::erase(deadDecors, Ref(part)) > 0)
        decorDamageCount -= 2;
}

void DamagerRootNode::Heal(float amount)
{
    if (amount < 0)
        return;
    const float most = maxHP();
    _hp = std::min(_hp + amount, most);
    if (hpBar)
        hpBar->SetHP(_hp / most);
    for (float share = amount / most; share > 0 && !deadDecors.empty();
         share -= Constants::instance().DecorationSecondDamage)
    {
        const Ref<DamagerJointNode> part = deadDecors.front();
        deadDecors.erase(deadDecors.begin());
        if (!part)
            continue;
        part->Reborn();
        decors.push_back(part);
    }
    ShowSmoke();
    needToUpdateMass = needToUpdateMass || _car;
}

// --- rams

float DamagerRootNode::RamDamage()
{
    if (_hp <= 0 && !Neighbours::IsInGarage())
        return 0;
    const Driver* const driver = MyDriver();
    const bool isAgresive =
        _car && _car->powerUpNitroTime > 0 && driver && driver->powerups &&
        dynamic_cast<PowerUpsManager::AgresivNitro*>(driver->powerups->powerups[int(PowerUpType::Buff)].get());
    return isAgresive ? damage * Constants::instance().AgresiveNitroDamage : damage;
}

bool DamagerRootNode::CheckCollisionAvaible(const Contact& hit)
{
    if (!IsOn() || (_car && _car->isDestroyed))
        return false;
    if (!hit.points.empty() && hit.points[0].other->Owner().Layer() == Constants::LayerWalls &&
        AngleBetween(hit.velocity, hit.points[0].normal) > GlancingAngle)
        return false;
    if (!hit.body)
        return true;
    const Object& other = hit.body->Owner();
    if (other.Tag() == "softBody" || other.Tag() == "tire")
        return false;
    const DamagerRootNodeBase* const model = other.Get<DamagerRootNodeBase>();
    if (dynamic_cast<const DamagerRootEnviromentObject*>(model))
        return false;
    const DamagerRootNode* const rammer = dynamic_cast<const DamagerRootNode*>(model);
    return !rammer || !rammer->IsDead();
}

// Of two cars that ram at once only the first one counts; the same car twice in a step never does.
bool DamagerRootNode::CheckCarCollisionSpam(CarScript& other)
{
    if (Clock::Now() <= lastTimeCheck)
        return !(rammedInStep == &other);
    lastTimeCheck = Clock::Now();
    rammedInStep = other;
    return true;
}

void DamagerRootNode::OnContactBegan(const Contact& hit)
{
    if (!CheckCollisionAvaible(hit))
        return;
    DamagerRootNode* const rammer = hit.body ? hit.body->Owner().Get<DamagerRootNode>() : nullptr;
    CarScript* const other = rammer ? rammer->car() : nullptr;
    Driver* const attacker = missionController && other ? other->GetDriver() : nullptr;
    if (_car && other)
    {
        const Driver* const mine = MyDriver();
        if (CombatNeighbours::IsTrashball() && mine && attacker && mine->teamIndex == attacker->teamIndex)
            return;
        if (!CheckCarCollisionSpam(*other))
            return;
    }
    if (attacker && !MeetRammer(other, attacker))
        return;
    if (hit.points.empty())
        return;
    if (_car && attacker && MyDriver() && lastTouchCar() >= 0)
        CombatNeighbours::TryToChangeTreasure(*MyDriver(), *attacker);

    const float speed = Length(hit.velocity);
    if (useMinimalSpeed && speed < Constants::instance().Collision_minimalSpeed)
        return;
    const Vector3 taken = CalculateDamage(hit.velocity, rammer);
    if (taken == Vector3(0))
        return;
    if (_car)
    {
        StatSystem::AddValue(speed, StatisticKeys::CollisionSpeed);
        StatSystem::AddValue(1, StatisticKeys::CollisionCount);
    }
    if (Damage::IsDecidedBy(other ? other : _car.Get()))
        Damage::SendDamage(Length(taken),
                           attacker     ? attacker->index
                           : MyDriver() ? MyDriver()->index
                                        : -1,
                           *this, DamageType::car);
}

bool DamagerRootNode::MeetRammer(CarScript* other, Driver* attacker)
{
    Driver* const mine = MyDriver();
    if (_car)
    {
        if (_car->myAi)
            _car->myAi->RamWith(*other, WatcherAlarm);
        if (mine && mine->teamIndex != 0 && mine->teamIndex == attacker->teamIndex)
            return false;
    }
    _lastTouchCar = attacker->index;
    _lastTouchTime = Clock::Now();
    if (_car && (CombatNeighbours::CarriesTreasure(*_car) || (mine && CombatNeighbours::CarriesBall(*mine))))
        missionController->StartRoutine(missionController->PlayerReciveDamage(other, WatcherAlarm, false));
    return true;
}

// Who hits with the front hurts more.
float DamagerRootNode::BumperFactor(const DamagerRootNode& other) const
{
    const Constants& constants = Constants::instance();
    const Vector3 toOther = other.Owner().Position() - Owner().Position();
    if (!_car || AngleBetween(-toOther, other.Owner().Forward()) < other.bamperAngle)
        return constants.Collision_BumperToBumper;
    return AngleBetween(toOther, Owner().Forward()) < bamperAngle ? constants.Collision_FleshToBumper
                                                                  : constants.Collision_FleshToFlesh;
}

Vector3 DamagerRootNode::CalculateDamage(Vector3 relativeVelocity, DamagerRootNode* other)
{
    const Constants& constants = Constants::instance();
    const float speed = Length(relativeVelocity);
    if (undestracted || speed < constants.Collision_minimalSpeed)
        return Vector3(0);
    const Vector3 way = relativeVelocity / speed;
    float amount = speed * magicValue;
    if (other)
        amount *= BumperFactor(*other) * other->RamDamage();
    else
        amount *=
            constants.DefaultCollisionDamage * constants.Collision_WallToBumper * constants.DefaultCollisionDamage;
    if (_car && other && speed > HardRam)
        _car->cachedRigidBody()->Add(way * RamImpulse, Push::Impulse);
    if (amount < LeastDamage)
        return Vector3(0);
    if (IsPlayersCar())
        GameMissionController::ShackeCamera(Owner().Position(), false);
    return way * amount;
}

// --- hits

void DamagerRootNode::ReciveDamage(Damage& hit, bool isInstantKill)
{
    if (_hp <= 0)
        return;
    hit.ApplyMultipler(StatusFactor());
    if (hit.damage() > 0)
        hit.ApplyMultipler(DefenceFactor(hit.damageType()));
    float left = _hp - hit.damage();
    if (left < 0.1f)
        left = 0;
    if (isInstantKill)
    {
        LogInfo("INSTANT KILL ", Owner().Name());
        left = 0;
    }
    ApplyDamageWithSyncHP(hit, left);
    if (!_car)
        return;
    if (left > 0 && IsPlayersCar() && BoosterManager::IsBoosterEnabled(BoosterType::defence))
        ObjectCache::BoosterDefence(*_car);
    if (CombatNeighbours::IsOnline())
        CombatNeighbours::SendReciveDamage(*this, hit);
}

// The first that holds counts, alone.
float DamagerRootNode::StatusFactor() const
{
    if (undestracted || (_car && _car->invul && _car->invul->isOnInvul))
        return 0;
    // Who has never won a round of this kind is spared half of it.
    if (IsPlayersCar() && PlayerScript::playerScript().cariera.GetGameTypeWins(missionController->GameType()) == 0)
        return 0.5f;
    return ArmorBonus();
}

float DamagerRootNode::ArmorBonus() const
{
    if (!armorBonusTime)
        return 1;
    if (shieldEffect)
        shieldEffect->StartEffect();
    return Constants::instance().PowerUpArmor;
}

void DamagerRootNode::DisableArmorBonus()
{
    armorBonusTime = false;
    shieldEffect = {};
}

float DamagerRootNode::DefenceFactor(DamageType type) const
{
    const bool isBoosted = IsPlayersCar() && BoosterManager::IsBoosterEnabled(BoosterType::defence);
    return PerkArmor(type) * (isBoosted ? BoosterManager::GetBoosterValue(BoosterType::defence) : 1);
}

float DamagerRootNode::PerkArmor(DamageType type) const
{
    const Driver* const driver = MyDriver();
    if (!driver)
        return 1;
    Perk::BonusType bonus;
    switch (type)
    {
    case DamageType::rocket:
    case DamageType::tesla:
    case DamageType::gatling:
        bonus = Perk::BonusType::BonusFireDef;
        break;
    case DamageType::mine:
    case DamageType::splash:
    case DamageType::emp:
        bonus = Perk::BonusType::BonusMineDef;
        break;
    default:
        return 1;
    }
    return std::max(0.f, 1 - float(driver->GetPerkValue(bonus)) / 100); // those of all items add up, even beyond 100
}

void DamagerRootNode::ApplyDamageWithSyncHP(Damage& hit, float newHP)
{
    if (!std::isfinite(newHP)) // a peer says so
        return;
    if (_car && _car->myAi)
        _car->myAi->DamageMassage(hit.damage());
    lastDamageTime = PlayTime();
    lastDamageCar = hit.ownerIndex();
    lastDamageType = hit.damageType();
    ApplyNewHPValues(Clamp(newHP, 0, std::max(_hp, maxHP())));
}

void DamagerRootNode::ApplyNewHPValues(float newHP)
{
    if (hpBar && newHP != _hp)
        hpBar->SetHP(newHP / maxHP());
    _hp = newHP;
    CheckDecorationDamage();
    ShowSmoke();
    if (_hp <= 0)
        BeginDeath();
}

void DamagerRootNode::ShowSmoke()
{
    if (lowHpParticles.empty())
        return;
    const float limit = maxHP() * LowHealth;
    const bool isSmoking = lowHpParticles[0]->IsPlaying();
    if (_hp < limit && !isSmoking)
        for (const Ref<Particles>& smoke : lowHpParticles)
            smoke->Play();
    if (_hp > limit && isSmoking)
        for (const Ref<Particles>& smoke : lowHpParticles)
            smoke->Stop();
}

void DamagerRootNode::CheckDecorationDamage()
{
    const int level = Truncate(Clamp01(_hp / maxHP() - LowHealth) * float(decorDamageCount));
    for (; level < decorDamageCount - decorDamageCountRecived; ++decorDamageCountRecived)
        DecorDamageOnce();
}

void DamagerRootNode::DecorDamageOnce()
{
    std::erase_if(decors, [](const Ref<DamagerJointNode>& part) { return !part; });
    if (decors.empty())
        return;
    const int chosen = Dice::Int(0, int(decors.size()));
    const Ref<DamagerJointNode> part = decors[std::size_t(chosen)];
    if (!part->IsHinge())
        return part->BeginHindge();
    part->DetachThis(true);
    decors.erase(decors.begin() + chosen);
    deadDecors.push_back(part);
}

// --- death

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
    if (!missionController || !missionController->isTreasureHunt() || !CombatNeighbours::CarriesTreasure(*_car))
        return;
    const Vector3 place = NearestWayPoint();
    CombatNeighbours::DropTreasure(place);
    if (tellsOthers && CombatNeighbours::IsOnline() && _car->isGMPMaster())
        CombatNeighbours::SendTreasureDrop(place);
}

void DamagerRootNode::AddKills()
{
    if (!IsInLastDamagerTime())
        lastDamageCar = -1;
    if (!missionController)
        return;
    if (missionController->IsDeliveryWay() && lastDamageType == DamageType::deepDeath)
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
    if (missionController && missionController->IsDeliveryWay())
    {
        fallen.isDeepDeath = false;
        lastDamageType = DamageType::car;
    }
    else if (IsPlayersCar())
        Neighbours::AddAchivment(Achievements::DeepDeath, 1);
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
    for (const Ref<Particles>& smoke : lowHpParticles)
        smoke->Stop();
    if (soundMagarer)
    {
        soundMagarer->CarReborn();
        soundMagarer->Say("respawn");
    }
}

DESCRIBE(DamagerRootNode, DamagerRootNodeBase, hpBar, lowHpParticles);
