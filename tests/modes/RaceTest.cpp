#include "../multiplayer/NotedRound.h"
#include "ai/AI_Race.h"
#include "ai/Graph.h"
#include "app/AudioSystemManager.h"
#include "combat/Damage.h"
#include "combat/PowerUpsManager.h"
#include "engine/interface/Text.h"
#include "engine/physics/Body.h"
#include "engine/sound/Mixer.h"
#include "flow/LevelRestarter.h"
#include "hud/GUIinGame2.h"
#include "modes/MapInfo.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RaceCheckpoint.h"
#include "modes/RaceMissionController.h"
#include "profile/StatSystem.h"
#include "Rounds.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"
#include <set>

// A ring of 50 m radius, driven clockwise. The finish line is the last of four checkpoints, in the west; cars start
// just before it and drive north.
constexpr float Radius = 50;
static Vector3 OnRing(float degrees, float radius = Radius)
{
    return FromEuler(0, degrees - 90, 0) * Forward * radius;
}

static std::string Ring()
{
    std::string level = "/Map MapInfo checkPoints=[Check0 Check1 Check2 Check3]\n"
                        "/Ground layer=ground MeshCollider points=[-200,0,-200 -200,0,200 200,0,200 200,0,-200] "
                        "corners=[0 1 2 0 2 3]\n";
    const auto put = [&](std::string_view name, float degrees, float radius, std::string_view what)
    {
        const Vector3 at = OnRing(degrees, radius);
        level += Join(name, " position=", at.x, ",0.5,", at.z, " rotation=0,", degrees, ",0 ", what, "\n");
    };
    for (int i = 0; i < 4; ++i)
        put(Join("/Check", i), float(i + 1) * 90, Radius,
            Join("layer=pickups BoxCollider size=30,9,2 trigger=true RaceCheckpoint racePosition=", i));
    for (int i = 0; i < 3; ++i)
        put(Join("/Start", i), -8 - float(i) * 6, Radius + (i % 2 ? 3.f : -3.f), Join("RespawnPoint pos=", i));
    std::string points;
    for (int i = 0; i < 24; ++i)
        points += Join("Way", i, " ");
    level += Join("/Roads Graph points=[", points, "]\n");
    for (int i = 0; i < 24; ++i)
        put(Join("  /Way", i), float(i) * 15, Radius,
            Join("WayPoint parentGraph=Roads myIndex=", i, " outWays=[{bIndex=", (i + 1) % 24, " distance=13}]"));
    return level;
}

struct RaceTest : WithRound
{
    void SetUp() override
    {
        OverrideData("scenes/Ring.txt", Ring());
        OverrideData("templates/Ring.txt",
                     "/RingRace RaceMissionController levelName=Ring timeControl=false rewardMoney=100 rewardXP=80 "
                     "AI_Race AI_Race AI_Race\n"
                     "/Straight =LevelNitroZone BoxCollider size=300,20,300\n"); // covers the whole ring
        WithRound::SetUp();
    }

    static RaceMissionController& StartRace() // up to the green light
    {
        RaceMissionController& race = Start<RaceMissionController>("RingRace");
        race.FirstTap();
        EXPECT_NEAR(RunUntil([&] { return race.IsPlay(); }, 10), 4.1f, 0.05f);
        return race;
    }
    static bool IsOver(const RaceMissionController& race)
    {
        return race.gameState == GameMissionController::GameState::EndGame;
    }
    static void Cross(RaceMissionController& race, int participant, int checkpoint)
    {
        race.CarEnterCheckpoint(*race.players[std::size_t(participant)]->currentCar,
                                *MapInfo::instance()->checkPoints[std::size_t(checkpoint)]);
    }
};

