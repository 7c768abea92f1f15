#pragma once
// Pool of the projectiles, mines, orbs and frequent effects of a round. They are created in advance, so that they don't
// have to be instantiated during play. Each category reuses its objects in turn, even if they are still visible (except
// orbs). Positions are in world space; an object with a parent moves along with it.
#include "combat/ObjectCacheItem.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemObj.h"

class CarScript;
enum class OnDestroyEffectType;

class ObjectCache : public Component
{
public:
    static ObjectCache& instance(); // one per level, created on first use

    // --- projectiles, mines, shields and orbs
    static Object* Rocket(Vector3 position);
    static Object* Tesla(Vector3 position);
    static Object* Mine(Vector3 position);
    static Object* MineSplash(Vector3 position);
    static Object* ElectricMine(Vector3 position);
    static Object* Gatling(Vector3 position);
    static Object* NitroIvul(Object& parent);
    static Object* ShieldEffect(Vector3 position);
    static Object* AbilityOrb(PowerUpType type, Vector3 position); // null if all orbs of this type are in use
    static void HideBullets();

    // --- effects, hidden automatically; GatlingEffect and BoosterDefence stay active until they are reused
    // The four explosions shake the camera.
    static Object* Explosion(Vector3 position);
    static Object* ExplosionFootballGoal(Vector3 position);
    static Object* ExplosionMineSplash(Vector3 position);
    static Object* TeslaExplosion(Vector3 position);
    static Object* TeslaCarSpark(Object& parent);
    static Object* GatlingCarSpark(Object& parent);
    static Object* RocketCarSpark(Object& parent);
    static Object* GatlingSpark(Vector3 position);
    static Object* TakeWeapons(Vector3 position);
    static Object* WaterDeath(Vector3 position);
    // The next five functions return null if the position is far outside the visible area.
    static Object* CollisionSparkleMetal(Vector3 position, const Quaternion& rotation);
    static Object* CollisionSparkleBarrel(Vector3 position, const Quaternion& rotation);
    static Object* CollisionSparkleTire(Vector3 position, const Quaternion& rotation);
    static Object* CollisionSparkleWood(Vector3 position, const Quaternion& rotation);
    static Object* CollisionSparkleCarToWall(Vector3 position, const Quaternion& rotation);
    static Object* NitroEffect(Vector3 position, Object& parent);
    static Object* DeathEffect(OnDestroyEffectType type, Vector3 position);
    static ObjectCacheItem* BoosterDefence(CarScript& car);
    static ObjectCacheItem* GatlingEffect(const Object& bullet);
    static ObjectCacheItem* TeslaLinkEffect(Object& from, Object& to);
    static ObjectCacheItem* CarRespawnTimer(Object& parent);
    static Object* ScoreTitle(Object& parent, int score, int bonus);

    // --- categories
    class ObjectCategory
    {
    public:
        virtual ~ObjectCategory() = default;
        Ref<Object> prefab;
        int count = 10;        // size of the pool
        bool isBullet = false; // hidden by HideBullets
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
    class CachedObjectUnusedOnly : public ObjectCategory // returns null if all are in use
    {
    public:
        ObjectCacheItem* Get(Vector3 position, const Quaternion& rotation) override;
        std::vector<Object*> GetAliveItems() const;
    };
    ObjectCategory* CategoryByCatID(int id) const; // ids are the same on all devices
    int CountLost() const;                         // pooled objects that have been destroyed; should be 0

    // The declaration order matches the ids.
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
    static inline Ref<ObjectCache> _instance;
};
