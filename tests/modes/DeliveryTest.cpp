#include "../Person.h"
#include "ai/AI_Endless.h"
#include "ai/Graph.h"
#include "app/Constants.h"
#include "combat/BoosterManager.h"
#include "devtools/DeliveryTrial.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Body.h"
#include "engine/sound/AudioSource.h"
#include "hud/GUIinGame2.h"
#include "hud/PauseWindow.h"
#include "hud/UI_DeliveryTemperature.h"
#include "modes/EndlessMap_Info.h"
#include "modes/EndlessModeGameController.h"
#include "modes/EndlessModeSection.h"
#include "modes/FireObject.h"
#include "modes/GateController.h"
#include "modes/Generator.h"
#include "modes/TuckTrailer.h"
#include "Rounds.h"
#include "ui/TutorialHand.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"
#include <ctime>
#include <set>

struct DeliveryTest : WithRound
{
    void SetUp() override
    {
        WithRound::SetUp();
        round = Start<EndlessModeGameController>("City_Delivery_00");
        RunUntil([&] { return round->IsPlay(); }, 10);
        ASSERT_TRUE(round->IsPlay()) << "starts without a tap";
        Run(0.1f);
        round->truck()->cachedRigidBody()->SetKinematic(true); // otherwise the truck drives automatically
    }
    void HeatTo(float heat)
    {
        TuckTrailer& trailer = *round->trailer;
        trailer.StartRoutine(trailer.TemperatureChange(heat - round->currentTemperature()));
        Run(std::abs(heat) * 10 + 0.1f);
    }
    // Teleports the truck and its trailer.
    void PutTruck(const Object& place, float aside = 0)
    {
        round->truck()->NetRespawnSync(place.ToWorld({aside, 0, 0}), place.Rotation());
        round->trailer->Respawn();
        Run(0.1f);
    }
    Ref<EndlessModeGameController> round;
};

TEST_F(WithRound, RoadIsNotGeneratedWithoutADelivery)
{
    const int errors = LoggedErrors();
    World::Load("City_Delivery_00"); // as developers open it
    Run(0.2f);
    ASSERT_TRUE(Generator::instance);
    EXPECT_TRUE(Generator::instance->Road().empty());
    EXPECT_EQ(LoggedErrors(), errors);
}

TEST_F(DeliveryTest, RoadIsGeneratedAheadOfTheTruckUpToTheDepot)
{
    const Generator& road = *Generator::instance;
    const auto plan = dynamic_cast<const EndlessMap_Info*>(MapInfo::instance())->LevelSettings.size();
    int pieces = 1;
    std::set<int> numbers;
    for (; pieces < 30; ++pieces)
    {
        const auto before = road.Road();
        const std::size_t at = std::min<std::size_t>(before.size() - 1, 2);
        PutTruck(before[at]->checkpoint.front()->Owner(), 3);
        for (const Ref<EndlessCheckpoint>& one : before[at]->checkpoint)
            EXPECT_TRUE(numbers.insert(one->IndexChekpoint).second) << "reused pieces get new checkpoint numbers";
        const auto& now = road.Road();
        EXPECT_LE(now.size(), 4u);
        for (std::size_t i = 0; i + 1 < now.size(); ++i)
            EXPECT_LT(Distance(now[i]->exitPoint->Position(), now[i + 1]->Owner().Position()), 0.01f)
                << "gap between two pieces";
        EXPECT_TRUE(road.Roads()->lastAddPoint == now.back()->Way.back());
        if (now.back() == before.back())
            break;
    }
    EXPECT_EQ(pieces, int(plan) - 1) << "the first checkpoint adds three pieces, each further one adds one";
    EXPECT_TRUE(dynamic_cast<EndlessModeSectionFinish*>(road.Road().back().Get()));
    EXPECT_EQ(round->Progress(), 1);
    EXPECT_LE(round->BotsOnRoad().size(), 4u);
}