TEST_F(RaceTest, CompletedRacesAreRewardedOnce)
{
    RaceMissionController& race = StartRace();
    ASSERT_EQ(race.players.size(), 3u);
    const int gold = Player().GetGold(), xp = Player().GetRate();
    RaceMissionController::PlayerReciveAI();
    const float time = RunUntil([&] { return IsOver(race); }, 120);
    EXPECT_LT(time, 100);

    ASSERT_EQ(race.resultPlayers.size(), 3u);
    std::set<int> who;
    for (std::size_t i = 0; i < 3; ++i)
    {
        who.insert(race.resultPlayers[i]->index);
        EXPECT_GE(race.resultPlayers[i]->endRaceTime, i ? race.resultPlayers[i - 1]->endRaceTime : 20);
    }
    EXPECT_EQ(who.size(), 3u) << "nobody is listed twice";
    Run(5); // the cars keep driving
    EXPECT_GT(race.pay.GoldSum(), 0);
    EXPECT_EQ(Player().GetGold() - gold, race.pay.GoldSum());
    EXPECT_EQ(Player().GetRate() - xp, race.pay.XPSum());
    EXPECT_FALSE(Player().cariera.isOnGame());
}

TEST_F(RaceTest, OnlineOpponentsStartInAdjacentRows)
{
    RaceMissionController& race = Start<RaceMissionController>("Desert_Race_03");
    const NotedRound online;
    for (int i = 1; i < 3; ++i)
    {
        const Object& ahead = race.GetRespawnForPlayer(i - 1);
        const Vector3 between = ahead.Position() - race.GetRespawnForPlayer(i).Position();
        EXPECT_NEAR(Dot(between, ahead.Forward()), 4, 1) << i;
    }
}

TEST_F(RaceTest, SoundIsOnBeforeTheGreenLight)
{
    AudioSystemManager::InitAudio();
    AudioSystemManager::musicManager->MuteInGame(true); // as in the garage
    Start<RaceMissionController>("RingRace");
    EXPECT_EQ(Mixer::Snapshot(), "allAudio");
}

TEST_F(RaceTest, LastDriverHasTwentySecondsToFinish)
{
    RaceMissionController& race = StartRace();
    RunUntil([&] { return race.resultPlayers.size() == 2; }, 100); // the player doesn't drive
    const float wait = RunUntil([&] { return IsOver(race); }, 60);
    EXPECT_NEAR(wait, 21, 0.5f) << "one second until it is noticed, plus the countdown";
    ASSERT_EQ(race.resultPlayers.size(), 3u);
    EXPECT_TRUE(race.resultPlayers[2]->DNF);
    EXPECT_EQ(race.resultPlayers[2]->index, race.me);
    EXPECT_EQ(race.GetMyFinishPosition(), 2);
    EXPECT_EQ(Player().GetMapRecord("Ring"), 0) << "a race that was not finished sets no record";
}

// Online, a client also reports a finish when the driver's time is up. Without all laps, this doesn't count.
TEST_F(RaceTest, RemoteDriversWithoutAllLapsDidNotFinish)
{
    RaceMissionController& race = StartRace();
    race.DriverFinishedGame(1, 80, /*isFromNet*/ true);
    ASSERT_EQ(race.resultPlayers.size(), 1u);
    EXPECT_TRUE(race.resultPlayers[0]->DNF);
}

TEST_F(RaceTest, LastMomentFinishesCountOnAllClients)
{
    RaceMissionController& race = StartRace();
    const NotedRound online;
    Driver& last = *race.players[2];
    last.isAI = false;
    last.currentCar->SetOn(false);
    for (const int first : {0, 1})
    {
        race.players[std::size_t(first)]->laps = race.GetLaps();
        race.DriverFinishedGame(first, 60, /*isFromNet*/ true);
    }
    Run(23);
    EXPECT_FALSE(race.IsDriverFinished(2)) << "the driver's own client decides, and its message may be on its way";
    last.laps = race.GetLaps();
    race.DriverFinishedGame(2, 81, /*isFromNet*/ true);
    EXPECT_FALSE(race.resultPlayers.back()->DNF);
}

