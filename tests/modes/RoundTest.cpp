#include "ai/AI_BotData.h"
#include "app/Constants.h"
#include "combat/BoosterManager.h"
#include "combat/Damage.h"
#include "combat/DamagerRootEnviromentObject.h"
#include "combat/PowerUpsManager.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "hud/GUIinGame2.h"
#include "hud/KillMenuController.h"
#include "hud/UI_Message.h"
#include "modes/MapInfo.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RaceMissionController.h"
#include "modes/WayFlyer.h"
#include "profile/MissionManager.h"
#include "profile/TaskItem.h"
#include "Rounds.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

// A mode without any rules of its own must still work.
class Parade : public GameMissionController
{
};
DESCRIBE(Parade, GameMissionController);

// Rounds of the base mode, on an empty plain.
struct RoundTest : WithRound
{
    void SetUp() override
    {
        OverrideData("scenes/Plain.txt", R"(
/Map MapInfo
/Ground layer=ground MeshCollider points=[-200,0,-200 -200,0,200 200,0,200 200,0,-200] corners=[0 1 2 0 2 3]
/A position=0,0.5,0 RespawnPoint
/B position=9,0.5,0 RespawnPoint pos=1
/C position=18,0.5,0 RespawnPoint pos=2
)");
        OverrideData("templates/Plain.txt",
                     "/PlainRound GameMissionController levelName=Plain AI_Race AI_Race AI_Race\n"
                     "/ParadeRound Parade levelName=Plain AI_Race AI_Race\n");
        WithRound::SetUp();
    }
    static GameMissionController& Play()
    {
        GameMissionController& round = Start<GameMissionController>("PlainRound");
        round.FirstTap();
        RunUntil([&] { return round.IsPlay(); }, 6);
        return round;
    }
};

TEST_F(RoundTest, BriefingWaitsForTheFirstTapAndThenCountsDown)
{
    GameMissionController& round = Start<GameMissionController>("PlainRound");
    Run(1); // a few seconds later it would start automatically
    EXPECT_FALSE(RoundView::Now().CarsDrive());
    EXPECT_EQ(round.briffingTime, 4.1f) << "the countdown starts with the first tap";
    round.FirstTap();
    round.FirstTap();
    EXPECT_NEAR(RunUntil([&] { return round.IsPlay(); }, 10), 4.1f, 0.05f);
    EXPECT_TRUE(RoundView::Now().CarsDrive());

    // Weapons are disabled for the first five seconds, then they reload for the first time.
    PowerUpsManager::PowerUp& fire = *round.Me()->powerups->powerups[0];
    const Object& countdown = *GUIinGame2::instance->timerPuObject;
    Run(4.9f);
    EXPECT_TRUE(countdown.IsActive());
    Run(0.2f);
    EXPECT_FALSE(countdown.IsActive());
    EXPECT_GT(fire.delay, fire.cooldown - 0.3f);
}

TEST_F(RoundTest, RoundEndsWhenTheClockRunsOut)
{
    GameMissionController& round = Play();
    EXPECT_FLOAT_EQ(round.maxGameTime, Constants::instance().DeathMatch_RoundTime);
    round.gameTime.SetValue(2);
    EXPECT_NEAR(RunUntil([&] { return !round.IsPlay(); }, 10), 2, 0.05f);
}

TEST_F(RoundTest, ModeWithoutRulesRunsFromBriefingToRewards)
{
    Parade& parade = Start<Parade>("ParadeRound");
    parade.FirstTap();
    RunUntil([&] { return parade.IsPlay(); }, 6);
    bool hasEnded = false;
    parade.onEndGame.AddFree([&] { hasEnded = true; });
    parade.gameTime.SetValue(1);
    RunUntil([&] { return !parade.IsPlay(); }, 3);
    EXPECT_EQ(parade.players.size(), 2u);
    parade.ReciveRewards();
    EXPECT_TRUE(hasEnded);
}

