#include "combat/DamagerAddNode.h"
#include "combat/DamagerRootBarrel.h"
#include "combat/DestructibleProps.h"
#include "combat/InvulCar.h"
#include "combat/KillAllCollider.h"
#include "combat/MassiveExplosion.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpAbility.h"
#include "combat/PowerUpsManager.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "Fight.h"
#include "levels/Level.h"
#include "older/CarGun.h"
#include "profile/StatSystem.h"
#include "spare/BoomCraterManager.h"
#include "spare/EffectParts.h"

struct LevelObjectsTest : Fight
{
    static DamagerRootBarrel& Barrel(Vector3 at)
    {
        return *Copy(Template("ExplosiveBarrel"), at, NoTurn).Get<DamagerRootBarrel>();
    }
    KillAllCollider& Zone(Vector3 at)
    {
        Object& zone = NewObject("zone");
        zone.SetPosition(at);
        BoxCollider& box = zone.Add<BoxCollider>();
        box.SetBox({0, 0, 0}, {4, 4, 4});
        box.SetTrigger(true);
        return zone.Add<KillAllCollider>();
    }
};

TEST_F(LevelObjectsTest, BarrelChainReactionsAreCreditedToTheFirstAttacker)
{
    DamagerRootBarrel& first = Barrel({20, 0, 20});
    DamagerRootBarrel& second = Barrel({24, 0, 20});
    Place(0, {28, 0.1f, 20});
    Place(2, {20, 0.1f, 24});
    Car(2).invul->isOnInvul = true;
    Run(0.3f);
    Damage::SendDamage(10, 1, first, DamageType::rocket);
    Run(0.9f);
    EXPECT_TRUE(first.fire->IsActive());
    EXPECT_FALSE(second.IsDead());
    Run(0.3f);
    EXPECT_TRUE(second.IsDead());
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 100) << "too far from the first one";
    Run(1);
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 40) << "hit once, however many colliders it has";
    EXPECT_EQ(Health(0).lastDamageCar, 1);
    EXPECT_FLOAT_EQ(Health(2).currentHP(), 100);
}

TEST_F(LevelObjectsTest, RammedBarrelsDoNotGetStuckOnTheCar)
{
    for (float lane = 0; const float aside : {0.f, 0.5f, -1.f})
    {
        lane += 15;
        const DamagerRootBarrel& barrel = Barrel({lane + aside, 0, 0});
        Place(0, {lane, 0.1f, -5}, 0, 18);
        for (float time = 0; time < 2; time += 0.1f)
        {
            Car(0).cachedRigidBody()->SetVelocity({0, 0, 18}); // as if the player held the throttle
            Run(0.1f);
        }
        EXPECT_TRUE(barrel.IsDead()) << aside;
        EXPECT_FLOAT_EQ(Health(0).currentHP(), 100) << aside;
    }
}

TEST_F(LevelObjectsTest, BarrelsWithoutAnAttackerOnlyBurn)
{
    DamagerRootBarrel& barrel = Barrel({20, 0, 20});
    Run(0.1f);
    barrel.DestroyThisObject(true);
    Run(5);
    EXPECT_TRUE(barrel.fire->IsActive());
}

TEST_F(LevelObjectsTest, CactusesBreakWithoutSlowingTheCarMuch)
{
    const auto drive = [&](int player, float x)
    {
        Object& cactus = Copy(Template("LevelProp-cactus"), {x, 0, 20}, NoTurn);
        cactus.Get<BoxCollider>()->SetBox({0, 1.5f, 0}, {0.8f, 3, 0.8f});
        Run(0.5f);
        Place(player, {x, 0.1f, 16.5f}, 0, 15);
        Run(0.25f);
        EXPECT_GT(Car(player).cachedRigidBody()->Velocity().z, 10) << "it would be 11 without the cactus";
        EXPECT_TRUE(cactus.Get<Body>()->IsKinematic()) << "the stump must not fall through the ground";
        for (const DamagerAddNode* piece : World::FindAll<DamagerAddNode>())
            EXPECT_FALSE(piece->isDestroyed() && piece->Owner().Layer() == Constants::LayerDefault)
                << "broken pieces must not get stuck on the bumper";
    };
    drive(0, 20);
    EXPECT_EQ(StatSystem::GetInt(StatisticKeys::BrokenCactuses), 1);
    drive(1, 30);
    EXPECT_EQ(StatSystem::GetInt(StatisticKeys::BrokenCactuses), 1) << "only those broken by the player count";
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 100);
}