TEST_F(RaceTest, LastDriverKeepsTheCountdownWhenTheOthersLeave)
{
    RaceMissionController& race = StartRace();
    const NotedRound online;
    for (const int first : {1, 2})
    {
        race.players[std::size_t(first)]->laps = race.GetLaps();
        race.DriverFinishedGame(first, 60, /*isFromNet*/ true);
    }
    Run(10);
    for (const int first : {1, 2})
        race.PlayerWasDisconnected(first);
    EXPECT_FALSE(race.IsDriverFinished(race.me));
    race.Me()->laps = race.GetLaps();
    race.DriverFinishedGame(race.me, 71, false);
    EXPECT_FALSE(race.resultPlayers.back()->DNF);
}

TEST_F(RaceTest, CheckpointsCountOnlyInOrder)
{
    RaceMissionController& race = StartRace();
    Driver& driver = *race.Me();
    const struct
    {
        int checkpoint, lap, last;
    } way[] = {{3, 0, 3}, {1, 0, 3}, {0, 0, 0}, {3, 0, 0}, {1, 0, 1}, {1, 0, 1}, {2, 0, 2}, {3, 1, 3}};
    for (const auto& [checkpoint, lap, last] : way)
    {
        Run(0.1f);
        Cross(race, 0, checkpoint);
        EXPECT_EQ(driver.laps, lap) << "at checkpoint " << checkpoint;
        EXPECT_EQ(driver.lastCheckpoint, last) << "at checkpoint " << checkpoint;
    }
    EXPECT_EQ(GUIinGame2::instance->FinalLap->GetText(), "Lap  2");
}

TEST_F(RaceTest, PositionsFollowLapsAndCheckpoints)
{
    RaceMissionController& race = StartRace();
    const auto place = [&](int participant) { return race.GetDriverPos(*race.players[std::size_t(participant)]); };
    for (const auto& driver : race.players)
        driver->currentCar->SetOn(false);
    race.MyCar()->Owner().SetPosition(OnRing(-40));
    race.UpdateIndicator();
    EXPECT_EQ(place(1), 1);
    EXPECT_EQ(place(0), 3) << "last on the grid";
    Cross(race, 2, 3);
    EXPECT_EQ(place(2), 1);
    EXPECT_EQ(place(0), 3);
    Cross(race, 1, 3);
    Cross(race, 0, 3);
    EXPECT_EQ(place(2), 1) << "positions change only at checkpoints";
    Run(0.1f);
    Cross(race, 1, 0);
    EXPECT_EQ(place(1), 1);
    EXPECT_EQ(place(2), 2);
    EXPECT_EQ(place(0), 3);
    EXPECT_TRUE(race.GetRacersSortedByPosition().back() == race.players[1].get())
        << "its last checkpoint has the lowest number";

    // Online, the message of the driver who was first may arrive second.
    race.DriverAddCheckpoint(0, 0, 30.2f, /*isFromNet*/ false);
    race.DriverAddCheckpoint(2, 0, 30.1f, /*isFromNet*/ true);
    EXPECT_EQ(place(2), 2);
    EXPECT_EQ(place(0), 3);

    const Driver &slow = *race.players[0], &fast = *race.players[1];
    slow.currentCar->DirectCarParamSet(20, 9, 0.5f), fast.currentCar->DirectCarParamSet(25, 8, 0.5f);
    EXPECT_TRUE(RaceMissionController::SortBySpeed(fast, slow));
    slow.currentCar->DirectCarParamSet(25, 9, 0.5f);
    EXPECT_FALSE(RaceMissionController::SortBySpeed(fast, slow)) << "the same speed, but a stronger motor";
    race.players[2]->currentCar->DirectCarParamSet(20, 9, 0.5f);
    race.SetCollectiveSpeed();
    EXPECT_EQ(place(0), 1);
    EXPECT_EQ(place(1), 2);
}