TEST_F(RoundTest, BoostersAreUsedUpOnceAndShortenAllCooldowns)
{
    Player().data.AddBooster(BoosterType::reload);
    GameMissionController& round = Start<GameMissionController>("PlainRound");
    const auto& boosters = Catalogue().boosters;
    BoosterManager::picked = &*std::ranges::find(boosters, BoosterType::reload, &Booster::boosterType);
    const int owned = Player().data.GetBoosterCount(BoosterType::reload);
    round.FirstTap();
    round.FirstTap();
    EXPECT_EQ(Player().data.GetBoosterCount(BoosterType::reload), owned - 1);
    EXPECT_GT(round.Me()->powerups->powerups[0]->boosterBonus, 0);
    EXPECT_EQ(round.players[1]->powerups->powerups[0]->boosterBonus, 0);
    round.EndGameActions();
    EXPECT_FALSE(BoosterManager::IsBoosterEnabled(BoosterType::reload));
}

// ---------------------------------------------------------------------------------------------------------- knock-outs
TEST_F(RoundTest, KnockOutPointsDependOnTheVictimsPower)
{
    GameMissionController& round = Play();
    Driver& me = *round.Me();
    const int power = round.players[1]->generatedPower();
    ASSERT_GT(power, 0);
    const struct
    {
        DamageType type;
        int factor;
    } kinds[] = {{DamageType::rocket, 1}, {DamageType::car, 2}, {DamageType::deepDeath, 4}, {DamageType::meteorit, 0}};
    for (const auto& [type, factor] : kinds)
    {
        const float before = me.scores;
        round.DriverKillDriver(0, 1, type, 0, false);
        EXPECT_EQ(me.scores - before, float(factor * power));
        Run(7); // ends the chain
    }
    EXPECT_EQ(me.LvlKill, 4);
    EXPECT_EQ(me.LvlKillScore, 4 * power);

    round.DriverKillDriver(0, 0, DamageType::deepDeath, 0, false); // self-inflicted
    EXPECT_EQ(me.LvlKill, 4);
    round.SetScoreToDriver(0, -100000);
    EXPECT_EQ(me.scores, 0);
}

TEST_F(RoundTest, KnockOutsAreShownInTheHud)
{
    GameMissionController& round = Play();
    const GUIinGame2& hud = *GUIinGame2::instance;
    for (const auto& [killer, victim] : {std::pair{0, 1}, {1, 0}, {1, 2}, {1, 1}})
        round.DriverKillDriver(killer, victim, DamageType::rocket, 0, false);
    const auto shown = [](const Text& name)
    {
        return !name.Owner().IsActive() ? "nobody" : name.color == Color() ? "another" : "me";
    };
    std::vector<std::string> rows;
    for (const Object* row : hud.KillController->MyTransform->Children())
        rows.push_back(Join(shown(*row->Get<KillMenuItem>()->killer), " ", shown(*row->Get<KillMenuItem>()->killed)));
    EXPECT_EQ(rows, (std::vector<std::string>{"me another", "another me", "another another", "nobody another"}));
    Run(0.1f);
    EXPECT_EQ(hud.messager->text->GetText(), Texts::Get("ID_message_Rocket_kill"));
}

TEST_F(RoundTest, DestroyedLevelObjectsScoreForTheLastAttacker)
{
    GameMissionController& round = Play();
    DamagerRootEnviromentObject& sign = NewObject("sign").Add<DamagerRootEnviromentObject>();
    sign.myDestroyCost = 25;
    sign.DeatchCost();
    sign.lastDamageCar = 1;
    sign.lastDamageTime = round.gamePlayeTime();
    sign.DeatchCost();
    Run(2);
    sign.DeatchCost();
    EXPECT_EQ(round.players[0]->scores, 0);
    EXPECT_EQ(round.players[1]->scores, 25) << "only once: later it counts as an accident";
}

TEST_F(RoundTest, KnockOutChainsScoreWhenTheyEnd)
{
    GameMissionController& round = Play();
    const int power = round.players[1]->generatedPower();
    const auto chain = [&](std::initializer_list<float> pauses)
    {
        Run(10);
        round.Me()->scores = 0;
        round.DriverKillDriver(0, 1, DamageType::rocket, 0, false);
        for (const float pause : pauses)
        {
            Run(pause);
            round.DriverKillDriver(0, 1, DamageType::rocket, 0, false);
        }
        Run(5);
        return int(round.Me()->scores) - power * int(pauses.size() + 1);
    };
    EXPECT_EQ(chain({}), 0);
    EXPECT_EQ(chain({2.8f}), 100);
    EXPECT_EQ(chain({3.2f}), 0);
    EXPECT_EQ(chain({2.8f, 1.8f}), 200) << "the larger bonus replaces the smaller one";
    EXPECT_EQ(chain({2.8f, 2.5f}), 100) << "a third one that comes too late doesn't reduce the bonus";
    EXPECT_EQ(chain({2.8f, 1.8f, 1.3f, 0.8f, 0.4f, 0.2f}), 1600) << "nor does one after the longest chain";
}

