#pragma once
// Every effect, projectile, mine and orb of a round comes from here, so that nothing is made while cars drive. A
// category hands out its copies in a ring: when all are shown, the oldest begins anew. Places are in the world; an item
// with a parent moves along.
#include "combat/ObjectCacheItem.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemObj.h"

class CarScript;
enum class OnDestroyEffectType;

class ObjectCache : public Component
{
public:
    static ObjectCache& instance(); // one for each level, made on first use

    // --- projectiles and what they leave
    static Object* Rocket(Vector3 position);
    static Object* Tesla(Vector3 position);
    static Object* Mine(Vector3 position);
    static Object* MineSplash(Vector3 position);
    static Object* ElectricMine(Vector3 position);
    static Object* Gatling(Vector3 position);
    static Object* NitroIvul(Object& parent);
    static Object* ShieldEffect(Vector3 position);
    static Object* AbilityOrb(PowerUpType type, Vector3 position); // none when all are on the map
    static void HideBullets();

    // --- effects; they hide by themselves
    static Object* Explosion(Vector3 position); // these four shake the camera
    static Object* ExplosionFootballGoal(Vector3 position);
    static Object* ExplosionMineSplash(Vector3 position);
    static Object* TeslaExplosion(Vector3 position);
    static Object* TeslaCarSpark(Object& parent);
    static Object* GatlingCarSpark(Object& parent);
    static Object* RocketCarSpark(Object& parent);
    static Object* GatlingSpark(Vector3 position);
    static Object* TakeWeapons(Vector3 position);
    static Object* WaterDeath(Vector3 position);
    static Object* CollisionSparkleMetal(Vector3 position, const Quaternion& rotation); // these five only on screen
    static Object* CollisionSparkleBarrel(Vector3 position, const Quaternion& rotation);
    static Object* CollisionSparkleTire(Vector3 position, const Quaternion& rotation);
    static Object* CollisionSparkleWood(Vector3 position, const Quaternion& rotation);
    static Object* CollisionSparkleCarToWall(Vector3 position, const Quaternion& rotation);
    static Object* NitroEffect(Vector3 position, Object& parent);
    static Object* DeathEffect(OnDestroyEffectType type, Vector3 position);
    static ObjectCacheItem* BoosterDefence(CarScript& car);
    static ObjectCacheItem* GatlingEffect(Object& parent);
    static ObjectCacheItem* TeslaLinkEffect(Object& from, Object& to);
    static ObjectCacheItem* CarRespawnTimer(Object& parent);         // the dial over the player's wreck
    static Object* ScoreTitle(Object& parent, int score, int bonus); // counts up over a car

    // --- one kind of object
    class ObjectCategory
    {
    public:
        virtual ~ObjectCategory() = default;
        Ref<Object> prefab;    // template
        int count = 10;        // so many can be seen at once
        bool isBullet = false; // HideBullets takes it away
        int categoryID = -1;

        virtual ObjectCacheItem* Get(Vector3 position = Vector3(0), const Quaternion& rotation = NoTurn);
        ObjectCacheItem* GetLastSpawned() const { return lastSpawned.Get(); }
        void HideAll();
        ObjectCacheNetItem* FindByPlayerAndIndex(int netIndex) const;
        ObjectCacheNetItem* FindByPlayerAndIndex(int owner, int object) const;

    protected:
        friend class ObjectCache;
        void InitObjects(int id, Object& pool);
        std::vector<Ref<ObjectCacheItem>> massive;
        int currentItem = 0;
        Ref<ObjectCacheItem> lastSpawned;
    };
    class CachedObjectUnusedOnly : public ObjectCategory // gives none while all are shown
    {
    public:
        ObjectCacheItem* Get(Vector3 position, const Quaternion& rotation) override;
        std::vector<Object*> GetAliveItems() const;
    };
    ObjectCategory* CategoryByCatID(int id) const; // ids are the same on all devices
    int CountLost() const;                         // items that something else has destroyed; there should be none

    // In the order of their ids.
    ObjectCategory explosion, explosionFootballGoal, explosionMineSplash, gatlingSpark, takeWeapons, waterDeath,
        teslaExplosion, sparklesMetal, sparklesBarrel, sparklesTire, sparklesWood, sparklesWall, nitroEffects,
        carDeathEffect, cactusDeathEffect, fenceDeathEffect, metalDeathEffect, signDeathEffect, scoreTitle, gatlingGun,
        gatlingHitsEffect, teslaLinkEffect, respawnTimer, boosterDefenceEffect;
    CachedObjectUnusedOnly orbFire, orbDrop, orbBuff;
    ObjectCategory rockets, nitroInvuls, shieldEffect, tesla, teslaCarSpark, gatlingCarSpark, rocketCarSpark, mines,
        electricMines, minesSplash;

private:
    void InitObjects();
    std::vector<ObjectCategory*> Categories();
    Routine WarmUp();
    std::vector<ObjectCategory*> catByIDdisct;
    int categoryIDholder = 0; // the next id
    static inline Ref<ObjectCache> _instance;
};
