#include "combat/ObjectCache.h"

#include "app/Constants.h"
#include "combat/BoosterManager.h"
#include "combat/CarRespawnTimer.h"
#include "combat/DamagerRootNodeBase.h"
#include "combat/ScoreTitle.h"
#include "combat/Tesla.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Particles.h"
#include "profile/Library.h"
#include "round/RoundView.h"
#include "vehicle/AudioEffect.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"

static constexpr float OutOfTheWay = -1000; // height at which the pool is placed
// Height at which one object of each category is shown at the start, so that nothing has to be loaded during play.
static constexpr float FarBelow = -100000;
static constexpr float WarmUpTime = 1;                                                  // seconds
static constexpr float ExplosionTime = 6, SparkTime = 3, ScrapeTime = 1, NitroTime = 2; // seconds until effects hide

ObjectCache& ObjectCache::instance()
{
    if (!_instance)
    {
        Object& pool = Copy(Template(Library::instance().ObjectCachePrefab), Up * OutOfTheWay, NoTurn);
        _instance = pool.Get<ObjectCache>();
        _instance->InitObjects();
    }
    return *_instance;
}

std::vector<ObjectCache::ObjectCategory*> ObjectCache::Categories()
{
    return {&explosion,
            &explosionFootballGoal,
            &explosionMineSplash,
            &gatlingSpark,
            &takeWeapons,
            &waterDeath,
            &teslaExplosion,
            &sparklesMetal,
            &sparklesBarrel,
            &sparklesTire,
            &sparklesWood,
            &sparklesWall,
            &nitroEffects,
            &carDeathEffect,
            &cactusDeathEffect,
            &fenceDeathEffect,
            &metalDeathEffect,
            &signDeathEffect,
            &scoreTitle,
            &gatlingGun,
            &gatlingHitsEffect,
            &teslaLinkEffect,
            &respawnTimer,
            &boosterDefenceEffect,
            &orbFire,
            &orbDrop,
            &orbBuff,
            &rockets,
            &nitroInvuls,
            &shieldEffect,
            &tesla,
            &teslaCarSpark,
            &gatlingCarSpark,
            &rocketCarSpark,
            &mines,
            &electricMines,
            &minesSplash};
}

void ObjectCache::InitObjects()
{
    AudioEffect::ClearStatic();
    catByIDdisct = Categories();
    for (std::size_t id = 0; id < catByIDdisct.size(); ++id)
        catByIDdisct[id]->InitObjects(int(id), Owner());
    StartRoutine(WarmUp());
}

Routine ObjectCache::WarmUp()
{
    std::vector<Ref<ObjectCacheItem>> shown;
    for (ObjectCategory* category : catByIDdisct)
        if (!category->massive.empty())
            shown.emplace_back(category->Get(Up * FarBelow));
    co_yield Seconds(WarmUpTime);
    for (const Ref<ObjectCacheItem>& item : shown) // most items don't hide automatically
        if (item && item->Owner().Position().y < FarBelow / 2)
            item->OCHide();
}

ObjectCache::ObjectCategory* ObjectCache::CategoryByCatID(int id) const
{
    if (id >= 0 && id < int(catByIDdisct.size()) && !catByIDdisct[std::size_t(id)]->massive.empty())
        return catByIDdisct[std::size_t(id)];
    LogError("ObjectCategory ", id, " notFound");
    return nullptr;
}

int ObjectCache::CountLost() const
{
    int lost = 0;
    for (const ObjectCategory* category : catByIDdisct)
        lost += int(std::ranges::count_if(category->massive, [](const auto& item) { return !item; }));
    return lost;
}

// --- categories