TEST_F(DeliveryTest, BotsThatGiveUpDisappearAndObjectTypesAlternate)
{
    EndlessModeSection& piece = *Generator::instance->Road().front();
    const auto car = std::ranges::find_if(round->players, [](const auto& driver) { return driver->isAI; });
    round->RespawnNewCar(*(*car)->currentCar, round->truck()->Owner(), 4);
    AI_Endless& bot = *round->BotsOnRoad().at(0);
    EXPECT_TRUE(round->checkBehavior(bot.behavior));
    EXPECT_FALSE(round->checkBehavior(AI_Endless::Dead));
    const auto isOnRoad = [&] // other bots may have appeared meanwhile
    { return std::ranges::any_of(round->BotsOnRoad(), [&](const auto& other) { return other == &bot; }); };
    bot.GoAway();
    Run(2.5f);
    EXPECT_TRUE(isOnRoad());
    Run(1);
    EXPECT_FALSE(isOnRoad());

    EXPECT_EQ(std::abs(piece.GetTransformFromType(0, 0, 0).LocalPosition().x), 5) << "distance to the centre of a lane";
    const struct
    {
        int type, waypoint, step, next;
    } turns[] = {{0, 0, 1, 1}, {2, 0, 1, 0}, {2, 0, 2, 1}, {2, 1000, 1, 1}};
    for (const auto& [type, waypoint, step, next] : turns)
        EXPECT_EQ(piece.GetNextType(type, waypoint, step), next) << type << " " << step;
}

TEST_F(DeliveryTest, CoolerLoadsGiveBetterPositionsAndRewards)
{
    const struct
    {
        float heat;
        int place, gold, bonus, xp;
    } cases[] = {{0, 0, 240, 79, 160}, {0.25f, 0, 200, 59, 133}, {0.5f, 1, 160, 39, 106}, {0.75f, 2, 120, 19, 79}};
    for (const auto& [heat, place, gold, bonus, xp] : cases)
    {
        HeatTo(heat);
        EXPECT_EQ(round->GetMyFinishPosition(), place) << heat;
        EXPECT_EQ(round->GetRewardGold(), gold) << heat;
        EXPECT_EQ(round->GetRewardGoldBonus(), bonus) << heat;
        EXPECT_EQ(round->GetRewardXP(), xp) << heat;
    }
    round->trailer->Cold();
    Run(3);
    EXPECT_NEAR(round->currentTemperature(), 0.55f, 0.01f) << "cooled by a puddle";
}

TEST_F(DeliveryTest, AlarmSoundsWhileTheLoadIsTooHot)
{
    const AudioSource& alarm = *World::Find("Heat")->Find("Glow")->Get<AudioSource>();
    for (const auto& [heat, sounds] : {std::pair(0.5f, false), {0.85f, true}, {0.7f, false}, {0.85f, true}})
    {
        HeatTo(heat);
        EXPECT_EQ(alarm.IsPlaying(), sounds) << heat;
    }
}

TEST_F(DeliveryTest, OverheatedLoadsExplodeAndAreLost)
{
    const int gold = Player().GetGold();
    for (int i = 0; i < 5; ++i)
        round->HeatTrailer(); // five heat sources are five times as fast
    Run(1);
    EXPECT_NEAR(round->currentTemperature(), 0.5f, 0.02f);
    Run(1.2f);
    EXPECT_TRUE(round->fail);
    EXPECT_FALSE(Person().Sees("Toast/What")) << "no heat warning once the load is lost";
    round->trailer->Cold(); // too late
    Run(2);
    EXPECT_EQ(round->gameState, GameMissionController::GameState::EndGame);
    EXPECT_EQ(round->GetMyFinishPosition(), 5);
    EXPECT_EQ(round->GetRewardGold() + round->GetRewardXP(), 0);
    EXPECT_EQ(Player().GetGold() - gold, round->pay.GoldSum());
}

TEST_F(DeliveryTest, RewardBoosterIsPaidShownAndDoubled)
{
    const int gold = Player().GetGold(), plain = round->ComputePay().GoldSum();
    Player().data.AddBooster(BoosterType::rewards);
    ASSERT_TRUE(BoosterManager::BuyBooster(BoosterType::rewards));
    round->EndGameActions();
    const int paid = Player().GetGold() - gold;
    EXPECT_GT(paid, plain);
    Person person;
    person.Wait(3);
    EXPECT_EQ(person.ReadAmount("DeliveryWin/Figures/Total/Gold"), paid);
    person.Tap("DeliveryWin/Next");
    person.Wait(3);
    EXPECT_EQ(person.ReadAmount("Total/Gold"), paid);
    round->ReciveRewardsOnlyItems(); // reward for watching a video
    EXPECT_EQ(Player().GetGold() - gold, 2 * paid);
}

