#include "combat/BuffPowerUps.h"
#include "combat/Debuffs.h"
#include "combat/DropObjectScript.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "combat/ObjectCacheBullet.h"
#include "combat/PowerUpText.h"
#include "combat/Tesla.h"
#include "engine/drawing/Model.h"
#include "Fight.h"
#include "profile/Library.h"
#include "round/MultiplayerAgentCar.h"
#include "spare/EffectParts.h"
#include "spare/Skill.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarMaterialManager.h"

struct PowerUpTest : Fight
{
    enum Fire
    {
        Rocket,
        Tesla,
        Gatling
    };
    enum Drop
    {
        Mine,
        Oil,
        Slow,
        Blast,
        EMP = 5,
        SplashMine
    };
    enum Buff
    {
        Nitro,
        Shield,
        Teleport,
        Stealth = 4
    };

    void SetUp() override
    {
        Fight::SetUp();
        Run(6); // the round restarts all cooldowns 5 s after its start
        for (int i = 0; i < 4; ++i)
            Place(i, {float(i) * 60, 0.1f, i == 0 ? -200.f : 0});
    }
    PowerUpsManager::PowerUp& Slot(int player, int slot)
    {
        return *round->players[std::size_t(player)]->powerups->powerups[std::size_t(slot)];
    }
    float DamageOf(PowerUpType type, int kind) // of one hit
    {
        const Library& library = Library::instance();
        const auto& list = type == PowerUpType::Fire ? library.shop_PowerUpFire : library.shop_PowerUpDrop;
        return list.at(std::size_t(kind)).ProfileAtLevel(0).ability;
    }
    float Lost(int player) { return 100 - Health(player).currentHP(); }
};

// --- fired

TEST_F(PowerUpTest, RocketsHomeInOnTheCarAheadAndHitOnce)
{
    Health(2).SetMaxHP(1000), Health(3).SetMaxHP(1000);
    Place(1, {0, 0.1f, 0});
    Place(2, {4, 0.1f, 20});
    Place(3, {-4, 0.1f, 26});
    Use(1, PowerUpType::Fire, Rocket);
    Run(0.2f);
    EXPECT_FLOAT_EQ(Health(2).currentHP(), 1000);
    Run(2);
    EXPECT_NEAR(Health(2).currentHP(), 1000 - DamageOf(PowerUpType::Fire, Rocket), 0.01f);
    EXPECT_FLOAT_EQ(Health(3).currentHP(), 1000);
    EXPECT_EQ(Health(2).lastDamageCar, 1);
    EXPECT_EQ(Health(2).lastDamageType, DamageType::rocket);

    Place(2, {0, 0.1f, -10});
    Place(3, {40, 0.1f, 0});
    Use(1, PowerUpType::Fire, Rocket);
    Run(2);
    EXPECT_FLOAT_EQ(Health(2).currentHP(), 1000) << "rockets don't turn around";
}

TEST_F(PowerUpTest, RemoteShotsDoNoMoreDamageThanTheirWeapon)
{
    Place(1, {0, 0.1f, 0});
    Place(2, {0, 0.1f, 20});
    PowerUpsManager::PowerUp& rocket = Use(1, PowerUpType::Fire, Rocket);
    Run(2);
    Health(2).SetMaxHP(1000), Health(2).Reborn();
    rocket.ActionFromWeb(Car(1), {FireUse{2, 0, 1e6f, 0}.Text()});
    Run(2);
    EXPECT_NEAR(Health(2).currentHP(), 1000 - DamageOf(PowerUpType::Fire, Rocket), 0.01f);
}

TEST_F(PowerUpTest, ShotsDisappearAfterTheEndOfTheRound)
{
    Place(1, {0, 0.1f, -176});
    Use(0, PowerUpType::Fire, Rocket);
    Run(0.1f);
    const auto shots = [] { return std::ranges::count_if(World::FindAll<ObjectCacheBullet>(), &Component::IsRunning); };
    EXPECT_EQ(shots(), 1);
    round->EndGameLocaly();
    Run(2);
    EXPECT_EQ(shots(), 0);
}

TEST_F(PowerUpTest, TargetsOutOfRangeAreIgnored)
{
    Place(1, {0, 0.1f, 0});
    Place(2, {0, 0.1f, 80});
    Place(3, {0, 0.1f, 20});
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(ObjectCacheBullet::FindTarget(Car(1).Owner(), /*random=*/true, 18).index, 3);
}