TEST_F(RaceTest, OvertakingIsShownBeforeTheNextCheckpoint)
{
    RaceMissionController& race = StartRace();
    for (int i = 0; i < 3; ++i)
    {
        race.players[std::size_t(i)]->currentCar->SetOn(false);
        Run(0.1f);
        Cross(race, i, 3);
    }
    const auto shown = [&](float mine, float others)
    {
        for (const auto& driver : race.players)
            driver->currentCar->Owner().SetPosition(
                OnRing(driver->index == race.me ? mine : others + float(driver->index)));
        Run(0.05f);
        return Join(GUIinGame2::instance->positionText->GetText().substr(3, 1),
                    race.LeadingCar() == race.MyCar() ? " leads" : "");
    };
    EXPECT_EQ(shown(20, 40), "3");
    EXPECT_EQ(shown(60, 40), "1 leads");
    EXPECT_EQ(shown(60, 59), "1 leads") << "side by side";
    EXPECT_EQ(shown(60, 70), "3");
    EXPECT_EQ(race.GetDriverPos(*race.Me()), 1) << "the position that counts changes only at checkpoints";
}

TEST_F(RaceTest, SimultaneousFinishesHaveTheSameOrderOnAllClients)
{
    RaceMissionController& race = StartRace();
    const NotedRound online;
    for (const int finisher : {2, 1})
    {
        race.players[std::size_t(finisher)]->laps = race.GetLaps();
        race.DriverFinishedGame(finisher, 60, /*isFromNet*/ true);
    }
    EXPECT_EQ(race.resultPlayers.front()->index, 1) << "otherwise both would be rewarded as the winner";
}

// The opponent's result arrives once the connection is back, and may be the better one.
TEST_F(RaceTest, RewardsWaitForOpponentsWithALostConnection)
{
    RaceMissionController& race = StartRace();
    const NotedRound online;
    NetPlayer rival;
    rival.lastUpdateLocalTimestamp = 1; // ms: long ago
    for (const int other : {1, 2})
        race.players[std::size_t(other)]->isAI = false;
    race.players[1]->netPlayer = rival;
    int paid = -1;
    race.onEndGame.Add(&race, [&] { paid = race.GetMyFinishPosition(); });
    race.Me()->laps = race.GetLaps();
    race.DriverFinishedGame(race.me, 60, false);
    race.SettleResult(*race.Me());
    Run(4);
    EXPECT_EQ(paid, -1);
    rival.lastUpdateLocalTimestamp = Vek::TimeInfo::LocalTimestamp();
    Run(0.2f);
    race.players[1]->laps = race.GetLaps();
    race.DriverFinishedGame(1, 59, /*isFromNet*/ true);
    Run(1);
    EXPECT_EQ(paid, 1);
}

TEST_F(RaceTest, CarsRespawnAtTheirLastCheckpoint)
{
    RaceMissionController& race = StartRace();
    Cross(race, 0, 3);
    Run(0.1f);
    Cross(race, 0, 0);
    CarScript& car = *race.MyCar();
    race.RespawnCar(car);
    EXPECT_LT(Distance(car.Owner().Position(), OnRing(90)), 0.5f);
    EXPECT_NEAR(car.Owner().Yaw(), 90, 0.1f);
    EXPECT_EQ(race.MyCar(), &car) << "the same car";
}

TEST_F(RaceTest, WrecksCanRollThroughACheckpoint)
{
    RaceMissionController& race = StartRace();
    Cross(race, 0, 3);
    CarScript& car = *race.MyCar();
    car.NetRespawnSync(OnRing(75) + Up, FromEuler(0, 75, 0));
    car.cachedRigidBody()->SetVelocity(FromEuler(0, 80, 0) * Forward * 20.f);
    car.InstantSelfKill(DamageType::car, false);
    Run(1.2f);
    EXPECT_EQ(race.Me()->lastCheckpoint, 0) << "the car would respawn far behind its wreck";
}

