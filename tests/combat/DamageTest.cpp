#include "combat/BoosterManager.h"
#include "combat/DamagerAddNode.h"
#include "combat/Debuffs.h"
#include "combat/InvulCar.h"
#include "combat/Wrek.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Model.h"
#include "engine/physics/Collider.h"
#include "Fight.h"
#include "profile/StatSystem.h"
#include "rendering/Vignette.h"

struct DamageTest : Fight
{
};

TEST_F(DamageTest, DefencesReduceDamage)
{
    Health(0).armorBonusTime = true;
    Hit(0, 40);
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 90) << "a shield lets a quarter through";
    Health(0).DisableArmorBonus();
    Hit(0, 40);
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 50);

    PlayerScript::playerScript().cariera.gameWins.clear();
    Hit(0, 40);
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 30) << "new players take half the damage";
    Health(0).armorBonusTime = true;
    Hit(0, 40);
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 20) << "with a shield, new players take as much as others";
    Hit(1, 40, DamageType::rocket, 0);
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 60) << "bots have no such protection";

    Car(1).invul->isOnInvul = true;
    Hit(1, 40, DamageType::rocket, 2);
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 60);
    EXPECT_EQ(Health(1).lastDamageCar, 2) << "the attacker is stored anyway";
    Car(1).InstantSelfKill(DamageType::deepDeath, false);
    EXPECT_TRUE(Health(1).IsDead()) << "falls ignore all protection";
}

TEST_F(DamageTest, BoostersChangeDamageRewardsAndRespawnTime)
{
    const auto loss = [&]
    {
        Health(0).Reborn();
        Hit(0, 40);
        return 100 - Health(0).currentHP();
    };
    const auto pay = [&]
    {
        const int before = round->Me()->LvlKillScore;
        round->DriverKillDriver(0, 1, DamageType::rocket, 0, false);
        return float(round->Me()->LvlKillScore - before);
    };
    const auto wait = [&]
    {
        Car(0).InstantSelfKill(DamageType::deepDeath, false);
        RunUntil([&] { return Car(0).isDestroyed; }, 1);
        const float seconds = RunUntil([&] { return !Car(0).isDestroyed; }, 20);
        Hit(0, 40);
        EXPECT_FLOAT_EQ(Health(0).currentHP(), 100) << "respawned cars are invulnerable for a moment";
        return seconds;
    };
    const float lost = loss(), paid = pay(), waited = wait();
    Run(10);
    const auto take = [](BoosterType type)
    {
        Player().data.AddBooster(type);
        EXPECT_TRUE(BoosterManager::BuyBooster(type));
        return BoosterManager::GetBoosterValue(type);
    };
    float value = take(BoosterType::defence);
    EXPECT_FLOAT_EQ(loss(), lost * value);
    value = take(BoosterType::rewards);
    EXPECT_NEAR(pay(), paid * (1 + value), 0.5f);
    value = take(BoosterType::respawn);
    EXPECT_NEAR(wait(), waited - value, 0.05f);
    EXPECT_LT(value, waited);
}

TEST_F(DamageTest, InvalidHealthFromRemoteClientsIsRejected)
{
    Hit(1, -50, DamageType::rocket, 0);
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 100);
    const struct
    {
        float reported, expected;
    } reports[] = {{NAN, 100}, {1e9f, 100}, {70, 70}, {-5, -1}};
    for (const auto& [reported, expected] : reports)
    {
        Damage hit(10, DamageType::rocket, 0);
        Health(1).ApplyDamageWithSyncHP(hit, reported);
        Run(0.05f);
        EXPECT_FLOAT_EQ(Health(1).currentHP(), expected) << reported;
    }
}

TEST_F(DamageTest, PerksAboveAHundredPercentDoNotHeal)
{
    Perk armour;
    armour.perkType = Perk::BonusType::BonusFireDef;
    armour.value = 60;
    round->players[1]->customization.perks.assign(3, armour);
    Hit(1, 40, DamageType::rocket, 0);
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 100);
}

TEST_F(DamageTest, SeveralHitsInAFrameCauseOneDeathByTheFirstKiller)
{
    Hit(0, 60, DamageType::gatling, 1);
    Hit(0, 60, DamageType::rocket, 2);
    Hit(0, 60, DamageType::mine, 3);
    Run(0.1f);
    EXPECT_EQ(round->players[0]->LvlDeath, 1);
    EXPECT_EQ(round->players[2]->LvlKill, 1);
    EXPECT_EQ(round->players[1]->LvlKill + round->players[3]->LvlKill, 0);
}

TEST_F(DamageTest, FallsAreCreditedToTheLastAttacker)
{
    const struct
    {
        float after; // seconds from the last hit to the fall
        int kills;
    } falls[] = {{1, 1}, {4, 2}, {5, 2}};
    for (const auto& [after, kills] : falls)
    {
        Hit(0, 10, DamageType::car, 1);
        Run(after);
        Car(0).Owner().SetPosition({0, -20, 0});
        Run(0.1f);
        ASSERT_TRUE(Health(0).IsDead());
        EXPECT_EQ(round->players[1]->LvlKill, kills) << "pushed " << after << " s before";
        Run(8);
        ASSERT_FALSE(Health(0).IsDead());
    }
    EXPECT_EQ(round->players[0]->LvlDeath, 3);
    EXPECT_EQ(round->players[0]->LvlKill, 0) << "accidents aren't credited to anyone";
    EXPECT_EQ(StatSystem::GetInt(StatisticKeys::KillsDeep), 0);
}