TEST_F(DeliveryTest, JumpButtonDoesNotHideTheResults)
{
    const Key jump = Input::PadButton(1); // also means Back in windows
    Person person;
    for (int i = 0; i < 5; ++i)
        round->HeatTrailer();
    for (float waited = 0; waited < 10 && !person.Sees("DeliveryFail"); waited += 0.2f)
    {
        person.Press(jump);
        person.Wait(0.2f);
    }
    person.Press(jump);
    EXPECT_TRUE(person.Sees("DeliveryFail"));
}

TEST_F(DeliveryTest, TruckStopsAfterLosingItsTrailer)
{
    const CarScript& truck = *round->truck();
    truck.cachedRigidBody()->SetKinematic(false);
    for (int i = 0; i < 5; ++i)
        round->HeatTrailer();
    RunUntil([&] { return round->fail; }, 5);
    ASSERT_GT(Length(truck.cachedRigidBody()->Velocity()), 10);
    float slowest = 0;
    for (int i = 0; i < 240; ++i)
    {
        Run(1 / 60.f);
        slowest = std::min(slowest, Dot(truck.cachedRigidBody()->Velocity(), truck.Owner().Forward()));
    }
    EXPECT_GT(slowest, -1) << "it must not reverse into the flames";
    EXPECT_LT(Length(truck.cachedRigidBody()->Velocity()), 1);
}

TEST_F(DeliveryTest, JumpsChangeLanesAndTheHornExtinguishesFires)
{
    round->truck()->cachedRigidBody()->SetKinematic(false);
    for (const int slot : {1, 2})
    {
        const Object& truck = round->truck()->Owner();
        const Vector3 before = truck.Position(), right = truck.Right();
        round->Rage(*round->truck(), slot == 1);
        Run(1);
        const float moved = Dot(truck.Position() - before, right);
        EXPECT_NEAR(std::abs(moved), 4.8f, 2);
        EXPECT_EQ(moved < 0, slot == 1);
    }
    const Ref<CarScript> car = round->players.back()->currentCar;
    ASSERT_FALSE(car->Owner().IsActive()) << "parked cars are inactive";
    Object& ahead = NewObject("ahead");
    ahead.SetPose(round->truck()->Owner().ToWorld({0, 0, 12}), round->truck()->Owner().Rotation());
    round->RespawnNewCar(*car, ahead, 0);
    AI_Endless& bot = dynamic_cast<AI_Endless&>(*car->myAi);
    EXPECT_TRUE(bot.Burns());
    round->BlowHorn(*round->truck());
    EXPECT_FALSE(bot.Burns());
    RunUntil([&] { return car->isDestroyed; }, 10);
    EXPECT_GT(round->Me()->LvlKill, 0) << "the truck destroys cars in its way";
    Run(3.2f);
    EXPECT_FALSE(car->Owner().IsActive()) << "parked again";
}

TEST_F(DeliveryTest, FiresHeatTheLoadOnceUnlessTheHornIsActive)
{
    Object &fire = Copy(Template("LevelProp-fire")), &start = NewObject("start");
    start.SetPose(round->truck()->Owner().Position(), round->truck()->Owner().Rotation());
    fire.SetPose(start.ToWorld({0, 0, 30}), start.Rotation());
    const struct
    {
        float horn, heat;
    } ways[] = {{1, 0}, {0, 0.2f}, {0, 0.2f}};
    for (const auto& [horn, heat] : ways)
    {
        round->trailer->gudokTime = horn;
        PutTruck(fire);
        PutTruck(start);
        Run(2);
        EXPECT_NEAR(round->currentTemperature(), heat, 0.01f) << horn;
    }
    fire.Destroy();
}

TEST_F(DeliveryTest, JumpHintIsShownBeforeAFire)
{
    Person person;
    const auto put = [&](float aside)
    {
        for (const FireObject* fire : World::FindAll<FireObject>())
            fire->Owner().SetPosition(round->truck()->Owner().ToWorld({aside, 0, 30}));
    };
    Object& fire = Copy(Template("LevelProp-fire"));
    Run(6); // the truck doesn't move, so it respawns first
    for (const auto& [aside, button] : {std::pair{-1.f, "ButtonNitro"}, {1.f, "ButtonMine"}, {6.f, ""}})
    {
        put(aside);
        Run(5.1f);
        EXPECT_EQ(person.Sees("Hint/Plate"), *button != 0);
        const TutorialHand* const hand = World::FindOne<TutorialHand>();
        EXPECT_EQ(hand ? hand->Target()->Name() : "", button);
        put(20);
        Run(3.1f);
        EXPECT_FALSE(person.Sees("Hint/Plate"));
    }
    Object& truck = round->truck()->Owner();
    Run(5);
    truck.SetPosition(truck.ToWorld({5, 0, 0}));
    put(-1);
    Run(0.3f);
    const TutorialHand* const hand = World::FindOne<TutorialHand>();
    EXPECT_EQ(hand ? hand->Target()->Name() : "", "ButtonMine") << "the wall is on the other side";
    fire.Destroy();
}

