#include "../multiplayer/NotedRound.h"
#include "../Person.h"
#include "../trials/HuntTrial.h"
#include "ai/AI_Deathmatch.h"
#include "ai/Graph.h"
#include "app/Constants.h"
#include "app/LaunchOptions.h"
#include "combat/DamagerRootNode.h"
#include "combat/PowerUpsManager.h"
#include "engine/app/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Interface.h"
#include "engine/physics/Body.h"
#include "engine/storage/Preferences.h"
#include "hud/GUIinGame2.h"
#include "modes/MapInfo.h"
#include "modes/RespawnPoint.h"
#include "modes/TreasureHuntDropPlace.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "multiplayer/ModeActions.h"
#include "Rounds.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"
#include <ctime>

struct HuntTest : WithRound
{
    void SetUp() override
    {
        WithRound::SetUp();
        hunt = Start<TreasureHuntGameController>("Desert_Hunt_00");
        hunt->FirstTap();
        RunUntil([&] { return hunt->IsPlay(); }, 10);
        ASSERT_TRUE(hunt->IsPlay());
        treasure = hunt->treasure;
    }
    void KeepBotsAway()
    {
        for (const auto& driver : hunt->players)
            if (driver->isAI)
                Put(*driver, {0, 200 + 20 * float(driver->index), 0}, /*frozen*/ true);
    }
    static void Put(const Driver& driver, Vector3 place, bool frozen = false)
    {
        Body& body = *driver.currentCar->cachedRigidBody();
        body.SetKinematic(frozen);
        driver.currentCar->Owner().SetPose(place, NoTurn);
        body.SetVelocity({0, 0, 0});
    }
    Driver& Bot(int index) { return *hunt->players[std::size_t(index)]; }
    Ref<TreasureHuntGameController> hunt;
    Ref<TreasureHuntItem> treasure;
};

TEST_F(HuntTest, RemoteClientsCannotDropTreasuresOutOfReach)
{
    using namespace Dromvex::Network;
    for (const auto& [x, falls] : {std::pair{20.f, true}, {990.f, false}})
    {
        HuntingSpawnParam spawn;
        spawn.PointX.SetValue(x), spawn.PointY.SetValue(0), spawn.PointZ.SetValue(0), spawn.RespawnId.SetValue(2);
        treasure->Hide();
        HandleHuntingSpawn(*hunt, spawn);
        EXPECT_EQ(treasure->IsMeteorMode(), falls) << x;
    }
}

TEST_F(HuntTest, RespawnedCarsHaveFreeGroundAhead)
{
    CarScript& car = *hunt->MyCar();
    for (const auto& driver : hunt->players)
        driver->currentCar->Owner().SetActive(driver->currentCar == &car);
    for (const Vector3 there :
         {Vector3(0), Vector3(20, 0, 0), Vector3(0, 0, 20), Vector3(-20, 0, 0), Vector3(0, 0, -20)})
        for (const Ref<Object>& place : MapInfo::instance()->respawns)
        {
            treasure->Owner().SetPosition(there);
            car.NetRespawnSync(place->Position() + Up, hunt->respawnRotation(*place));
            car.cachedRigidBody()->SetVelocity(car.Owner().Forward() * 18.f);
            Run(1);
            EXPECT_GT(Distance(car.Owner().Position(), place->Position()), 12.8f)
                << place->Position().x << ", " << place->Position().z << ", treasure at " << there.x << ", " << there.z;
        }
}

TEST_F(HuntTest, BotsFireAtThePlayerAtTheFirstChance)
{
    KeepBotsAway();
    Put(Bot(1), {0, 0.3f, 0});
    Put(*hunt->Me(), {0, 0.3f, 20});
    hunt->MyCar()->cachedRigidBody()->SetVelocity({10, 0, 0});
    AI_Deathmatch& hunter = *Bot(1).currentCar->myAi;
    hunter.abilitysRandom = 1, hunter.timeAbilitysUse = 0; // checks for targets every 0.1 s
    PowerUpsManager::PowerUp& gun = *Bot(1).powerups->powerups[0];
    gun.count = 0;
    for (float t = 0; t < 3; t += 0.02f)
        hunter.CheckAbilitysUse();
    gun.count = 1, gun.delay = 0;
    for (float t = 0; t < 0.15f; t += 0.02f)
        hunter.CheckAbilitysUse();
    EXPECT_EQ(gun.count, 0) << "at the first chance";
}