TEST_F(RoundTest, LevelVariantsHaveTheirOwnRewards)
{
    for (const auto& [level, light] : {std::pair("Desert_Race_03", "_Night"), {"Desert_Race_04", "_Rain"}})
    {
        const GameMissionController& map = *GameMissionController::GetQuickRace(level, light);
        GameMissionController& round = *Copy(map.Owner()).Get<GameMissionController>();
        const QuickRaceMap& row = *MapsHolderData::instance().Find(level, light);
        EXPECT_EQ(round.rewardMoney, row.rewardMoney) << level << light;
        EXPECT_NE(row.rewardMoney, MapsHolderData::instance().Find(level)->rewardMoney);
        EXPECT_EQ(GameMissionController::GetQuickRace(level, "_Dusk"), &map)
            << "servers may use another name for the variant";
        round.Owner().Destroy();
    }
}

// ------------------------------------------------------------------------------------------------------------- stars
TEST_F(RoundTest, ContractsUseTheirOwnBotsAndSaveTheResult)
{
    const SubContract& level = MapsHolderData::instance().Level(0, 1, 0);
    ASSERT_GT(level.bots, 0);
    GameMissionController& round = *Copy(Template(level.missionController)).Get<GameMissionController>();
    round.settings = std::make_shared<PreloaderMapSet>(PreloaderMapSet::OfCampaign(0, 1, 0));
    round.ClientDriverRegistration(Driver::CreateDriver(false));
    Load(round);
    ASSERT_EQ(round.players.size(), 6u);
    EXPECT_EQ(round.players[1]->name, BotTable::instance().lineUps[std::size_t(level.bots)].bots[1].botName);
    EXPECT_TRUE(Player().IsCarrierVisited(0, 1, 0));
    round.DriverFinishedGame(0, 60, false);
    EXPECT_TRUE(Player().winSubContract);
    EXPECT_TRUE(Player().GetContractSave(1, 0)->GetSubContractSave(0).isSubContractCompleted);
}

TEST_F(RoundTest, StarsRequireOnlyObjectsThatExistOnTheirMap)
{
    int asked = 0;
    for (const CupData& cup : MapsHolderData::instance().cups)
        for (const ContractData& contract : cup.contracts)
            for (const SubContract& level : contract.subContracts)
                for (int star = 0; star < level.completeCondition.Count(); ++star)
                {
                    const MissionManager::TaskPreset& task = level.completeCondition[star]->list.front();
                    if (!task.key.starts_with("Crash"))
                        continue;
                    Restart();
                    Start<GameMissionController>(level.missionController);
                    MissionManager& missions = MissionManager::instance();
                    TaskItemSubMission& counter = missions.Owner().Add<TaskItemSubMission>();
                    counter.TaskItem::InitWithValues(task.key, task.goal, 0);
                    missions.AddContractTask(counter);
                    for (DamagerRootEnviromentObject* thing : World::FindAll<DamagerRootEnviromentObject>())
                    {
                        thing->lastDamageCar = 0;
                        thing->DestroyThisObject(false);
                    }
                    EXPECT_TRUE(counter.IsCompleted())
                        << contract.name << ", " << level.missionController << ": " << counter.GetDescription();
                    ++asked;
                }
    EXPECT_GT(asked, 0);
}