TEST_F(PowerUpTest, TeslaJumpsToCarsNearTheTarget)
{
    for (int i = 0; i < 4; ++i)
        Health(i).SetMaxHP(1000);
    Place(1, {0, 0.1f, 0});
    Place(2, {0, 0.1f, 15});
    Place(3, {0, 0.1f, 29.5f});
    Place(0, {16, 0.1f, 15});
    Use(1, PowerUpType::Fire, Tesla);
    Run(2);
    const float damage = DamageOf(PowerUpType::Fire, Tesla);
    EXPECT_NEAR(Health(2).currentHP(), 1000 - damage, 0.01f);
    EXPECT_NEAR(Health(3).currentHP(), 1000 - damage / 4, 0.01f);
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 1000) << "too far";
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 1000) << "never back to the shooter";
}

// This search is for chains of several jumps, which no weapon uses.
TEST_F(PowerUpTest, TeslaFindsTheNearestTargetNotHitBefore)
{
    Place(1, {0, 0.1f, 0});
    Place(2, {0, 0.1f, 10});
    Place(3, {0, 0.1f, 18});
    Place(0, {0, 0.1f, -6}); // behind
    const auto place = [&](bool isRebound, const std::vector<int>& used = {})
    { return ::Tesla::FindTarget(Car(1).Owner(), Car(1), used, isRebound).place; };
    EXPECT_EQ(place(false), 2);
    EXPECT_EQ(place(true), 0) << "rebounds can go in any direction";
    EXPECT_EQ(place(true, {0}), 2);
    EXPECT_EQ(place(true, {0, 2}), -1) << "too far for a rebound";
    EXPECT_EQ(place(false, {2}), 3);
}

TEST_F(PowerUpTest, GatlingFiresTenBulletsUnlessTheShooterDies)
{
    Health(2).SetMaxHP(1000);
    Place(1, {0, 0.1f, 0});
    Place(2, {0, 0.1f, 15});
    const PowerUpsManager::PowerUp& gun = Use(1, PowerUpType::Fire, Gatling);
    EXPECT_TRUE(gun.waitEnd);
    Run(3);
    EXPECT_NEAR(Health(2).currentHP(), 1000 - 10 * DamageOf(PowerUpType::Fire, Gatling), 0.01f);
    EXPECT_FALSE(gun.waitEnd);

    const float before = Health(2).currentHP();
    Use(1, PowerUpType::Fire, Gatling);
    Run(0.3f);
    Car(1).InstantSelfKill(DamageType::deepDeath, false);
    Run(2);
    EXPECT_GT(Health(2).currentHP(), before - 5 * DamageOf(PowerUpType::Fire, Gatling));

    const PowerUpsManager::PowerUp& late = Use(3, PowerUpType::Fire, Gatling);
    round->gameState = GameMissionController::GameState::EndGame;
    Run(0.1f);
    EXPECT_FALSE(late.waitEnd) << "otherwise the barrels would keep spinning behind the results";
}

TEST_F(PowerUpTest, DamagedCarsKeepTheirWeapon)
{
    Hit(1, 95);
    Car(1).cachedRigidBody()->SetVelocity(Vector3(0, 0, 30));
    Run(1);
    EXPECT_LT(Distance(Car(1).locWeapon->Position(), Car(1).Owner().Position()), 3) << "shots start at the weapon";
}

TEST_F(PowerUpTest, MuzzleFlashIsNotRepeatedAfterARespawn)
{
    Use(1, PowerUpType::Fire, Rocket);
    const ObjectCacheItem& flash = *ObjectCache::instance().rocketCarSpark.GetLastSpawned();
    EXPECT_TRUE(flash.Owner().IsActive());
    Object& muzzle = *flash.Owner().Parent();
    muzzle.SetActive(false); // as when the car is destroyed
    muzzle.SetActive(true);
    EXPECT_FALSE(flash.Owner().IsActive());
    Use(1, PowerUpType::Fire, Rocket);
    EXPECT_TRUE(ObjectCache::instance().rocketCarSpark.GetLastSpawned()->Owner().IsActive());
}

TEST_F(PowerUpTest, SkillComponentFiresWithoutAbilitySlots)
{
    Health(2).SetMaxHP(1000);
    Place(1, {0, 0.1f, 0});
    Place(2, {0, 0.1f, 15});
    Skill& skill = Car(1).Owner().Add<Skill>();
    skill.SetData(Library::instance().shop_PowerUpFire.at(Gatling), *round->players[1], 0);
    skill.slot->Action(Car(1), {skill.slot->TryFire(Car(1))});
    Run(3);
    EXPECT_NEAR(Health(2).currentHP(), 1000 - 10 * DamageOf(PowerUpType::Fire, Gatling), 0.01f);
}