TEST_F(HuntTest, TreasureIsDroppedCollectedAndBroughtHome)
{
    KeepBotsAway();
    CameraCar::current->duelHeight = 0; // the camera doesn't widen its view for bots
    CameraCar::current->ResetPosiotion();
    hunt->SetCurrentDropPlace(-1); // each treasure gets a new destination
    EXPECT_NEAR(RunUntil([&] { return treasure->IsMeteorMode(); }, 10), 3, 0.1f);
    const Vector3 place = treasure->Owner().Position();
    EXPECT_GT(Length(place), 10) << "the first treasure never falls in the middle";
    Put(*hunt->Me(), place + Vector3(0, 0.3f, 7));
    Run(1);
    EXPECT_TRUE(Interface::FindShown("landing/plate/Count"));
    Put(*hunt->Me(), place + Vector3(11.4f, 0.3f, -7.2f));
    Run(0.5f);
    EXPECT_FALSE(Interface::FindShown("landing/plate/Count")) << "it would stick out from under the position display";
    Put(*hunt->Me(), place + Vector3(0, 0.3f, 1));
    EXPECT_FALSE(treasure->ownerCar) << "the treasure is still falling";
    Run(0.5f);
    EXPECT_FALSE(Interface::FindShown("landing/plate/Count")) << "it would cover the car";
    Put(*hunt->Me(), place + Vector3(0, 0.3f, 9)); // outside the blast
    EXPECT_NEAR(RunUntil([&] { return treasure->IsOnMap(); }, 10), TreasureHuntItem::dropDeleyTime, 0.1f);
    EXPECT_TRUE(Interface::FindShown("MapTreasure/Crystal"));
    Put(*hunt->Me(), place + Vector3(0, 0.3f, 1));
    Run(0.1f);
    ASSERT_TRUE(treasure->ownerCar == hunt->MyCar());
    EXPECT_TRUE(Interface::FindShown("MapDropPlace/Wanted"));

    TreasureHuntDropPlace& home = *hunt->CurrentDropPlace();
    EXPECT_TRUE(home.Owner().IsActive());
    Put(*hunt->Me(), home.myPosition() + Vector3(0, 0.3f, 0));
    Run(0.1f);
    EXPECT_EQ(hunt->Me()->laps, 1);
    EXPECT_FALSE(treasure->ownerCar || home.Owner().IsActive());
    EXPECT_NEAR(RunUntil([&] { return treasure->IsMeteorMode(); }, 10), 3, 0.1f);
    EXPECT_NE(treasure->Owner().Position(), place);
}

TEST_F(HuntTest, LeavingTheRoundStopsTheFallingTreasure)
{
    RunUntil([&] { return treasure->IsMeteorMode(); }, 10);
    hunt->DestroyGMC();
    Run(TreasureHuntItem::dropDeleyTime + 2 + 0.1f); // the level stays loaded for a moment
    EXPECT_TRUE(treasure && !treasure->IsOnMap());
}

TEST_F(HuntTest, RammingTheCarrierTakesTheTreasure)
{
    KeepBotsAway();
    hunt->DropTreasure({0, 0, 0});
    treasure->Buff(*Bot(1).currentCar);
    hunt->TryToChange(Bot(1), Bot(2)); // too soon
    Run(1.4f);
    EXPECT_TRUE(treasure->ownerCar == Bot(1).currentCar);
    Run(0.2f);
    hunt->TryToChange(Bot(3), Bot(2)); // doesn't have the treasure
    hunt->TryToChange(Bot(1), Bot(2));
    hunt->TryToChange(Bot(1), Bot(3)); // in the same frame: the last change counts
    Run(0.05f);
    EXPECT_TRUE(treasure->ownerCar == Bot(3).currentCar);
}