TEST_F(LevelObjectsTest, RammedObjectsShowTheParticlesOfTheirMaterial)
{
    float x = 0;
    for (const auto& [thing, sparks] : {std::pair("RoadTyre", "SparksRubber"), {"RoadBox", "SparksWood"}})
    {
        Copy(Template(thing), {x, 0, 6}, NoTurn);
        Place(0, {x, 0.1f, 0}, 0, 15);
        EXPECT_FALSE(World::Find(sparks));
        Run(0.5f);
        EXPECT_TRUE(World::Find(sparks)) << thing;
        EXPECT_FALSE(World::Find("SparksMetal")) << thing;
        x += 10;
    }
}

TEST_F(LevelObjectsTest, InvulnerabilityProtectsOnlyFromSomeKillZones)
{
    Zone({20, 0, 20});
    Zone({40, 0, 20}).deepDeath = true;
    Zone({60, 0, 20}).water = true;
    Hit(2, 1, DamageType::car, 1);
    for (int i = 0; i < 3; ++i)
    {
        Place(i, {20 + float(i) * 20, 0.1f, 20});
        Car(i).invul->isOnInvul = true;
    }
    Run(0.1f);
    EXPECT_FALSE(Health(0).IsDead()) << "the car is invulnerable";
    EXPECT_TRUE(Health(1).IsDead());
    EXPECT_TRUE(Car(2).isOnWaterDeathNow());
    Run(1.6f);
    EXPECT_TRUE(Health(2).IsDead());
    EXPECT_TRUE(Health(2).isSilentDeath());
    EXPECT_TRUE(Car(2).Owner().Find("bodyRotPoint")->IsActive()) << "cars don't fall apart in water";
}

TEST_F(LevelObjectsTest, MoltenGoldDestroysCars)
{
    Object& level = NewObject("level", nullptr, /*active*/ false);
    level.Add<Level>().recipe = "gulch";
    level.SetActive(true);
    Place(0, {21, 2.5f, 10.5f});
    Place(1, {21, 0.1f, 14.5f});
    Run(0.5f);
    EXPECT_TRUE(Health(0).IsDead());
    EXPECT_FALSE(Health(1).IsDead()) << "cars next to the trough are safe";
}

TEST_F(LevelObjectsTest, OrbsReloadAbilitiesAndRespawn)
{
    Run(1.5f);
    for (const ObjectCache::CachedObjectUnusedOnly* kind :
         {&ObjectCache::instance().orbFire, &ObjectCache::instance().orbDrop, &ObjectCache::instance().orbBuff})
        EXPECT_TRUE(kind->GetAliveItems().empty()) << "an unused orb was left active";

    Object& spawner = Copy(Template("LevelPickUp-orb-fire"), {20, 0, 20}, NoTurn);
    const auto orbs = [] { return ObjectCache::instance().orbFire.GetAliveItems().size(); };
    Run(2.4f);
    EXPECT_EQ(orbs(), 0u);
    Run(0.2f);
    ASSERT_EQ(orbs(), 1u);
    PowerUpsManager::PowerUp& fire = *round->players[1]->powerups->powerups[0];
    fire.count = 0;
    Place(1, {20, 0.1f, 20});
    Run(0.1f);
    EXPECT_EQ(fire.count, 1);
    EXPECT_EQ(orbs(), 0u);
    Place(1, {90, 0.1f, 20});
    Run(2.6f);
    EXPECT_EQ(orbs(), 1u);
    spawner.Destroy();
}