TEST_F(RoundTest, NewStarsStillCountAfterARestart)
{
    Player().SetContractMapComplete(/*contract*/ 0, 0, /*cup*/ 0, /*place*/ 2);
    Player().cariera.SetContractTaskComplete(0, 0, 0, 0);
    GameMissionController& round = *Copy(Template("Desert_Race_03")).Get<GameMissionController>();
    round.settings = std::make_shared<PreloaderMapSet>(Template<GameMissionController>("Desert_Race_03"),
                                                       SubContractCondition(), std::vector{true, false});
    round.settings->SetCampain(0, 0, 0);
    for (int star = 0; star < 2; ++star)
    {
        TaskItemSubMission& task = round.Owner().Add<TaskItemSubMission>();
        task.TaskItem::InitWithValues(star ? "KillCars" : "UseBuff", 1, star ? 0.f : 1.f);
        task.onCompleteAction = [star] { Player().cariera.SetContractTaskComplete(0, 0, 0, star); };
        MissionManager::instance().AddContractTask(task);
    }
    round.ClientDriverRegistration(Driver::CreateDriver(false));
    Load(round);
    round.RestartLevel();
    RunUntil([&] { return round.Me() && round.Me()->readyForStart; }, 10);
    MissionManager::instance().AddEventAction(MissionManager::kKillCars, 1);
    round.DriverFinishedGame(0, 60, false);
    EXPECT_EQ(Player().cariera.SubContractStarsCount(0, 0, 0), 2);
}

TEST_F(RoundTest, StarsCanBeWonOnlyBeforeTheFinish)
{
    GameMissionController& round = Play();
    round.settings = std::make_shared<PreloaderMapSet>(Template<GameMissionController>("PlainRound"),
                                                       SubContractCondition(), std::vector{false, false});
    for (const auto& [key, goal] : {std::pair{"KillMultikill", 1.f}, {"KillCars", 3.f}})
    {
        TaskItemSubMission& task = round.Owner().Add<TaskItemSubMission>();
        task.TaskItem::InitWithValues(key, goal, 0);
        MissionManager::instance().AddContractTask(task);
    }
    Run(5);
    const auto knockOut = [&] { round.DriverKillDriver(0, 1, DamageType::rocket, 0, false); };
    knockOut(), knockOut(); // no time is left for a third one
    const float scores = round.Me()->scores;
    round.DriverFinishedGame(0, 0, false);
    EXPECT_EQ(round._nowStars, 1);
    EXPECT_EQ(round.Me()->scores - scores, 100);
    knockOut(); // by a mine that was dropped before the finish
    Run(5);
    EXPECT_EQ(round._nowStars, 1) << "the results would show a star that the player hasn't won";
}

// ------------------------------------------------------------------------------------------------------------- leavers
TEST_F(RoundTest, LeavingPlayersKeepTheirIndexAndTheRoundContinues)
{
    GameMissionController& round = Play();
    Run(15.1f);
    for (const char* name : {"Ann", "Ben", "Cem"})
        round.ClientDriverRegistration(std::make_unique<Driver>(name));
    round.UnregisterDriver(2); // the bots
    round.UnregisterDriver(1);
    ASSERT_EQ(round.players.size(), 4u);
    round.PlayerWasDisconnected(1);
    round.PlayerWasDisconnected(2);
    EXPECT_EQ(round.players[3]->index, 3);
    EXPECT_FALSE(round.isInstantEndGameOnNetwork()) << "two players are left";
    round.PlayerWasDisconnected(3);
    EXPECT_TRUE(round.isInstantEndGameOnNetwork());
}

TEST_F(RoundTest, DriversAreSortedByTheirGivenIndex)
{
    GameMissionController& round = *Copy(Template("Desert_Race_03")).Get<GameMissionController>();
    const auto add = [&round](const char* name, int index)
    {
        std::unique_ptr<Driver> driver = Driver::CreateDriver(/*truck*/ false);
        driver->name = name;
        driver->index = index;
        round.NewDriverWasRegistered(std::move(driver));
    };
    add("Ann", -1);
    add("Bob", 5); // the players in between are missing
    add("Cid", 0);
    ASSERT_EQ(round.players.size(), 2u);
    EXPECT_EQ(round.players[0]->name, "Cid");
    EXPECT_EQ(round.players[1]->name, "Bob");
    EXPECT_EQ(round.players[1]->index, 1);
}

TEST_F(RoundTest, RoundsWithoutBotsUseThoseOfTheLevel)
{
    OverrideData("scenes/Crowd.txt", R"(
/Map MapInfo
/Ground layer=ground MeshCollider points=[-200,0,-200 -200,0,200 200,0,200 200,0,-200] corners=[0 1 2 0 2 3]
/A position=0,0.5,0 RespawnPoint
/B position=9,0.5,0 RespawnPoint pos=1
/Bots AI_Race AI_Race
)");
    OverrideData("templates/Crowd.txt", "/CrowdRound GameMissionController levelName=Crowd\n");
    GameMissionController& round = Start<GameMissionController>("CrowdRound");
    ASSERT_EQ(round.players.size(), 2u) << "the first bot is replaced by the player";
    EXPECT_TRUE(round.players[1]->isAI && round.players[1]->currentCar);
}