TEST_F(RaceTest, BotsFacingBackwardsAreReset)
{
    RaceMissionController& race = StartRace();
    RunUntil([&] { return race.players[1]->lastCheckpoint == 0; }, 20);
    CarScript& car = *race.players[1]->currentCar;
    car.myAi->SetOn(false);                    // doesn't steer any more
    race.players[2]->currentCar->SetOn(false); // would push the other bot
    race.players[2]->currentCar->cachedRigidBody()->SetVelocity({0, 0, 0});
    car.NetRespawnSync(OnRing(120) + Up, FromEuler(0, 300, 0));
    car.SetInput(false, false, 0);
    car.cachedRigidBody()->SetVelocity({0, 0, 0});
    Run(3);
    EXPECT_NEAR(car.Owner().Yaw(), 300, 30) << "bots get time to turn around on their own";
    Run(1.2f);
    EXPECT_LT(Distance(car.Owner().Position(), OnRing(90)), 5);
    EXPECT_NEAR(car.Owner().Yaw(), 90, 10);
}

TEST_F(RaceTest, BotsAheadTakeTheOutsideLineAndThoseBehindTheInside)
{
    RaceMissionController& race = StartRace();
    for (const int bot : {1, 2})
        dynamic_cast<AI_Race&>(*race.players[std::size_t(bot)]->currentCar->myAi).onStartDumpTime = 0;
    Frame();
    for (const int driver : {1, race.me, 2})
        Cross(race, driver, 3);
    const WayPoint& point = *World::FindOne<Graph>()->Point(10);
    const auto radius = [&](int bot, float apart) // metres
    {
        CarScript& car = *race.players[std::size_t(bot)]->currentCar;
        car.Owner().SetPosition(race.MyCar()->Owner().Position() + Forward * apart);
        return Length(Flat(car.myAi->Passing(point)));
    };
    EXPECT_GT(radius(1, 40), Radius + 3);
    EXPECT_LT(radius(2, 40), Radius - 3);
    EXPECT_NEAR(radius(1, 3), Radius, 0.5f) << "bots next to the player use the normal line";
    RaceMissionController::PlayerReciveAI();
    EXPECT_NEAR(radius(race.me, 0), Radius, 0.1f) << "the autopilot uses the normal line";
}

TEST_F(RaceTest, OneBotWaitsForTheLastPlayer)
{
    RaceMissionController& race = StartRace();
    const auto car = [&](int i) -> CarScript& { return *race.players[std::size_t(i)]->currentCar; };
    const auto pace = [&](int i) { return car(i).myAi->ease; };
    const auto isFar = [&](int i)
    { return Distance(race.MyCar()->Owner().Position(), car(i).Owner().Position()) > 80; };
    RunUntil([&] { return isFar(1) && isFar(2) && race.GetDriverPos(*race.Me()) == 3; },
             20); // the player doesn't drive
    Run(0.1f);
    const int next = race.GetRacers()[1]->index;
    EXPECT_LT(pace(next), 0.75f);
    EXPECT_EQ(pace(3 - next), 1) << "the leader doesn't slow down";

    const auto follow = [&]
    {
        race.MyCar()->Owner().SetPosition(car(next).Owner().Position() - car(next).Owner().Forward() * 8.f);
        return pace(next) == 1;
    };
    follow();
    MapInfo::instance()->mainCamera->ResetPosiotion();
    const float time = RunUntil(follow, 8);
    EXPECT_LT(time, 7) << "the player can see the bot now";
    EXPECT_GT(time, 2) << "a sudden change would be visible";
}

TEST_F(RaceTest, BotsDoNotWaitForInactiveOrLappedPlayers)
{
    RaceMissionController& race = StartRace();
    const auto isWaiting = [&]
    {
        return std::ranges::any_of(race.players, [](const auto& one)
                                   { return one->currentCar->myAi && one->currentCar->myAi->ease < 0.6f; });
    };
    const auto drive = [&] // on the spot, far from the others
    {
        race.MyCar()->Owner().SetPosition({150, 0.5f, 150});
        race.MyCar()->cachedRigidBody()->SetVelocity({9, 0, 0});
        return false;
    };
    RunUntil(isWaiting, 10);
    EXPECT_LT(RunUntil([&] { return !isWaiting(); }, 12), 11);
    RunUntil(drive, 0.2f);
    EXPECT_TRUE(isWaiting()) << "the player has started to drive";
    for (const auto& driver : race.players)
        driver->laps += driver->isAI;
    RunUntil(drive, 3);
    EXPECT_FALSE(isWaiting());
}