TEST_F(HuntTest, DestroyedAndLeavingCarriersDropTheTreasure)
{
    KeepBotsAway();
    const std::vector<std::pair<const char*, std::function<void(CarScript&)>>> ends = {
        {"shot", [](CarScript& car) { car.GetRootNode()->DestroyRootNode(false); }},
        {"left", [](CarScript& car) { car.Owner().Destroy(); }},
    };
    int bot = 1;
    for (const auto& [how, end] : ends)
    {
        Put(*hunt->Me(), {-20, 0.3f, -10});
        CarScript& carrier = *Bot(bot++).currentCar;
        hunt->DropTreasure({0, 0, 0});
        treasure->Buff(carrier);
        carrier.Owner().SetPosition({12, 1, 17});
        Run(0.1f);
        end(carrier);
        Run(0.2f);
        ASSERT_TRUE(treasure && treasure->IsOnMap()) << how;
        const Vector3 place = treasure->Owner().Position();
        const Graph& roads = *World::FindOne<Graph>();
        EXPECT_EQ(place, roads.Point(roads.FindClosestPoint(place))->Owner().Position()) << how;
        Put(*hunt->Me(), place + Vector3(0, 0.3f, 0)); // picks up the treasure
        Run(0.1f);
        EXPECT_TRUE(treasure->ownerCar == hunt->MyCar()) << how;
    }
}