// --- dropped

TEST_F(PowerUpTest, MinesAreArmedOnceTheirOwnerHasLeft)
{
    Place(1, {0, 0.1f, 0});
    Use(1, PowerUpType::Drop, Mine);
    const Ref<MineScript> mine = ObjectCache::instance().mines.GetLastSpawned()->Owner().Get<MineScript>();
    Run(2);
    EXPECT_FALSE(mine->IsArmed()) << "its owner is still on it";
    Place(1, {0, 0.1f, 20});
    Run(0.1f);
    EXPECT_TRUE(mine->IsArmed());
    Health(2).SetMaxHP(1000);
    Place(2, {0, 0.1f, 0});
    Run(0.1f);
    EXPECT_NEAR(Health(2).currentHP(), 1000 - DamageOf(PowerUpType::Drop, Mine), 0.01f);
    EXPECT_EQ(Health(2).lastDamageCar, 1);
    EXPECT_FALSE(mine->Owner().IsActive());
}

// Mines are children of the pool, 1 km below the level, so their height is imprecise.
TEST_F(PowerUpTest, MinesAreArmedAtAnyHeight)
{
    constexpr Vector3 hill(2000, 1.49276817f, 0);
    Copy(*World::Find("Ground"), hill, NoTurn);
    Place(1, hill + Up * 0.1f);
    Use(1, PowerUpType::Drop, Mine);
    Place(1, hill + Vector3(0, 0.1f, 20));
    Run(0.6f);
    EXPECT_TRUE(ObjectCache::instance().mines.GetLastSpawned()->Owner().Get<MineScript>()->IsArmed());
}

TEST_F(PowerUpTest, DeathsByTheVictimsOwnMineAreNotCreditedToAnyone)
{
    Hit(1, 30, DamageType::rocket, 2);
    Health(1).SetMaxHP(1);
    Place(1, {0, 0.1f, 0});
    Use(1, PowerUpType::Drop, Mine);
    Place(1, {0, 0.1f, 20});
    Run(0.6f);
    Place(1, {0, 0.1f, 0});
    Run(0.2f);
    ASSERT_TRUE(Health(1).IsDead());
    EXPECT_EQ(Health(1).lastDamageType, DamageType::mine);
    EXPECT_EQ(round->players[1]->LvlDeath, 1);
    for (const auto& player : round->players)
        EXPECT_EQ(player->LvlKill, 0) << player->index;
}

TEST_F(PowerUpTest, EmpMinesResetWeaponsAndSplashMinesHitEveryone)
{
    Use(1, PowerUpType::Drop, EMP);
    Place(1, {60, 0.1f, 20});
    Run(0.6f);
    for (int slot = 0; slot < 3; ++slot)
        Slot(2, slot).delay = 0;
    Place(2, {60, 0.1f, 0});
    Run(0.1f);
    for (int slot = 0; slot < 3; ++slot)
        EXPECT_GT(Slot(2, slot).delay, 1);

    for (int i = 1; i < 4; ++i)
        Health(i).SetMaxHP(1000);
    Place(1, {0, 0.1f, 40});
    Use(1, PowerUpType::Drop, SplashMine);
    Place(1, {0, 0.1f, 45.5f});
    Place(3, {8, 0.1f, 40});
    Run(0.6f);
    Place(2, {0, 0.1f, 40});
    Run(0.1f);
    EXPECT_LT(Health(1).currentHP(), 1000) << "its owner stood too close";
    EXPECT_LT(Health(2).currentHP(), 1000);
    EXPECT_FLOAT_EQ(Health(3).currentHP(), 1000);
}

TEST_F(PowerUpTest, PuddlesSlowCarsOrMakeThemSlide)
{
    const auto drive = [&](float x)
    {
        Place(2, {x, 0.1f, 24}, 0, 20);
        Car(2).SetAcceleration(true, false);
        Run(0.5f);
    };
    Place(1, {0, 0.1f, 30});
    Use(1, PowerUpType::Drop, Slow);
    Place(1, {30, 0.1f, 30});
    Use(1, PowerUpType::Drop, Oil);
    Place(1, {60, 0.1f, 0});
    Run(0.3f);
    drive(0);
    EXPECT_EQ(Car(2).cachedRigidBody()->drag, Constants::instance().SlowDebuffPower);
    Run(1);
    const float speed = Length(Car(2).cachedRigidBody()->Velocity());
    EXPECT_LT(speed, 16) << "about half of its top speed, at full throttle";
    EXPECT_GT(speed, 10) << "if tar almost stopped cars, it would be better than any mine";
    Run(1);
    EXPECT_FLOAT_EQ(Car(2).cachedRigidBody()->drag, 0.1f);
    drive(30);
    EXPECT_TRUE(Car(2).isDrift());
    EXPECT_NE(Car(2).Owner().Get<OilPuddleDebuffScript>(), nullptr);
    const auto puddles = [] { return World::FindAll<PuddleDropScript>().size(); };
    EXPECT_EQ(puddles(), 2u);
    Run(37);
    EXPECT_EQ(puddles(), 0u) << "puddles dry up";
}