TEST_F(RaceTest, WrongWaySignIsShownBetweenCheckpoints)
{
    RaceMissionController& race = StartRace();
    CarScript& car = *race.MyCar();
    const Object& sign = *GUIinGame2::instance->wrongWayObject;
    const auto drive = [&](float heading)
    {
        car.NetRespawnSync(OnRing(20), Turn(heading, Up));
        car.CarReborn(/*withoutInvul*/ true); // otherwise the wheels would treat the teleport as a slide
        car.cachedRigidBody()->SetVelocity(car.Owner().Forward() * 12.f);
        Run(1);
    };
    drive(20);
    EXPECT_FALSE(sign.IsActive());
    drive(200);
    EXPECT_TRUE(sign.IsActive());
    drive(20);
    EXPECT_FALSE(sign.IsActive());
}

TEST_F(RaceTest, WrongWaySignStaysAfterACheckpointPassedBackwards)
{
    RaceMissionController& race = StartRace();
    CarScript& car = *race.MyCar();
    for (int checkpoint = 0; checkpoint < 3; ++checkpoint)
        Run(0.1f), Cross(race, race.me, checkpoint);
    car.Owner().SetPose(OnRing(150), Turn(330, Up));
    car.cachedRigidBody()->SetVelocity(car.Owner().Forward() * 12.f);
    Cross(race, race.me, 1);
    Run(0.5f);
    EXPECT_TRUE(GUIinGame2::instance->wrongWayObject->IsActive());
}

TEST_F(RaceTest, BotsBehindTheLeaderUseNitroOnStraights)
{
    RaceMissionController& race = StartRace();
    Run(12); // weapons are enabled, and the player hasn't started to drive
    Driver& second = *race.GetRacers()[1];
    ASSERT_TRUE(second.isAI);
    const auto whoUsesIt = [&]
    {
        for (const auto& driver : race.players)
            driver->powerups->ReloadAbilityToMax(2), driver->powerups->powerups[2]->delay = 0;
        Object& zone = Copy(Template("Straight"));
        Run(0.1f);
        zone.Destroy();
        std::string who;
        for (const auto& driver : race.players)
            if (driver->powerups->powerups[2]->delay > 0)
                who += Join(driver->index);
        return who;
    };
    EXPECT_EQ(whoUsesIt(), Join(second.index)) << "neither the player nor the leader";
    for (const char* when : {"drives", "has driven"})
    {
        PlayerInputReciver::instance->Autopilot();
        Run(0.5f);
        ASSERT_EQ(race.GetRacers()[1], &second);
        EXPECT_EQ(whoUsesIt(), Join(second.index)) << "nor the player whose autopilot " << when;
    }
    second.laps = race.GetLaps() - 1;
    EXPECT_EQ(whoUsesIt(), "") << "nor anyone on the last lap";
}

TEST_F(RaceTest, RacesCanBeRestarted)
{
    RaceMissionController& race = StartRace();
    RaceMissionController::PlayerReciveAI();
    RunUntil([&] { return IsOver(race); }, 120);
    int objects = 0; // after the second race: which objects the first one creates can depend on its fights
    for (int i = 0; i < 3; ++i)
    {
        race.RestartLevel();
        RunUntil([&] { return race.Me() && race.Me()->readyForStart; }, 5);
        race.FirstTap();
        RunUntil([&] { return race.IsPlay(); }, 10);
        ASSERT_EQ(race.players.size(), 3u);
        EXPECT_TRUE(race.resultPlayers.empty());
        EXPECT_LT(race.gamePlayeTime(), 0.1f);
        RaceMissionController::PlayerReciveAI();
        RunUntil([&] { return IsOver(race); }, 120);
        EXPECT_EQ(race.resultPlayers.size(), 3u);
        if (i == 0)
            objects = World::ObjectCount();
    }
    constexpr int dropped = 2; // for example a puddle, which isn't pooled
    EXPECT_LE(World::ObjectCount(), objects + dropped) << "objects of earlier rounds are removed";
}