TEST_F(RoundTest, CarsOfUnresponsivePlayersAreDestroyed)
{
    GameMissionController& round = Play();
    round.DriverLost(1);
    Run(0.1f);
    EXPECT_TRUE(round.players[1]->currentCar->isDestroyed);
    EXPECT_TRUE(round.IsLost(*round.players[1]));
    EXPECT_TRUE(round.IsPlay()) << "the round continues for the others";
}

TEST_F(RoundTest, CameraFlightsEndAtTheCarBeforeTheCountdown)
{
    OverrideData("scenes/Flown.txt", R"(
/Map MapInfo
/Ground layer=ground MeshCollider points=[-200,0,-200 -200,0,200 200,0,200 200,0,-200] corners=[0 1 2 0 2 3]
/Start position=0,0.5,0 RespawnPoint
/From position=90,30,0 rotation=45,0,0
/To position=150,30,0 rotation=45,0,0
/Flight WayFlyerController presets=[{posA=From posB=To time=2} {posA=To posB=From time=2}] final={posA=From time=1}
)");
    OverrideData("templates/Flown.txt", "/FlownRound GameMissionController levelName=Flown AI_Race\n");
    GameMissionController& round = *Copy(Template("FlownRound")).Get<GameMissionController>();
    round.ClientDriverRegistration(Driver::CreateDriver(false));
    Load(round);
    round.InitWayFlyer({});
    const Object& camera = MapInfo::instance()->mainCamera->Owner();
    const float view = camera.GetBelow<Camera>()->fieldOfView;
    for (int second = 0; second < 4; ++second)
    {
        Run(0.9f);
        EXPECT_GT(camera.Position().x, 85) << second;
        EXPECT_LT(camera.Position().x, 155) << second;
    }
    round.PreFirstTap();
    EXPECT_TRUE(round.isWaitForTapBriffing) << "the flight must end first";
    Run(1.2f);
    EXPECT_FALSE(round.isWaitForTapBriffing);
    EXPECT_FALSE(WayFlyerController::current);
    EXPECT_LT(std::abs(camera.Position().x), 20);
    EXPECT_EQ(camera.GetBelow<Camera>()->fieldOfView, view);
    RunUntil([&] { return round.IsPlay(); }, 6);
    EXPECT_TRUE(round.IsPlay());
}

TEST_F(RoundTest, CameraCutsBackToTheCarAfterShowingTheLevel)
{
    RaceMissionController& round = Start<RaceMissionController>("Desert_Race_03");
    const Object& camera = MapInfo::instance()->mainCamera->Owner();
    const auto away = [&] { return Distance(camera.Position(), round.MyCar()->Owner().Position()); };
    GUIinGame2::instance->isComicsTutorNow = true; // the tutorial pages are shown first
    Run(4);
    EXPECT_GT(away(), 40);
    GUIinGame2::instance->isComicsTutorNow = false;
    round.PreFirstTap();
    Run(0.02f);
    EXPECT_LT(away(), 30);
}

struct SecondRound : WithRound, testing::WithParamInterface<const char*>
{
};

TEST_P(SecondRound, IsIdenticalWithTheSameSeed)
{
    const auto play = [this]
    {
        TearDown();
        SetUp();
        Dice::Seed(3);
        GameMissionController& round = Start<GameMissionController>(GetParam());
        round.PreFirstTap();
        RunUntil([&] { return round.IsPlay(); }, 10);
        Run(15);
        std::vector<float> places;
        for (const auto& driver : round.players)
            for (const float at : {driver->currentCar->Owner().Position().x, driver->currentCar->Owner().Position().z})
                places.push_back(at);
        return places;
    };
    const std::vector<float> first = play();
    EXPECT_EQ(play(), first);
}
INSTANTIATE_TEST_SUITE_P(On, SecondRound,
                         testing::Values("Prom_Race_00", "Football_00", "Desert_Hunt_00", "City_Delivery_00"),
                         [](const auto& map) { return std::string(map.param); });