void ObjectCache::ObjectCategory::InitObjects(int id, Object& pool)
{
    categoryID = id;
    if (!prefab)
        return;
    massive.reserve(std::size_t(count));
    for (int i = 0; i < count; ++i)
    {
        Object& made = Copy(*prefab, &pool, /*active=*/false);
        ObjectCacheItem* item = made.Get<ObjectCacheItem>();
        if (!item)
            item = &made.Add<SimpleCachedObject>();
        for (Particles* cloud : made.GetAllBelow<Particles>(/*inactiveToo*/ true))
            cloud->MakeRoom();
        item->SetCatID(id);
        item->OCBorn();
        item->OCHide();
        massive.emplace_back(item);
    }
}

ObjectCacheItem* ObjectCache::ObjectCategory::Get(Vector3 position, const Quaternion& rotation)
{
    if (massive.empty())
    {
        LogError("Null massive: /ObjectCache in templates/Combat.txt has no prefab for category ", categoryID);
        return nullptr;
    }
    ObjectCacheItem* const item = massive[std::size_t(currentItem)].Get();
    currentItem = (currentItem + 1) % int(massive.size());
    lastSpawned = item;
    if (!item)
        return nullptr; // destroyed together with the object that it was attached to
    item->Owner().SetPose(position, rotation);
    item->OCShow();
    return item;
}

void ObjectCache::ObjectCategory::HideAll()
{
    for (const Ref<ObjectCacheItem>& item : massive)
        if (item)
            item->OCHide();
}

ObjectCacheNetItem* ObjectCache::ObjectCategory::FindByPlayerAndIndex(int netIndex) const
{
    for (const Ref<ObjectCacheItem>& item : massive)
        if (ObjectCacheNetItem* const shared = dynamic_cast<ObjectCacheNetItem*>(item.Get());
            shared && shared->netIndex() == netIndex)
            return shared;
    LogInfo("Object not found with networkID ", netIndex);
    return nullptr;
}

ObjectCacheNetItem* ObjectCache::ObjectCategory::FindByPlayerAndIndex(int owner, int object) const
{
    for (const Ref<ObjectCacheItem>& item : massive)
        if (ObjectCacheNetItem* const shared = dynamic_cast<ObjectCacheNetItem*>(item.Get());
            shared && shared->IsThisObjectWithPlayerAndObjIndexes(owner, object))
            return shared;
    return nullptr;
}

ObjectCacheItem* ObjectCache::CachedObjectUnusedOnly::Get(Vector3 position, const Quaternion& rotation)
{
    for (const Ref<ObjectCacheItem>& item : massive)
        if (item && !item->Owner().IsSwitchedOn())
        {
            item->Owner().SetPose(position, rotation);
            item->OCShow();
            return item.Get();
        }
    return nullptr;
}

std::vector<Object*> ObjectCache::CachedObjectUnusedOnly::GetAliveItems() const
{
    std::vector<Object*> alive;
    for (const Ref<ObjectCacheItem>& item : massive)
        if (item && item->IsRunning())
            alive.push_back(&item->Owner());
    return alive;
}

// --- access to the pool

static Object* Shown(ObjectCacheItem* item, float seconds = 0)
{
    if (item && seconds > 0)
        item->SetAutohideTime(seconds);
    return item ? &item->Owner() : nullptr;
}

static Object* Attached(ObjectCacheItem* item, Object& parent, float seconds = 0)
{
    if (item)
        item->Owner().SetParent(&parent);
    return Shown(item, seconds);
}

static Object* Loud(ObjectCache::ObjectCategory& category, Vector3 position)
{
    RoundView::ShackeCamera(position, false);
    return Shown(category.Get(position), ExplosionTime);
}

static Object* OnCar(ObjectCache::ObjectCategory& category, Object& parent)
{
    return Attached(category.Get(parent.Position(), parent.Rotation()), parent, ExplosionTime);
}

static Object* IfSeen(ObjectCache::ObjectCategory& category, Vector3 position, const Quaternion& rotation)
{
    return CarServices::IsOnScreen(position) ? Shown(category.Get(position, rotation), ScrapeTime) : nullptr;
}