TEST_F(RaceTest, RaceTimeIsSetIfAllOthersLeaveBeforeACheckpoint)
{
    RaceMissionController& race = StartRace();
    Run(0.5f);
    race.InstantEndGame();
    EXPECT_NEAR(race.Me()->endRaceTime, 0.5f, 0.1f);
}

TEST_F(RaceTest, RacesCanBeRestartedFromTheResults)
{
    RaceMissionController& race = StartRace();
    const auto pace = [&race] { return race.Owner().Get<AI_Deathmatch>()->botFavoriteSpeedMin; };
    const float before = pace();
    race.DriverFinishedGame(1, 50, false);
    race.DriverFinishedGame(race.me, 60, false);
    const int errors = LoggedErrors();
    race.Owner().Add<LevelRestarter>().Launch(race);
    RunUntil([&] { return race.resultPlayers.empty() && race.Me() && race.Me()->readyForStart; }, 20);
    EXPECT_EQ(race.players.size(), 3u);
    EXPECT_TRUE(race.MyCar());
    EXPECT_TRUE(race.isWaitForTapBriffing);
    EXPECT_LT(pace(), before) << "the opponents adapt to the defeat";
    EXPECT_EQ(LoggedErrors(), errors);
}

TEST_F(RaceTest, EndedRoundsLeaveNoObjectsBehind)
{
    int left = 0;
    for (int i = 0; i < 4; ++i)
    {
        RaceMissionController& race = StartRace();
        Run(3);
        race.EndGame(true);
        World::Load("drOMvex_test_empty");
        Run(0.1f);
        EXPECT_FALSE(GameMissionController::Instance());
        EXPECT_FALSE(RoundView::Now().IsRound());
        if (i == 0)
            left = World::ObjectCount();
        EXPECT_EQ(World::ObjectCount(), left);
    }
}

// ------------------------------------------------------------------------------------------------------------ rewards
struct RewardTest : RaceTest
{
    static void Finish(RaceMissionController& race, int place) // the player finishes behind this many bots
    {
        for (int bot = 1; bot <= place; ++bot)
            race.DriverFinishedGame(bot, float(bot), false);
        race.DriverFinishedGame(race.me, 100, false);
    }
};

TEST_F(RewardTest, RewardsDependOnTheFinishingPosition)
{
    const struct
    {
        int place, gold, xp, box;
        bool isTrophyWon;
    } places[] = {{0, 100, 80, 1, true}, {1, 50, 40, 0, true}, {2, 20, 20, 0, true}}; // 25 gold are rounded to 20
    for (const auto& expected : places)
    {
        Restart();
        Player().cariera.CompleteAllTutorials();
        RaceMissionController& race = StartRace();
        race.rewardMoney = 100, race.rewardXP = 80;
        Finish(race, expected.place);
        EXPECT_EQ(race.GetMyFinishPosition(), expected.place);
        EXPECT_EQ(race.GetRewardGold(), expected.gold);
        EXPECT_EQ(race.GetRewardXP(), expected.xp);
        EXPECT_EQ(race.recivedLootBox, expected.box);
        EXPECT_EQ(race.trophiesGet > 0, expected.isTrophyWon);
        race.EndGame(true);
    }
}