TEST_F(DeliveryTest, JumpHintStaysWhileTheTruckSwaysBeforeAFire)
{
    Object& fire = Copy(Template("LevelProp-fire"));
    Run(6); // the truck doesn't move, so it respawns first
    for (const auto& [aside, button] : {std::pair{0.1f, "ButtonMine"}, {-4.f, "ButtonNitro"}, {4.f, "ButtonMine"}})
    {
        for (const FireObject* flame : World::FindAll<FireObject>())
            flame->Owner().SetPosition(round->truck()->Owner().ToWorld({aside, 0, 40}));
        Run(1.1f); // the hand stays for a second
        const TutorialHand* const hand = World::FindOne<TutorialHand>();
        EXPECT_EQ(hand ? hand->Target()->Name() : "", button);
    }
    fire.Destroy();
}

TEST_F(DeliveryTest, HornHintIsShownBehindBurningCars)
{
    Person person;
    Run(5.1f);
    EXPECT_FALSE(person.Sees("HornHint/Plate"));
    Object& ahead = NewObject("ahead");
    ahead.SetPose(round->truck()->Owner().ToWorld({0, 0, 30}), round->truck()->Owner().Rotation());
    round->RespawnNewCar(*round->players.back()->currentCar, ahead, 0);
    Run(0.3f);
    EXPECT_TRUE(person.Sees("HornHint/Plate"));
    EXPECT_GT(World::FindOne<UI_DeliveryPanel>()->Owner().SiblingIndex(),
              GUIinGame2::instance->RigtBotPanel->SiblingIndex())
        << "the button above would cover the hand";
    Object& fire = Copy(Template("LevelProp-fire"));
    for (const FireObject* flame : World::FindAll<FireObject>())
        if (!flame->Owner().GetAbove<CarScript>())
            flame->Owner().SetPosition(round->truck()->Owner().ToWorld({1, 0, 40}));
    Run(0.3f);
    EXPECT_FALSE(person.Sees("Hint/Plate")) << "only one hint at a time";
    fire.Destroy();
    GUIinGame2::instance->AbilityRocket();
    Run(0.1f);
    EXPECT_FALSE(person.Sees("HornHint/Plate"));
    EXPECT_TRUE(Preferences::GetInt("knowsHorn"));
}

TEST_F(DeliveryTest, TruckIsResetWhenItIsOffRoadOrTurnedAround)
{
    CarScript& truck = *round->truck();
    truck.cachedRigidBody()->SetKinematic(false);
    const Vector3 checkpoint = MapInfo::instance()->respawns[0]->Position();
    const Object& road = *MapInfo::instance()->respawns[0];
    for (const auto& [place, turn] : {std::pair{Vector3(300, 2, 300), 0.f}, {road.ToWorld({0, 0, 40}), 180.f}})
    {
        truck.NetRespawnSync(place, road.Rotation() * Turn(turn, Up));
        round->trailer->Respawn();
        float back = 0;
        RunUntil(
            [&]
            {
                back += 1 / 60.f;
                return Distance(truck.Owner().Position(), checkpoint) < 3 && truck.Owner().Forward().z > 0.5f;
            },
            12);
        EXPECT_LT(back, 10) << turn;
        EXPECT_FALSE(truck.Owner().Find("BlastCar")) << "the explosion stays at the old position";
        Run(1);
        EXPECT_FALSE(truck.isDestroyed);
        EXPECT_LT(Distance(round->trailer->Owner().ToWorld({0, 0.8f, 0}), truck.Owner().ToWorld({0, 0.8f, -1.4f})),
                  0.2f)
            << "with its trailer";
    }
}