TEST_F(DamageTest, DrowningIsCreditedToTheLastCarThatTouchedTheVictim)
{
    Place(1, {5, 0.1f, 0}, -90, 20);
    Place(0, {0, 0.1f, 0});
    Run(3);
    Car(0).DestroyWaterCar(1.5f);
    Run(1.6f);
    ASSERT_TRUE(Health(0).IsDead());
    EXPECT_EQ(round->players[1]->LvlKill, 1);

    Place(0, {0, 0.1f, 0});
    Run(6); // long enough to forget the contact
    Car(0).DestroyWaterCar(1.5f);
    Run(1.6f);
    EXPECT_EQ(round->players[1]->LvlKill, 1);
    EXPECT_EQ(round->players[0]->LvlDeath, 2);
}

TEST_F(DamageTest, CarsRescuedFromTheWaterSurvive)
{
    Car(0).DestroyWaterCar(1.5f);
    Run(0.5f);
    Car(0).Owner().Add<SlowPuddleDebuffScript>(); // from a puddle that another car has dropped in the water
    Run(0.5f);
    round->RespawnCar(Car(0));
    Run(2);
    EXPECT_FALSE(Health(0).IsDead());
    EXPECT_EQ(round->players[0]->LvlDeath, 0);
    EXPECT_FLOAT_EQ(Car(0).cachedRigidBody()->drag, 0.1f) << "otherwise the car would stay slow until it dies";
}

TEST_F(DamageTest, RammingDamagesTheCarThatIsHit)
{
    Health(0).damage = Health(1).damage = 40;
    Place(0, {0, 0.1f, 0});
    Place(1, {5, 0.1f, 0}, -90, 20); // toward the side of the other car
    Run(0.5f);
    const float damage = 20 * 40 * 0.05f; // at full speed; it slows down a little on the way
    EXPECT_NEAR(Health(0).currentHP(), 100 - damage, damage / 4);
    EXPECT_NEAR(Health(1).currentHP(), 100 - damage * 0.1f, 1);
    EXPECT_EQ(Health(0).lastDamageCar, 1);
    EXPECT_EQ(Health(0).lastTouchCar(), 1);
    EXPECT_LT(Car(0).cachedRigidBody()->Velocity().x, -3) << "the rammed car is thrown aside";
}

TEST_F(DamageTest, DestroyedCarsLeaveAWreckAndRespawnComplete)
{
    Object& car = Car(0).Owner();
    const std::vector<DamagerJointNode*> gears = car.GetAllBelow<DamagerJointNode>();
    ASSERT_GE(gears.size(), 3u);
    const Ref<Wrek> wreck = Health(0).afterDeathObject;
    const Ref<Object> body = car.Find("bodyRotPoint");
    const auto flown = [&] { return std::ranges::count_if(gears, &DamagerJointNode::isDestroyed); };
    const Ref<Collider> ram = Car(0).frontCollider;
    EXPECT_TRUE(ram->IsOn());

    Hit(0, 1);
    EXPECT_GE(std::ranges::count_if(gears, &DamagerJointNode::IsHinge), 1) << "the first hit loosens a part";
    Hit(0, 90);
    EXPECT_EQ(flown(), std::ssize(gears)) << "all parts are off at 10 % health";
    EXPECT_FALSE(ram->IsOn()) << "a lost front gear can't ram";
    Hit(0, 90);
    Run(0.1f);
    EXPECT_FALSE(body->IsActive());
    EXPECT_TRUE(wreck->localRenderer->IsOn());
    EXPECT_EQ(wreck->Owner().Layer(), 29);

    Run(3);
    ASSERT_FALSE(Health(0).IsDead());
    EXPECT_TRUE(body->IsActive());
    EXPECT_EQ(wreck->Owner().Parent(), nullptr) << "the wreck stays where it is";
    EXPECT_EQ(flown(), 0);
    EXPECT_TRUE(ram->IsOn());
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 100);
    Run(4);
    for (const DamagerJointNode* gear : gears)
    {
        EXPECT_LT(Length(gear->Owner().LocalPosition()), 0.02f) << "back in its position";
        EXPECT_EQ(gear->Owner().Get<Body>(), nullptr);
    }
    EXPECT_GT(wreck->localRenderer->OwnMaterial().cutoff, 1) << "burnt away";
    EXPECT_NEAR(Car(0).cachedRigidBody()->Mass(), 2000, 1e-3f);
}

TEST_F(DamageTest, VignetteDoesNotFlickerUnderContinuousFire)
{
    Object& camera = NewObject("Camera");
    const Vignette& edges = camera.Add<Vignette>();
    camera.Add<HurtVignette>();
    Run(0.1f);
    float last = 0;
    for (int volley = 0; volley < 5; ++volley)
    {
        Hit(0, 5);
        Run(0.2f);
        EXPECT_GE(edges.VignettePower, std::max(last, 0.5f)) << "flickers at volley " << volley;
        last = edges.VignettePower;
    }
    Run(1);
    EXPECT_EQ(edges.VignettePower, 0);
}