TEST_F(PowerUpTest, BlastsThrowOtherCarsAside)
{
    const struct
    {
        float speed, x;
    } cases[] = {{0, 4}, {0, -4}, {12, 4}, {-12, 4}, {12, -4}};
    for (const auto& [speed, x] : cases)
    {
        Health(2).SetMaxHP(1000);
        Place(1, {0, 0.1f, 0}, 0, speed);
        Place(2, {x, 0.1f, 1});
        Use(1, PowerUpType::Drop, Blast);
        EXPECT_GT(Car(2).cachedRigidBody()->Velocity().x * x, 20) << speed << ' ' << x;
        EXPECT_NEAR(Health(2).currentHP(), 1000 - DamageOf(PowerUpType::Drop, Blast), 0.01f) << "hit only once";
    }
}

// --- used on the player's own car

TEST_F(PowerUpTest, ShieldsReloadAfterTheirEffectHasEnded)
{
    PowerUpsManager::PowerUp& shield = Use(1, PowerUpType::Buff, Shield);
    const Ref<Object> dome = ObjectCache::instance().shieldEffect.GetLastSpawned()->Owner();
    const float life = Library::instance().shop_PowerUpBuff.at(Shield).ProfileAtLevel(0).ability, delay = shield.delay;
    Hit(1, 40, DamageType::rocket, 2);
    EXPECT_FLOAT_EQ(Lost(1), 10);
    Run(life - 0.2f);
    EXPECT_EQ(shield.delay, delay);
    EXPECT_TRUE(Health(1).armorBonusTime);
    Run(0.4f);
    EXPECT_FALSE(Health(1).armorBonusTime);
    EXPECT_LT(shield.delay, delay);
    EXPECT_FALSE(dome->Get<ShieldPuddleScript>()->shield->IsActive());
    Run(1.1f);
    EXPECT_FALSE(dome->IsActive());

    Use(1, PowerUpType::Buff, Shield);
    EXPECT_TRUE(Health(1).armorBonusTime);
    Car(1).InstantSelfKill(DamageType::rocket, false);
    Run(0.1f);
    EXPECT_FALSE(Health(1).armorBonusTime) << "it ends when the car is destroyed";
    EXPECT_FALSE(ObjectCache::instance().shieldEffect.GetLastSpawned()->Owner().IsActive());
}

TEST_F(PowerUpTest, StealthProtectsUntilNoOtherCarIsClose)
{
    Place(2, {62, 0.1f, 0});
    Car(1).lightBeam = Copy(Template("NightLights"), &Car(1).Owner());
    const Visible& lamp = *Car(1).lightBeam->GetBelow<Visible>();
    PowerUpsManager::PowerUp& stealth = Use(1, PowerUpType::Buff, Stealth);
    EXPECT_FALSE(lamp.IsOn()) << "headlights would reveal the car";
    Car(1).cachedRigidBody()->SetVelocity(Vector3(0));
    Hit(1, 40, DamageType::rocket, 2);
    EXPECT_FLOAT_EQ(Lost(1), 0);
    Run(2);
    EXPECT_TRUE(Car(1).invul->isOnInvul) << "another car is too close";
    EXPECT_TRUE(stealth.waitEnd);
    Place(2, {90, 0.1f, 0});
    Run(1.1f);
    EXPECT_FALSE(Car(1).invul->isOnInvul);
    EXPECT_TRUE(lamp.IsOn());
    EXPECT_FALSE(stealth.waitEnd);
    EXPECT_EQ(Car(1).Owner().Layer(), Constants::LayerPlayerCars);
}

TEST_F(PowerUpTest, BlinkingCarsStayVisible)
{
    const Model* body = Car(1).Owner().Get<CarCustomizer>()->materialManager->reskinParts.front().Get();
    const std::shared_ptr<Material> paint = body->SharedMaterial();
    Car(1).invul->StartInvul(1, InvulCar::Effect::Blink);
    int solid = 0, faint = 0;
    for (; Car(1).invul->isOnInvul; Run(0.05f))
    {
        EXPECT_TRUE(body->IsOn());
        const float left = body->SharedMaterial()->alpha;
        EXPECT_GT(left, 0.2f);
        ++(left < 1 ? faint : solid);
    }
    EXPECT_GT(solid, 5);
    EXPECT_GT(faint, 5);
    EXPECT_EQ(body->SharedMaterial(), paint);
}