TEST_F(DeliveryTest, ReachingTheDepotCompletesTheDelivery)
{
    const auto& road = Generator::instance->Road();
    while (!dynamic_cast<EndlessModeSectionFinish*>(road.back().Get()))
        PutTruck(road[std::min<std::size_t>(road.size() - 1, 2)]->checkpoint.front()->Owner());
    HeatTo(0.95f);
    round->HeatTrailer(); // a burning car, just before the gate
    PutTruck(World::FindOne<GateController>()->Owner());
    for (int i = 0; i < 5; ++i)
        round->HeatTrailer(); // too late
    Run(1.2f);
    EXPECT_FALSE(round->fail);
    EXPECT_EQ(round->gameState, GameMissionController::GameState::EndGame);
}

TEST_F(DeliveryTest, AutopilotDrivesTheTruckIntoTheDepot)
{
    const auto& road = Generator::instance->Road();
    while (!dynamic_cast<EndlessModeSectionFinish*>(road.back().Get()))
        PutTruck(road[std::min<std::size_t>(road.size() - 1, 2)]->checkpoint.front()->Owner());
    round->truck()->cachedRigidBody()->SetKinematic(false);
    HeatTo(0.2f);
    PutTruck(road[2]->checkpoint.front()->Owner());
    for (const AI_Endless* bot : round->BotsOnRoad())
        round->Park(*round->players[std::size_t(bot->botPlayerIndex->index)]->currentCar);
    PutTruck(road.back()->checkpoint.front()->Owner(), 6);
    EXPECT_EQ(round->BotsOnRoad().size(), 0u) << "bots must not appear right next to the truck";
    round->truck()->cachedRigidBody()->SetVelocity(round->truck()->Owner().Forward() * 20.f);
    PauseWindow& pause = PauseWindow::PauseInit();
    pause.Pause();
    EXPECT_LT(RunUntil([&] { return !MapInfo::instance()->mainCamera->Owner().IsActive(); }, 2), 1);
    EXPECT_FALSE(pause.Owner().IsActive()) << "leaving through the pause menu would cost the reward";
    auto& depot = dynamic_cast<EndlessModeSectionFinish&>(*road.back());
    depot.ShakeCamera();
    EXPECT_TRUE(depot.endCamera->Get<AnimationPlayer>()->IsPlaying());
    for (int i = 0; i < 5; ++i)
        round->HeatTrailer(); // too late
    EXPECT_FALSE(Player().cariera.isOnGame()) << "leaving now doesn't count as running away";
    const auto isHome = [&]
    {
        const Vector3 seen = Camera::First()->ToPart(round->truck()->Owner().Position());
        EXPECT_TRUE(seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1 && seen.z > 0)
            << "the truck must stay in view";
        return round->gameState == GameMissionController::GameState::EndGame;
    };
    EXPECT_LT(RunUntil(isHome, 10), 7);
    EXPECT_FALSE(round->fail);
    EXPECT_EQ(round->GetMyFinishPosition(), 0);
    EXPECT_GT(round->pay.GoldSum(), 0);
}

TEST_F(DeliveryTest, ClosingTheGameNearTheDepotStillPays)
{
    const int gold = Player().GetGold();
    World::NotifyQuit();
    EXPECT_EQ(Player().GetGold(), gold);
    round->Arrive();
    World::NotifyQuit();
    Restart();
    EXPECT_GT(Player().GetGold(), gold);
}

TEST_F(DeliveryTest, ClosingTheGameAfterTheExplosionIsNotRunningAway)
{
    round->Me()->scores = 40; // for rammed cars
    round->DeliveryDeath();
    World::NotifyQuit();
    EXPECT_FALSE(Player().cariera.isOnGame());
    EXPECT_EQ(Player().GetRate(), 40);
}

TEST_F(DeliveryTest, TruckWaitsWhileTheGameIsPaused)
{
    const CarScript& truck = *round->truck();
    truck.cachedRigidBody()->SetKinematic(false);
    Run(3);
    round->Me()->LvlKill = 2;
    PauseWindow& pause = PauseWindow::PauseInit();
    pause.Pause();
    Run(5);
    const Vector3 place = truck.Owner().Position();
    Run(60);
    EXPECT_LT(Distance(truck.Owner().Position(), place), 1);
    EXPECT_FALSE(round->fail);
    EXPECT_EQ(Person().Read("Costs/Coins"), "20") << "the load is paid only on arrival";
    pause.Resume();
    Run(3);
    EXPECT_GT(Distance(truck.Owner().Position(), place), 10);
}