TEST_F(LevelObjectsTest, RoadsidePropsBurstOrFallOver)
{
    Object& pumpkin = Copy(Template("LevelProp-pumpkin"), {20, 0, 20}, NoTurn);
    Object& fence = Copy(Template("LevelProp-site-fence"), {40, 0, 20}, NoTurn);
    fence.Get<BoxCollider>()->SetBox({0, 0.75f, 0}, {4, 1.5f, 0.2f});
    Run(0.5f);
    EXPECT_GT(fence.Up().y, 0.99f) << "its feet hold the fence upright";
    Place(1, {20, 0.1f, 15}, 0, 16);
    Place(2, {40, 0.1f, 15}, 0, 20);
    Run(0.6f);
    EXPECT_TRUE(pumpkin.Find("burst")->IsActive());
    EXPECT_FALSE(pumpkin.Find("shell")->IsActive());
    EXPECT_TRUE(fence.GetAll<Joint>().empty()) << "torn out of the ground";
    EXPECT_FLOAT_EQ(Health(2).currentHP(), 100);
    Run(8);
    EXPECT_LT(std::abs(fence.Up().y), 0.3f) << "the fence has fallen over";
    EXPECT_GT(fence.Position().y, -0.5f) << "not through the ground";
}

TEST_F(LevelObjectsTest, OldestCratersAreReplaced)
{
    BoomCraterManager& craters = NewObject("craters").Add<BoomCraterManager>();
    craters.crater = Copy(Template("Crater"), Vector3(0), NoTurn);
    craters.m_MaximumNumberOfProjectors = 2;
    for (const float x : {10.f, 20.f, 30.f})
        BoomCraterManager::AddBoomDecalAt({x, 1, 0});
    BoomCraterManager::AddBoomDecalAt({40, 4, 0}); // too high above the ground
    Run(0.1f);
    ASSERT_EQ(craters.Owner().ChildCount(), 2);
    EXPECT_FLOAT_EQ(craters.Owner().Child(0).Position().x, 20);
    EXPECT_NEAR(craters.Owner().Child(1).Position().y, 0.05f, 1e-3f);
}

TEST_F(LevelObjectsTest, SoftObjectsNeitherCauseNorTakeCollisionDamage)
{
    Object& cushion = NewObject("cushion", nullptr, /*active*/ false);
    cushion.SetPosition({20, 0, 20});
    cushion.Add<BoxCollider>().SetBox({0, 1, 0}, {6, 2, 2});
    cushion.Add<Body>().SetKinematic(true);
    DamagerRootNode& soft = cushion.Add<DamagerRootNodeSoftUndestracted>();
    soft.SetMaxHP(10);
    soft.damage = 1000;
    cushion.SetActive(true);
    Run(0.1f);
    Place(1, {20, 0.1f, 12}, 0, 25);
    Run(0.6f);
    EXPECT_LT(Car(1).Owner().Position().z, 19) << "the cushion must stop the car";
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 100);
    EXPECT_FLOAT_EQ(soft.currentHP(), 10);
    Damage::SendDamage(10, 1, soft, DamageType::rocket);
    EXPECT_TRUE(soft.IsDead()) << "weapons still cause damage";
}

TEST_F(LevelObjectsTest, BulletsPassTheirOwnCarAndDisappearInTheEater)
{
    Object& eater = NewObject("eater");
    eater.SetPosition({20, 1, 40});
    BoxCollider& mouth = eater.Add<BoxCollider>();
    mouth.SetBox({0, 0, 0}, {4, 4, 4});
    mouth.SetTrigger(true);
    eater.Add<TrasEater>();
    Place(1, {20, 0.1f, 20});
    CarGun& gun = Car(1).Owner().Add<CarGun>();
    Object& bullet = NewObject("bullet", nullptr, /*active*/ false);
    bullet.Add<Body>().SetGravity(false);
    bullet.Add<SphereCollider>().SetSphere({0, 0, 0}, 0.2f);
    gun.gunOwner = gun.firePoint = gun.fireButtn = Car(1).Owner();
    gun.bulletPrefab = bullet;
    gun.ReciveClick(*Car(0).GetRootNode()); // not the gun's button
    EXPECT_FALSE(World::Find("bullet"));
    gun.ReciveClick(gun);
    Run(0.2f);
    ASSERT_TRUE(World::Find("bullet"));
    EXPECT_NEAR(World::Find("bullet")->Position().z, 30, 1) << "nothing has slowed it down";
    Run(0.3f);
    EXPECT_FALSE(World::Find("bullet"));
}
