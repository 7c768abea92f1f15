#include "../combat/Fight.h"
#include "combat/DamagerRootBarrel.h"
#include "combat/DropObjectScript.h"
#include "combat/MassiveExplosion.h"
#include "combat/ObjectCache.h"
#include "multiplayer/MultiplayerController.h"
#include "NotedRound.h"

// Four cars as one device sees them in an online round: car 0 is simulated here, the others on remote devices.
struct OnlineRoundTest : Fight
{
    void SetUp() override
    {
        Fight::SetUp();
        online = std::make_unique<NotedRound>();
        for (int i = 0; i < 4; ++i)
            NotedRound::TakePart(Car(i), i == 0);
    }
    std::vector<std::string> Sent() { return std::exchange(online->sent, {}); }
    using Lines = std::vector<std::string>;
    std::unique_ptr<NotedRound> online;
};

TEST_F(OnlineRoundTest, HitsAreAppliedByTheVictimsDevice)
{
    const struct
    {
        const char* what;
        int by, victim;
        float left;
        Lines sent;
    } hits[] = {{"our hit on a remote car", 0, 1, 100, {"hit 1 30"}},
                {"a remote hit on our car", 1, 0, 70, {"taken 30"}},
                {"our hit on our own car", 0, 0, 40, {"taken 30"}}};
    for (const auto& [what, by, victim, left, sent] : hits)
    {
        Hit(victim, 30, DamageType::rocket, by);
        EXPECT_FLOAT_EQ(Health(victim).currentHP(), left) << what;
        EXPECT_EQ(Sent(), sent) << what;
    }
    EXPECT_TRUE(Damage::IsAppliedHere(&Car(0))) << "this device decides about collisions of its own car";
    EXPECT_FALSE(Damage::IsAppliedHere(&Car(1))) << "otherwise each device would apply the damage again";
}

TEST_F(OnlineRoundTest, RemoteCarsDieAndRespawnOnlyByTheirOwnDevice)
{
    Health(1).DestroyRootNode(/*isFromNet=*/false);
    Run(0.1f);
    EXPECT_FALSE(Car(1).isDestroyed);
    Health(1).DestroyRootNode(/*isFromNet=*/true);
    Run(0.1f);
    EXPECT_TRUE(Car(1).isDestroyed);

    const Vector3 place{30, 0.1f, 30};
    round->RebornExistedCar(1, place, NoTurn, /*isFromNet=*/false);
    EXPECT_TRUE(Car(1).isDestroyed);
    round->RebornExistedCar(1, place, NoTurn, /*isFromNet=*/true);
    EXPECT_FALSE(Car(1).isDestroyed);
    EXPECT_EQ(Sent(), Lines{});
    round->RebornExistedCar(0, place, NoTurn, /*isFromNet=*/false);
    EXPECT_EQ(Sent(), Lines{"respawn 0"});
}

TEST_F(OnlineRoundTest, BurningBarrelsAreSynchronised)
{
    DamagerRootBarrel& barrel = *Copy(Template("ExplosiveBarrel"), {20, 0, 20}, NoTurn).Get<DamagerRootBarrel>();
    Run(0.1f);
    barrel.DestroyThisObject(true);
    EXPECT_TRUE(barrel.fire->IsActive());
    EXPECT_EQ(Sent(), Lines{"barrelFire"});
}

TEST_F(OnlineRoundTest, BarrelsAreIgnitedOnceAndByTheSamePlayerEverywhere)
{
    const struct
    {
        const char* what;
        float rammed, reported; // s: when our car rams the barrel, and when a remote client reports its fire
        float since;            // s: start of that fire, relative to the report
        int owner;
        Lines sent;
    } fires[] = {{"already burning", 0.3f, 0.1f, -0.1f, 1, {}},
                 {"both at once, ours first", 0.1f, 0.3f, -0.1f, 0, {"barrelFire"}},
                 {"both at once, theirs first", 0.1f, 0.3f, -0.25f, 1, {"barrelFire"}}};
    for (const auto& [what, rammed, reported, since, owner, sent] : fires)
    {
        DamagerRootBarrel& barrel = *Copy(Template("ExplosiveBarrel"), {20, 0, 20}, NoTurn).Get<DamagerRootBarrel>();
        const auto ram = [&] { Damage::SendDamage(60, 0, barrel, DamageType::car); };
        const auto report = [&] { barrel.StartFireFromNetwork(since, 1); };
        Run(std::min(rammed, reported));
        rammed < reported ? ram() : report();
        Run(std::abs(rammed - reported));
        rammed < reported ? report() : ram();
        Run(0.65f);
        EXPECT_EQ(Sent(), sent) << what;
        EXPECT_TRUE(barrel.fire->IsActive()) << what;
        EXPECT_EQ(barrel.explos->owner, owner) << what;
        Run(0.2f);
        EXPECT_FALSE(barrel.fire->IsActive()) << what << ": a second after it was lit";
        barrel.Owner().Destroy();
    }
}

TEST_F(OnlineRoundTest, BlastMinesDamageEachCarOnItsOwnDevice)
{
    for (const int first : {0, 1}) // this car drives onto the mine, the other one is next to it
    {
        MineScript& mine = *ObjectCache::MineSplash({0, 0, 50})->Get<MineScript>();
        mine.damage = 40, mine.lifeTime = 35;
        mine.SetOwner(round->players[2].get());
        Run(0.6f);
        Place(1 - first, {4, 0.1f, 50});
        Place(first, {0, 0.1f, 50});
        Run(0.1f);
        mine.CarEnteredEffect(
            Car(1)); // reported by the remote device; in the first pass both cars trigger the mine at once
        EXPECT_EQ(Health(0).currentHP(), 60) << first;
        EXPECT_EQ(Health(1).currentHP(), 100) << first << ": only its own device applies the damage";
        Place(0, {0, 0.1f, 0}), Place(1, {60, 0.1f, 0}); // repairs both cars
    }
}

TEST_F(OnlineRoundTest, AbilityUsesAndFinishesAreSentOnce)
{
    constexpr int Gatling = 2;
    Use(0, PowerUpType::Buff, 0);
    EXPECT_EQ(Sent(), Lines{"use 2 1"});
    Use(0, PowerUpType::Fire, Gatling);
    Run(0.3f);
    EXPECT_EQ(Sent(), (Lines{"use 0 2", "use 0 2"})) << "a volley of two shots every 0.2 s";

    round->DriverFinishedGame(1, 5, /*isFromNet=*/false);
    EXPECT_EQ(Sent(), Lines{}) << "sent by its own device";
    round->DriverFinishedGame(2, 5, /*isFromNet=*/true);
    EXPECT_EQ(Sent(), Lines{});
    round->DriverFinishedGame(0, 12, /*isFromNet=*/false);
    EXPECT_EQ(Sent(), Lines{"finish 0 12"});
}

TEST_F(OnlineRoundTest, MultiplayerEndsWithTheRound)
{
    EXPECT_TRUE(MultiplayerController::isGlobalMultiplayerMode());
    online.reset();
    EXPECT_FALSE(MultiplayerController::isGlobalMultiplayerMode());
}