TEST_F(DeliveryTest, KillZonesSpareDistantBurningBots)
{
    const auto car = std::ranges::find_if(round->players, [](const auto& driver) { return driver->isAI; });
    round->RespawnNewCar(*(*car)->currentCar, round->truck()->Owner(), 4);
    AI_Endless& bot = *round->BotsOnRoad().at(0);
    for (const auto& [behavior, dist, isSpared] : {std::tuple(AI_Endless::Burning, 30.f, true),
                                                   {AI_Endless::Burning, 29.f, false},
                                                   {AI_Endless::Taxi, 30.f, false}})
    {
        bot.behavior = behavior;
        bot.dist = dist;
        EXPECT_EQ(bot.IsSparedByZones(), isSpared) << behavior << " " << dist;
    }
}

struct DeliveryWay : WithRound
{
};

TEST_F(DeliveryWay, ArrivingPaysTheReward)
{
    const int gold = Player().GetGold(), xp = Player().GetRate();
    const DeliveryTrial trial = DeliveryTrial::Drive(DeliveryTrial::Who::Practised);
    const EndlessModeGameController& round = *EndlessModeGameController::Instance();
    ASSERT_TRUE(trial.arrived);
    EXPECT_LT(trial.heat, 0.5f);
    EXPECT_FALSE(round.truck()->Owner().IsActive()) << "the truck is parked in the depot";
    EXPECT_GT(trial.gold, 150);
    EXPECT_EQ(Player().GetGold() - gold, trial.gold);
    EXPECT_EQ(Player().GetRate() - xp, trial.xp);
    EXPECT_GE(round.recivedLootBox, 0);
    EXPECT_EQ(Player().GetMapRecord("City_Delivery_00"), std::max(1, round.GetMapRecord()));
}

// Plays whole deliveries with three kinds of drivers: ./test modes.
struct DeliveryKind
{
    DeliveryTrial::Who who;
    const char* name;
    int fewestArrive, mostArrive, fewestWins, mostWins; // of 100 deliveries
};
struct DISABLED_ModesDelivery : WithRound, testing::WithParamInterface<DeliveryKind>
{
};

TEST_P(DISABLED_ModesDelivery, ResultsMatchTheDriversSkill)
{
    const DeliveryKind& kind = GetParam();
    constexpr int Deliveries = 100;
    int arrived = 0, won = 0;
    float heat = 0, stood = 0, fold = 0;
    double played = 0, lostAfter = 0; // total seconds of all deliveries, and of those that failed
    const std::clock_t began = std::clock();
    for (int seed = 1; seed <= Deliveries; ++seed)
    {
        SetUp(); // a new player
        Dice::Seed(std::uint64_t(seed));
        const DeliveryTrial trial = DeliveryTrial::Drive(kind.who);
        arrived += trial.arrived, won += trial.arrived && trial.place == 1;
        heat += trial.heat, stood = std::max(stood, trial.standing);
        fold = std::max(fold, trial.fold), played += double(trial.time);
        lostAfter += trial.arrived ? 0 : double(trial.time);
        EXPECT_LT(trial.standing, 5) << "seed " << seed;
        EXPECT_LT(trial.fold, 60) << "seed " << seed;
    }
    const double speed = played * CLOCKS_PER_SEC / double(std::clock() - began);
    lostAfter /= std::max(1, Deliveries - arrived);
    std::printf("| delivery, %s: %d arrived, %d won, heat %.0f %%; others exploded after %.0f s; longest standstill "
                "%.1f s, largest angle of the trailer %.0f degrees; %.0f times real time\n",
                kind.name, arrived, won, double(heat), lostAfter, double(stood), double(fold), speed);
    EXPECT_GT(speed, 100);
    EXPECT_GE(arrived, kind.fewestArrive);
    EXPECT_LE(arrived, kind.mostArrive);
    EXPECT_GE(won, kind.fewestWins);
    EXPECT_LE(won, kind.mostWins);
}
INSTANTIATE_TEST_SUITE_P(By, DISABLED_ModesDelivery,
                         testing::Values(DeliveryKind{DeliveryTrial::Who::Newcomer, "newcomer", 80, 100, 50, 80},
                                         DeliveryKind{DeliveryTrial::Who::Practised, "practised", 100, 100, 90, 100},
                                         DeliveryKind{DeliveryTrial::Who::Reckless, "reckless", 5, 60, 0, 10}));