TEST_F(PowerUpTest, TeleportsKeepTheSpeedAndRequireACharge)
{
    Place(1, {300, 0.1f, 0}, 0, 15);
    CameraCar& camera = NewObject("camera").Add<CameraCar>();
    camera.target = Car(1);
    camera.ResetPosiotion();
    Run(0.02f);
    PowerUpsManager::PowerUp& jump = Use(1, PowerUpType::Buff, Teleport);
    EXPECT_NEAR(Car(1).Owner().Position().x, 60, 0.1f);
    Run(0.05f);
    EXPECT_NEAR(camera.Owner().Position().x, 60, 1) << "the camera follows immediately";
    EXPECT_NEAR(Length(Car(1).cachedRigidBody()->Velocity()), 14, 1.5f);
    Place(1, {300, 0.1f, 0});
    round->CarActivateAnility(int(PowerUpType::Buff), 1);
    EXPECT_NEAR(Car(1).Owner().Position().x, 300, 0.1f) << "still reloading";
    round->players[1]->powerups->RefreshReload();
    EXPECT_EQ(jump.delay, jump.cooldown);
    jump.delay = 0, jump.count = 0;
    round->CarActivateAnility(int(PowerUpType::Buff), 1);
    EXPECT_NEAR(Car(1).Owner().Position().x, 300, 0.1f) << "no charge left";
    Run(1.2f);

    for (const bool isRemote : {false, true})
    {
        if (isRemote)
            Car(1).Owner().Add<MultiplayerAgentCar>().InitNetwork(8, MultiplayerAgentCar::NetState::Slave);
        Car(1).DestroyWaterCar(1.5f);
        Use(1, PowerUpType::Buff, Teleport);
        Run(2);
        EXPECT_FALSE(Health(1).IsDead()) << "it left the water in time";
        EXPECT_FLOAT_EQ(Car(1).cachedRigidBody()->drag, 0.1f) << isRemote;
    }
}

TEST_F(PowerUpTest, PooledObjectsHideAfterTheirOwnTime)
{
    SimpleNetCachedObject& item = NewObject("effect").Add<SimpleNetCachedObject>();
    item.OCBorn();
    EXPECT_FALSE(item.Owner().IsActive());
    item.OCShow();
    Run(1);
    EXPECT_TRUE(item.Owner().IsActive()) << "no time was set";
    item.SetAutohideTime(0.5f);
    Run(0.4f);
    EXPECT_TRUE(item.Owner().IsActive());
    Run(0.2f);
    EXPECT_FALSE(item.Owner().IsActive());
}

// --- text from remote clients

TEST(PowerUpTextTest, UsesSurviveARoundTripAndInvalidTextIsRejected)
{
    const FireUse shot{3, 16777215, 57.125f, 12.75f};
    EXPECT_EQ(shot.Text(), "Activation&3&16777215&57.125&12.75");
    const std::optional<FireUse> read = FireUse::Read(shot.Text());
    ASSERT_TRUE(read);
    EXPECT_EQ(read->target, 3);
    EXPECT_EQ(read->damage, 57.125f);
    EXPECT_TRUE(FireUse::Read("Activation&-1&5&1e2&0")) << "other clients may use exponents";
    for (const char* wrong :
         {"", "Activation", "unavaible", "Activation&1&2&3", "Activation&1&2&3&4&5", "Activation&1&2&nan&4",
          "Activation&1&2&3&inf", "Activation&1&2&-3&4", "Activation&1.5&2&3&4", "Activation&1&2&3x&4",
          "activation&1&2&3&4", "Activation&99999999999&2&3&4"})
        EXPECT_FALSE(FireUse::Read(wrong)) << wrong;
    EXPECT_FALSE(DropUse::Read("Activation&1&2&nan&0&0&35&40"));
    EXPECT_TRUE(DropUse::Read(DropUse{1, 2, {1, -2, 3}, 35, 40}.Text()));

    const std::pair<float, const char*> numbers[] = {{0, "0"},      {-0.5f, "-0.5"},     {1234567, "1234567"},
                                                     {0.1f, "0.1"}, {1e-6f, "0.000001"}, {3e7f, "30000000"}};
    for (const auto& [number, text] : numbers)
        EXPECT_EQ(PowerUpText::Number(number), text);
}