Object* ObjectCache::Rocket(Vector3 position)
{
    return Shown(instance().rockets.Get(position));
}
Object* ObjectCache::Tesla(Vector3 position)
{
    return Shown(instance().tesla.Get(position));
}
Object* ObjectCache::Gatling(Vector3 position)
{
    return Shown(instance().gatlingGun.Get(position));
}
Object* ObjectCache::Mine(Vector3 position)
{
    return Shown(instance().mines.Get(position));
}
Object* ObjectCache::MineSplash(Vector3 position)
{
    return Shown(instance().minesSplash.Get(position));
}
Object* ObjectCache::ElectricMine(Vector3 position)
{
    return Shown(instance().electricMines.Get(position));
}
Object* ObjectCache::NitroIvul(Object& parent)
{
    return Attached(instance().nitroInvuls.Get(parent.Position(), parent.Rotation()), parent);
}
Object* ObjectCache::ShieldEffect(Vector3 position)
{
    return Shown(instance().shieldEffect.Get(position));
}

Object* ObjectCache::AbilityOrb(PowerUpType type, Vector3 position)
{
    ObjectCache& pool = instance();
    switch (type)
    {
    case PowerUpType::Fire:
        return Shown(pool.orbFire.Get(position, NoTurn));
    case PowerUpType::Drop:
        return Shown(pool.orbDrop.Get(position, NoTurn));
    case PowerUpType::Buff:
        return Shown(pool.orbBuff.Get(position, NoTurn));
    default:
        return nullptr;
    }
}

void ObjectCache::HideBullets()
{
    for (ObjectCategory* category : instance().catByIDdisct)
        if (category->isBullet)
            category->HideAll();
}

Object* ObjectCache::Explosion(Vector3 position)
{
    return Loud(instance().explosion, position);
}
Object* ObjectCache::ExplosionFootballGoal(Vector3 position)
{
    return Loud(instance().explosionFootballGoal, position);
}
Object* ObjectCache::ExplosionMineSplash(Vector3 position)
{
    return Loud(instance().explosionMineSplash, position);
}
Object* ObjectCache::TeslaExplosion(Vector3 position)
{
    return Loud(instance().teslaExplosion, position);
}
Object* ObjectCache::TeslaCarSpark(Object& parent)
{
    return OnCar(instance().teslaCarSpark, parent);
}
Object* ObjectCache::GatlingCarSpark(Object& parent)
{
    return OnCar(instance().gatlingCarSpark, parent);
}
Object* ObjectCache::RocketCarSpark(Object& parent)
{
    return OnCar(instance().rocketCarSpark, parent);
}
Object* ObjectCache::GatlingSpark(Vector3 position)
{
    return Shown(instance().gatlingSpark.Get(position), SparkTime);
}
Object* ObjectCache::TakeWeapons(Vector3 position)
{
    return Shown(instance().takeWeapons.Get(position), ExplosionTime);
}
Object* ObjectCache::WaterDeath(Vector3 position)
{
    return Shown(instance().waterDeath.Get(position), ExplosionTime);
}
Object* ObjectCache::CollisionSparkleMetal(Vector3 position, const Quaternion& rotation)
{
    return IfSeen(instance().sparklesMetal, position, rotation);
}
Object* ObjectCache::CollisionSparkleBarrel(Vector3 position, const Quaternion& rotation)
{
    return IfSeen(instance().sparklesBarrel, position, rotation);
}
Object* ObjectCache::CollisionSparkleTire(Vector3 position, const Quaternion& rotation)
{
    return IfSeen(instance().sparklesTire, position, rotation);
}
Object* ObjectCache::CollisionSparkleWood(Vector3 position, const Quaternion& rotation)
{
    return IfSeen(instance().sparklesWood, position, rotation);
}
Object* ObjectCache::CollisionSparkleCarToWall(Vector3 position, const Quaternion& rotation)
{
    return IfSeen(instance().sparklesWall, position, rotation);
}
Object* ObjectCache::NitroEffect(Vector3 position, Object& parent)
{
    return Attached(instance().nitroEffects.Get(position, parent.Rotation()), parent, NitroTime);
}