// Long frames are shortened, so the frame times of a round can add up to less than the real time.
TEST_F(HuntTest, OnlineHuntsUseTheSharedClock)
{
    NotedRound online;
    hunt->SetServerStartTime(Vek::TimeInfo::GlobalTimestamp() - 100'000);
    Run(0.1f);
    EXPECT_NEAR(hunt->gameTime.Value(), hunt->maxGameTime - 100, 1);
}

TEST_F(HuntTest, LastTreasureEndsTheHunt)
{
    KeepBotsAway();
    hunt->gameTime.SetValue(0);
    Run(12);
    EXPECT_TRUE(hunt->IsPlay()) << "a treasure is still in play";
    const int gold = Player().GetGold();
    Bot(2).laps = 1, Bot(2).LvlKill = 1;
    Bot(3).laps = 1, Bot(3).LvlKill = 1, Bot(3).LvlDeath = 1;
    Bot(4).laps = 1; // the same as the player; ties are sorted by index
    treasure->Buff(*hunt->MyCar());
    hunt->CarCollectTreasure(*hunt->MyCar());
    Run(0.1f);
    ASSERT_EQ(hunt->gameState, GameMissionController::GameState::EndGame);
    std::vector<int> order;
    for (const auto& result : hunt->resultPlayers)
        order.push_back(result->index);
    EXPECT_EQ(order, (std::vector{2, 3, 0, 4, 1, 5}));
    EXPECT_EQ(hunt->GetMyFinishPosition(), 2);
    EXPECT_GE(Player().GetGold() - gold, Constants::instance().TreasureGoldRewardPoints);
    EXPECT_EQ(Player().GetMapRecord("Desert_Hunt_00"), 1);
    hunt->maxGameTime = 300;
    EXPECT_EQ(hunt->GetMapRecord(), Mode::NoRecord) << "longer hunts, chosen by vote, set no record";
    Run(5);
    EXPECT_FALSE(treasure->IsMeteorMode());
}

TEST_F(HuntTest, WinningCompletesAllHuntMissions)
{
    std::vector<const TaskItemSubMission*> missions;
    for (const char* key : {"FinishHunt", "WinHunt", "KillOneHunt", "CollectMeteorites", "CollectMeteorites_oneHunt"})
    {
        TaskItemSubMission& mission = hunt->Owner().Add<TaskItemSubMission>();
        mission.InitWithValues(key, 1, 0, 0, -1, false);
        MissionManager::instance().AddContractTask(mission);
        missions.push_back(&mission);
    }
    KeepBotsAway();
    hunt->gameTime.SetValue(0);
    hunt->Me()->LvlKill = 1;
    treasure->Buff(*hunt->MyCar());
    hunt->CarCollectTreasure(*hunt->MyCar());
    Run(0.1f);
    for (const TaskItemSubMission* mission : missions)
        EXPECT_TRUE(mission->IsCompleted()) << mission->primaryTaskKey();
}

TEST_F(HuntTest, TiesHaveTheSameOrderOnAllClients)
{
    const NotedRound online;
    for (const int finisher : {3, 1, 2})
        hunt->DriverFinishedGame(finisher, 4, /*isFromNet*/ true);
    for (int place = 0; place < 3; ++place)
        EXPECT_EQ(hunt->resultPlayers.at(std::size_t(place))->index, place + 1);
}

TEST_F(HuntTest, RewardsWaitForTheResultsOfAllPlayers)
{
    const NotedRound online;
    for (const auto& driver : hunt->players)
        NotedRound::TakePart(*driver->currentCar, driver->index == hunt->me);
    const int gold = Player().GetGold();
    hunt->SettleResult(*hunt->Me());
    hunt->EndGameLocaly();
    Run(1.5f); // the results of the other players arrive late
    for (const auto& driver : hunt->players)
        if (driver->index != hunt->me)
            hunt->DriverFinishedGame(driver->index, 1, /*isFromNet*/ true);
    Run(1);
    EXPECT_EQ(hunt->GetMyFinishPosition(), 5);
    EXPECT_EQ(hunt->wonLootBox, -1) << "must not be rewarded as the winner";
    EXPECT_GT(Player().GetGold(), gold);
}

// The carrier's client reports a catch. The message can arrive before the treasure has landed here, or after a death.
TEST_F(HuntTest, CatchesReportedTooEarlyOrTooLateAreHandled)
{
    KeepBotsAway();
    RunUntil([&] { return treasure->IsMeteorMode(); }, 10);
    ASSERT_TRUE(treasure->IsMeteorMode());
    NotedRound online;
    for (const auto& driver : hunt->players)
        NotedRound::TakePart(*driver->currentCar, driver->index == hunt->me);
    hunt->CarCatchedTreasure(*Bot(1).currentCar, 0, /*isFromNet*/ true);
    EXPECT_TRUE(treasure->ownerCar == Bot(1).currentCar) << "it has landed earlier on the carrier's client";

    hunt->MyCar()->GetRootNode()->DestroyRootNode(false);
    Run(0.1f);
    online.sent.clear();
    treasure->ApplyOwnerDriver(*hunt->Me(), /*isFromServer*/ true);
    Run(0.1f);
    EXPECT_TRUE(treasure->IsOnMap());
    EXPECT_EQ(online.sent, std::vector<std::string>{"treasure dropped"}) << "otherwise nobody could catch it any more";
}

TEST_F(HuntTest, InvalidDropPlacesAreIgnored)
{
    hunt->DropTreasure({0, 0, 0});
    for (const int place : {-1, 4, 1 << 30})
    {
        hunt->CarCatchedTreasure(*Bot(1).currentCar, place, /*isFromNet*/ true);
        hunt->SetCurrentDropPlace(place);
        EXPECT_EQ(hunt->CurrentDropPlace(), nullptr);
    }
    EXPECT_FALSE(treasure->ownerCar);
}

struct ComicsTest : WithRound
{
    Person person;
};

TEST_F(ComicsTest, TutorialPagesAreShownOnlyOnce)
{
    ::Screen::width = 1280, ::Screen::height = 720;
    launchOptions.tutorialsDone = false;
    Files::SetPrivateFolder("");
    Restart(); // has not seen the tutorial yet
    for (const bool isFirst : {true, false})
    {
        TreasureHuntGameController& hunt = Start<TreasureHuntGameController>("Desert_Hunt_00");
        EXPECT_EQ(person.Sees("Tutorial_Hunt/Next"), isFirst);
        if (isFirst)
        {
            Run(12);
            EXPECT_TRUE(hunt.isWaitForTapBriffing) << "the round waits behind the tutorial";
            person.Tap("Tutorial_Hunt/Next");
            EXPECT_TRUE(person.Sees("Pages/Two/Words") && !person.Sees("Pages/Three"));
            person.Press(Key::Enter);
            person.Wait(0.3f);
            person.Press(Key::PadButton0);
            person.Wait(0.3f);
            EXPECT_FALSE(person.Sees("Tutorial_Hunt"));
        }
        hunt.PreFirstTap();
        EXPECT_LT(RunUntil([&] { return hunt.IsPlay(); }, 20), 10);
        hunt.EndGame(true);
        World::Unload("Desert_Hunt_00");
        Frame();
    }
}

TEST_F(HuntTest, SteeringAloneFreesCarsFromObstacles)
{
    Preferences::SetInt("prefKeyControllType", 1); // arrow buttons with automatic gas, the default for new players
    Preferences::SetInt("autoMoving", 1);
    GUIinGame2::instance->CheckAutomove();
    KeepBotsAway();
    CarScript& car = *hunt->MyCar();
    const auto speed = [&] { return Length(car.cachedRigidBody()->Velocity()); };
    for (const Vector3 rock : {Vector3{-25.4f, 0, 10.5f}, {24.9f, 0, -10.3f}, {9.9f, 0, 24}, {-10.5f, 0, -25.4f}})
        for (float heading = 0; heading < 360; heading += 45)
        {
            car.NetRespawnSync(rock - Turn(heading, Up) * Vector3(0, 0, 10), Turn(heading, Up));
            car.CarReborn(true);
            car.cachedRigidBody()->SetVelocity(car.Owner().Forward() * 10.f);
            Run(0.9f);
            Input::SetKey(Key::Left, true);
            const float time = RunUntil([&] { return speed() > 8; }, 8);
            EXPECT_LT(time, 3) << "at " << rock.x << ", " << rock.z << " from " << heading << " degrees";
            Input::SetKey(Key::Left, false);
        }
}

// Plays whole hunts with three kinds of players: ./test modes.
struct HuntKind
{
    HuntTrial::Who who;
    const char* name;
    int fewestWins, mostWins, amongThree; // of 100 hunts
};
struct DISABLED_ModesHunt : WithRound, testing::WithParamInterface<std::tuple<const char*, HuntKind>>
{
};

TEST_P(DISABLED_ModesHunt, ResultsMatchTheDriversSkill)
{
    const auto& [ground, kind] = GetParam();
    constexpr int Hunts = 100;
    int won = 0, amongThree = 0, brought = 0, carriers = 0, usual = 0;
    float stood = 0;
    double played = 0;
    const std::clock_t began = std::clock();
    for (int seed = 1; seed <= Hunts; ++seed)
    {
        SetUp(); // a new player
        Dice::Seed(std::uint64_t(seed));
        const HuntTrial trial = HuntTrial::Play(ground, kind.who);
        won += trial.place == 1, amongThree += trial.place <= 3;
        brought += trial.deliveries, carriers += trial.carriers;
        stood = std::max(stood, trial.standing), played += double(trial.time);
        EXPECT_LT(trial.standing, 5) << "seed " << seed;
        usual += trial.deliveries >= 3 && trial.deliveries <= 12;
    }
    const double speed = played * CLOCKS_PER_SEC / double(std::clock() - began);
    std::printf(
        "| %s, %s: won %d, among the first three %d, %.1f deliveries per hunt (3 to 12 in %d), %.1f carriers per "
        "delivery; longest standstill %.1f s; %.0f times real time\n",
        ground, kind.name, won, amongThree, double(brought) / Hunts, usual, double(carriers) / std::max(1, brought),
        double(stood), speed);
    EXPECT_GE(won, kind.fewestWins);
    EXPECT_LE(won, kind.mostWins);
    EXPECT_GE(amongThree, kind.amongThree);
    EXPECT_GE(usual, 90);
    EXPECT_GE(carriers, 2 * brought);
    EXPECT_GT(speed, 100);
}
// Newcomers should be among the first three in half of their hunts, and practised players should win half of theirs.
// Random variation accounts for up to 14 of 100 hunts.
INSTANTIATE_TEST_SUITE_P(On, DISABLED_ModesHunt,
                         testing::Combine(testing::Values("Desert_Hunt_00", "Works_Hunt_00"),
                                          testing::Values(HuntKind{HuntTrial::Who::Nobody, "nobody", 0, 0, 0},
                                                          HuntKind{HuntTrial::Who::Newcomer, "newcomer", 0, 42, 42},
                                                          HuntKind{HuntTrial::Who::Practised, "practised", 36, 100,
                                                                   50})));