TEST_F(RewardTest, RecordsRequireAllLapsOutsideTheCampaign)
{
    const struct
    {
        int laps, cup, record; // ms
    } races[] = {
        {1, -1, 0}, {2, -1, 0}, {3, 0, 0}, {3, -1, 100'000}}; // a tutorial, an online vote, the campaign, a normal race
    for (const auto& [laps, cup, record] : races)
    {
        RaceMissionController& race = Start<RaceMissionController>("Desert_Race_03");
        race.SetCustomLaps(laps);
        race.settings = std::make_shared<PreloaderMapSet>(Template<GameMissionController>("Desert_Race_03"));
        race.settings->SetCampain(cup, cup, cup);
        race.Me()->laps = laps;
        Finish(race, 0);
        EXPECT_EQ(Player().GetMapRecord("Desert_Race_03"), record) << laps << " laps, cup " << cup;
        race.EndGame(true);
    }
}

TEST_F(RewardTest, LapCountComesFromTheMapTable)
{
    int& laps = const_cast<int&>(MapsHolderData::instance().Find("Desert_Race_03")->laps);
    const int usual = std::exchange(laps, 5);
    const RaceMissionController& race = Start<RaceMissionController>("Desert_Race_03");
    laps = usual;
    EXPECT_EQ(race.GetLaps(), 5);
}

TEST_F(RewardTest, DoublingRewardsDoesNotChangeTrophies)
{
    RaceMissionController& race = StartRace();
    Player().cariera.UseDefaultSettings(); // a tutorial race
    Player().cariera.SaveTutorialProgress();
    Player().cariera.SetTrophys({500, 500, 10, 5});
    race.players.push_back(std::make_unique<Driver>("late")); // the fifth position wins no trophies
    race.players.push_back(std::make_unique<Driver>("later"));
    race.players[3]->index = 3, race.players[4]->index = 4;
    const int gold = Player().GetGold();
    Finish(race, 4);
    const int trophies = Player().cariera.trophies();
    EXPECT_LT(trophies, 500);
    EXPECT_EQ(Player().GetGold() - gold, race.pay.GoldSum());
    race.ReciveRewardsOnlyItems();
    const int doubled = gold + 2 * race.pay.GoldSum();
    EXPECT_EQ(Player().GetGold(), doubled);
    EXPECT_EQ(Player().cariera.trophies(), trophies);
    race.players.resize(3); // they have no cars
    Frame();
    Restart();
    EXPECT_EQ(Player().GetGold(), doubled) << "saved even between two tutorials";
}

TEST_F(RewardTest, ShownRewardsMatchCreditedOnesDespiteLaterKnockOuts)
{
    RaceMissionController& race = StartRace();
    const int gold = Player().GetGold(), xp = Player().GetRate();
    race.DriverKillDriver(race.me, 1, DamageType::rocket, 0, false);
    Finish(race, 0);
    race.DriverKillDriver(race.me, 2, DamageType::rocket, 0, false);
    EXPECT_GT(race.GetRewardGoldBonus(), 0);
    EXPECT_EQ(Player().GetGold() - gold, race.pay.GoldSum());
    EXPECT_EQ(Player().GetRate() - xp, race.pay.XPSum());
}

TEST_F(RaceTest, WinsCountOnceEvenIfOthersLeaveTheResults)
{
    RaceMissionController& race = StartRace();
    Run(1);
    race.DriverFinishedGame(race.me, 60, false);
    Run(3);
    for (int i = 0; i < int(race.players.size()); ++i)
        if (i != race.me)
            race.PlayerWasDisconnected(i);
    Run(2);
    EXPECT_EQ(StatSystem::GetInt(StatisticKeys::WinRaces), 1);
    EXPECT_EQ(StatSystem::GetFloat(StatisticKeys::RaceTime), 60);
}

TEST_F(RaceTest, WinsCountBeforeTheOtherPlayersHaveFinished)
{
    RaceMissionController& race = StartRace();
    const NotedRound online;
    for (const auto& driver : race.players)
        driver->isAI = false;
    race.DriverFinishedGame(race.me, 60, false);
    race.SettleResult(*race.Me());
    Run(3);
    EXPECT_FALSE(IsOver(race));
    EXPECT_EQ(StatSystem::GetInt(StatisticKeys::WinRaces), 1);
    EXPECT_EQ(StatSystem::GetFloat(StatisticKeys::RaceTime), 60);
}