Object* ObjectCache::DeathEffect(OnDestroyEffectType type, Vector3 position)
{
    ObjectCache& pool = instance();
    ObjectCategory* const kinds[] = {nullptr,
                                     &pool.carDeathEffect,
                                     &pool.cactusDeathEffect,
                                     &pool.fenceDeathEffect,
                                     &pool.metalDeathEffect,
                                     &pool.signDeathEffect,
                                     &pool.signDeathEffect};
    const std::size_t kind = std::size_t(type);
    if (kind >= std::size(kinds) || !kinds[kind])
        return nullptr;
    Object* const effect = Shown(kinds[kind]->Get(position), SparkTime);
    if (!effect)
        LogError("no ", Describing::enumNames<OnDestroyEffectType>[kind]);
    return effect;
}

ObjectCacheItem* ObjectCache::BoosterDefence(CarScript& car)
{
    return instance().boosterDefenceEffect.Get(car.Owner().Position());
}

ObjectCacheItem* ObjectCache::TeslaLinkEffect(Object& from, Object& to)
{
    ObjectCacheItem* const item = instance().teslaLinkEffect.Get(from.Position());
    if (::TeslaLinkEffect* const link = item ? item->Owner().Get<::TeslaLinkEffect>() : nullptr)
        link->SetEffectAnchors(from, to);
    return item;
}

ObjectCacheItem* ObjectCache::GatlingEffect(const Object& bullet)
{
    return instance().gatlingHitsEffect.Get(bullet.Position());
}

ObjectCacheItem* ObjectCache::CarRespawnTimer(Object& parent)
{
    ObjectCacheItem* const item = instance().respawnTimer.Get(parent.Position());
    if (!Attached(item, parent))
        return nullptr;
    item->Owner().SetLocalScale(Vector3(1));
    const float saved = BoosterManager::IsBoosterEnabled(BoosterType::respawn)
                            ? BoosterManager::GetBoosterValue(BoosterType::respawn)
                            : 0;
    if (::CarRespawnTimer* const dial = item->Owner().Get<::CarRespawnTimer>())
        dial->SetTime(Constants::instance().carRespawnTime, saved);
    return item;
}

Object* ObjectCache::ScoreTitle(Object& parent, int score, int bonus)
{
    ObjectCacheItem* const item = instance().scoreTitle.Get();
    if (::ScoreTitle* const title = item ? item->Owner().Get<::ScoreTitle>() : nullptr)
    {
        item->SetAutohideTime(SparkTime);
        title->Owner().SetParent(&parent, false);
        title->Owner().SetLocalPosition(Vector3(0));
        title->SetCountValues(score, bonus);
    }
    return Shown(item);
}

DESCRIBE_RECORD(ObjectCache::ObjectCategory, prefab, count, isBullet);
DESCRIBE_RECORD(ObjectCache::CachedObjectUnusedOnly, prefab, count);
DESCRIBE(ObjectCache, Component, explosion, explosionFootballGoal, explosionMineSplash, gatlingSpark, takeWeapons,
         waterDeath, teslaExplosion, sparklesMetal, sparklesBarrel, sparklesTire, sparklesWood, sparklesWall,
         nitroEffects, carDeathEffect, fenceDeathEffect, cactusDeathEffect, metalDeathEffect, signDeathEffect,
         scoreTitle, gatlingGun, gatlingHitsEffect, teslaLinkEffect, respawnTimer, boosterDefenceEffect, orbFire,
         orbDrop, orbBuff, rockets, nitroInvuls, shieldEffect, tesla, teslaCarSpark, gatlingCarSpark, rocketCarSpark,
         mines, electricMines, minesSplash);
