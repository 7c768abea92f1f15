// Pause, finish, results and rewards, as a player goes through them.
#include "../modes/Rounds.h"
#include "../multiplayer/NotedRound.h"
#include "../Person.h"
#include "ai/AI_Deathmatch.h"
#include "app/Constants.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "engine/app/Screen.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "garage/lessons/ShopTutorial.h"
#include "hud/GUIinGame2.h"
#include "hud/PauseWindow.h"
#include "hud/UI_InGameUIs.h"
#include "hud/UI_MissionCompleteMessage.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RaceMissionController.h"
#include "profile/MissionManager.h"
#include "profile/TaskReward.h"
#include "ui/ModalWindows.h"
#include "ui/UI_StarCounter.h"
#include "vehicle/CarScript.h"

struct EndOfRoundTest : WithRound
{
    void SetUp() override
    {
        WithRound::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        Input::Reset();
        race = StartRace();
    }
    static RaceMissionController& StartRace()
    {
        RaceMissionController& started = Start<RaceMissionController>("Desert_Race_03");
        started.FirstTap();
        RunUntil([&] { return started.IsPlay(); }, 8);
        return started;
    }
    void Finish(int place) // zero-based
    {
        for (int bot = 1; bot <= place; ++bot)
            Finish(bot, 60 + float(bot));
        Finish(race->me, 83.45f);
    }
    void Finish(int participant, float time)
    {
        race->players[std::size_t(participant)]->laps = race->GetLaps();
        race->DriverFinishedGame(participant, time, false);
    }
    void FinishImpatiently(const std::function<void()>& press) // `press` would close the results
    {
        Finish(0);
        for (float waited = 0; waited < 8 && !person.Sees("EndRace"); waited += 0.2f)
            press(), person.Wait(0.2f);
        press();
        EXPECT_TRUE(person.Sees("EndRace")) << "players need time to notice that it is open";
        person.Wait(1);
        press();
        EXPECT_TRUE(person.Sees("Rewards"));
    }
    Person person;
    Ref<RaceMissionController> race;
};

TEST_F(EndOfRoundTest, RewardsMatchWhatIsShown)
{
    const int gold = Player().GetGold(), xp = Player().GetRate();
    race->players[1]->DNF = true;
    PauseWindow::PauseInit().Pause();
    Finish(1);
    person.patience = 12;
    EXPECT_FALSE(person.Sees("InGameUIs/Pause")) << "the pause window must not cover the results";
    EXPECT_EQ(person.Read("Finish/Shown/Middle/Place"), "2");
    person.WaitFor("EndRace/Next");
    EXPECT_EQ(person.Read("Line2/Value"), "01:23.45");
    EXPECT_EQ(person.Read("Line2/Driver/Name"), Player().data.name);
    EXPECT_EQ(person.Read("Line1/Value"), "Did not finish");
    person.Tap("EndRace/Next");
    person.WaitFor("Rewards/Panels/Box");
    const int shownGold = person.ReadAmount("Total/Gold"), shownXP = person.ReadAmount("Total/XP");
    EXPECT_EQ(Player().GetGold() - gold, shownGold);
    EXPECT_EQ(Player().GetRate() - xp, shownXP);

    person.Tap("Rewards/Ad/UniversalAdButton");
    person.Wait(10);
    EXPECT_EQ(person.ReadAmount("Total/Gold"), 2 * shownGold);
    EXPECT_EQ(person.ReadAmount("Total/XP"), 2 * shownXP);
    EXPECT_EQ(Player().GetGold() - gold, 2 * shownGold);
    EXPECT_EQ(Player().GetRate() - xp, 2 * shownXP);
    const int trophies = Player().cariera.trophies();
    EXPECT_EQ(person.Read("Trophies/Change"), Join("<color=#5BD66F>+", trophies, "</color> (", trophies, ")"));
    EXPECT_FALSE(person.Sees("Rewards/Ad/UniversalAdButton")) << "rewards can only be doubled once";
    EXPECT_EQ(person.ReadAmount("Purse/Coins/Amount"), Player().GetGold());
    Player().AddGold(1000, false); // reward of a contract
    EXPECT_EQ(person.ReadAmount("Purse/Coins/Amount"), Player().GetGold());
}

TEST_F(EndOfRoundTest, RewardNoticesWaitUntilTheRoundEnds)
{
    const char* const toast = "MissionToast/Place/Toast";
    TaskReward reward;
    reward.FromString("0#Coins#500");
    UI_MissionCompleteMessage::MessageStack("Daily event", "", "", UI_MissionCompleteMessage::NoNumber, &reward);
    const TaskItem& goal = *MissionManager::instance().GetMission()->submissions().front();
    MissionManager::instance().AddEventAction(goal.primaryTaskKey(), 1000);
    EXPECT_EQ(person.Read(Join(toast, "/Words/Title")), "Task done");
    person.Wait(4);
    EXPECT_FALSE(person.Sees(toast));
    Finish(0);
    EXPECT_EQ(person.Read(Join(toast, "/Words/Title")), "Daily event");
}

TEST_F(EndOfRoundTest, DoubleClickDoesNotSkipTheRewards)
{
    Finish(0);
    person.DoubleTap("EndRace/Next");
    person.Wait(1);
    EXPECT_TRUE(person.Sees("Rewards/Next"));
}

TEST_F(EndOfRoundTest, ImpatientKeyPressesDoNotHideTheResults)
{
    FinishImpatiently([this] { person.Press(Key::Enter); });
}

TEST_F(EndOfRoundTest, ImpatientClicksDoNotHideTheResults)
{
    const Vector2 next{1120, 50}; // where "Continue" appears
    FinishImpatiently([&] { person.Drag(next, next, 0.05f); });
}

TEST_F(EndOfRoundTest, DemotedPlayersSeeHowToClimbBack)
{
    constexpr int leagueThree = 300;
    Player().cariera.SetTrophys({leagueThree + 5, 400, 20, 10});
    Finish(5);
    person.Tap("EndRace/Next");
    const int left = Player().cariera.trophies();
    EXPECT_EQ(person.Read("Trophies/About"),
              Join("You fell to league 2. Trophies to climb back: ", leagueThree - left));
}

TEST_F(EndOfRoundTest, PromotionToALeagueIsShown)
{
    Player().cariera.SetTrophys({299, 299, 20, 10});
    Finish(0);
    person.Tap("EndRace/Next");
    EXPECT_EQ(person.Read("Trophies/About"), "<color=#5BD66F>You rose to league 3</color>");
}

TEST_F(EndOfRoundTest, EachNewLevelIsShownAndRewarded)
{
    Player().AddRate(Constants::StartOfLevel(4) - 10);
    Player().data.lastCheckedRate = Constants::StartOfLevel(3) - 10; // level 2 has already been shown
    race->Me()->scores = 50;
    Finish(0);
    const int crystals = Player().GetCry();
    person.Tap("EndRace/Next");
    for (const char* level : {"3", "4"})
    {
        EXPECT_EQ(person.Read("LevelUp/Panel/Ring"), level);
        person.Press(Key::Escape);
        EXPECT_TRUE(person.Sees("LevelUp/Panel")) << "it was open too briefly to be read";
        person.Wait(1);
        person.Press(Key::Escape);
    }
    person.Wait(5);
    EXPECT_FALSE(person.Sees("LevelUp/Panel"));
    EXPECT_EQ(Player().GetCry() - crystals, 3 + 4);
    EXPECT_EQ(person.Read("Ring/Number"), "4");
    EXPECT_EQ(person.ReadAmount("Rewards/Panels/Level/Won"), race->pay.XPSum());
}

TEST_F(EndOfRoundTest, StarsShowTheirGoalsAndNewOnesLightUp)
{
    SubContractCondition goals;
    for (int star = 0; star < 3; ++star)
        goals.AddTask("KillCars", float(star + 2), star);
    race->settings = std::make_shared<PreloaderMapSet>(Template<GameMissionController>("Desert_Race_03"), goals);
    race->settings->SetCampain(0, 0, 0);
    Player().SetContractMapComplete(0, 0, 0, /*place*/ 0);
    race->onStartSave.SetTaskCompelte(0);
    for (int star : {0, 1})
        Player().cariera.SetContractTaskComplete(0, 0, 0, star);
    const auto lit = [](const char* window)
    {
        std::string stars;
        for (const char* star : {"One", "Two", "Three"})
            stars +=
                Interface::FindShown(Join(window, "/Stars/", star, "/Star"))->Get<UI_StarOne>()->isOn() ? '*' : '-';
        return stars;
    };
    for (float value : {0, 0, 4})
        race->Owner().Add<TaskItemSubMission>().TaskItem::InitWithValues("KillCars", 4, value);
    PauseWindow::PauseInit().Pause();
    EXPECT_EQ(person.Read("Pause/Stars/Two/Text"), "Knock out cars:\u00A03");
    EXPECT_EQ(lit("Pause"), "*-*") << "including the progress of this round";
    EXPECT_FALSE(person.Sees("Pause/Stars/Four"));
    Finish(0);
    person.WaitFor("EndRace/Stars");
    EXPECT_EQ(lit("EndRace"), "*--");
    person.Wait(1);
    EXPECT_EQ(lit("EndRace"), "**-");
}

TEST_F(EndOfRoundTest, PlayersWhoLoseInTheCampaignGetHelp)
{
    race->settings =
        std::make_shared<PreloaderMapSet>(Template<GameMissionController>("Desert_Race_03"), SubContractCondition());
    race->settings->SetCampain(0, 0, 0);
    const float speed = race->settings->Bots().botFavoriteSpeedMin;
    Finish(3);
    person.WaitFor("EndRace/Help");
    PreloaderMapSet next = *race->settings;
    next.SetBots({});
    EXPECT_LT(next.Bots().botFavoriteSpeedMin, speed);
}

TEST_F(EndOfRoundTest, OpponentsInCompletedContractLevelsAdaptToWins)
{
    race->settings = std::make_shared<PreloaderMapSet>(Template<GameMissionController>("Desert_Race_03"),
                                                       SubContractCondition(), std::vector{true, true});
    race->settings->SetCampain(0, 0, 0);
    const float speed = race->settings->Bots().botFavoriteSpeedMin;
    Finish(0);
    race->settings->SetBots({});
    EXPECT_GT(race->settings->Bots().botFavoriteSpeedMin, speed);
}

TEST_F(EndOfRoundTest, UnfinishedRacesCountAsLastPlaceWithoutABox)
{
    race->Me()->DNF = true;
    Finish(5);
    person.WaitFor("EndRace/Next");
    person.Wait(1);
    EXPECT_EQ(person.Read("Line6/Value"), "Did not finish");
    person.Press(Input::PadButton(0));
    person.WaitFor("Rewards/Next");
    person.Wait(4);
    EXPECT_FALSE(person.Sees("Rewards/Panels/Box"));
    EXPECT_EQ(person.Read("Trophies/Change"), "<color=#5BD66F>+0</color> (0)") << "trophies can't become negative";
}

TEST_F(EndOfRoundTest, LostBoxesAreReported)
{
    while (Player().inventory().AddLootBox(0))
        ;
    Finish(0);
    person.Tap("EndRace/Next");
    person.WaitFor("Rewards/Panels/Box");
    EXPECT_FALSE(person.Sees("Panels/Box/New"));
    EXPECT_EQ(person.Read("Panels/Box/Time"), "Box lost: all four places were taken.");
}

TEST_F(EndOfRoundTest, DoubledBoxWithoutASlotIsReported)
{
    while (Player().inventory().AddLootBox(0))
        ;
    Player().inventory().unopenedLootBoxes.pop_back();
    Finish(0);
    person.Tap("EndRace/Next");
    person.Tap("Rewards/Ad/UniversalAdButton");
    person.Wait(8);
    EXPECT_TRUE(person.Sees("Panels/Box/New"));
    EXPECT_EQ(person.Read("Panels/Box/Time"), "No place for the second one.");
}

TEST_F(EndOfRoundTest, SteeringKeysDoNotStartTheRewardVideo)
{
    Finish(5);
    person.Tap("EndRace/Next");
    person.WaitFor("Rewards/Ad/UniversalAdButton");
    person.Wait(0.5f);
    person.Press(Key::Left);
    person.Press(Key::Enter);
    person.WaitUntil("the round is left", [] { return !GameMissionController::Instance(); });
}

TEST_F(EndOfRoundTest, OnlyDeathsBeforeTheFinishCount)
{
    const auto wreck = [this] { Damage::SendDamage(10'000, 1, *race->MyCar()->GetRootNode(), DamageType::rocket); };
    wreck();
    person.Wait(8); // respawned, and no longer invulnerable
    Finish(0);
    wreck();
    person.WaitFor("EndRace/Next");
    EXPECT_EQ(person.Read("Line1/Deaths"), "1");
    EXPECT_EQ(person.Read("EndRace/You/Place"), "1");
}

TEST_F(EndOfRoundTest, NewPlayersSeeTheirFirstBox)
{
    Player().cariera.tutorials.assign(3, true);
    Finish(1);
    person.patience = 12;
    person.WaitFor("Line2/Box");
    EXPECT_FALSE(Interface::FindShown("Line2/Box")->Get<Image>()->sprite.empty());
}

TEST_F(EndOfRoundTest, NewPlayersCanRepeatTheRaceToWinABox)
{
    Player().cariera.tutorials.assign(3, true);
    ShopTutorial::BeginAnew();
    Finish(4);
    person.Tap("EndRace/Next");
    person.Tap("Confirm/Panel/Answers/Yes");
    person.WaitUntil("the same race begins again", [this] { return race->resultPlayers.empty() && race->MyCar(); });
    EXPECT_FALSE(person.Sees("EndRace"));
}

TEST_F(EndOfRoundTest, NewPlayersCanContinueWithoutABox)
{
    Player().cariera.tutorials.assign(3, true);
    ShopTutorial::BeginAnew();
    Finish(4);
    person.Tap("EndRace/Next");
    person.Tap("Confirm/Panel/Answers/No");
    person.Tap("Rewards/Next");
    person.WaitUntil("the round is left", [] { return !GameMissionController::Instance(); });
}

TEST_F(EndOfRoundTest, RoundsContinueDuringAPause)
{
    UI_InGameUIs::instance().SetInternetState(UI_InGameUIs::InternetState::OK);
    person.Wait(0.1f);
    EXPECT_TRUE(person.Sees("InGameUIs/Network"));
    PauseWindow& pause = PauseWindow::PauseInit();
    const float before = race->gamePlayeTime();
    pause.Pause();
    person.Wait(1);
    EXPECT_GT(race->gamePlayeTime(), before + 0.9f);
    person.Press(Key::Escape);
    EXPECT_FALSE(person.Sees("InGameUIs/Pause"));

    pause.Pause();
    person.Wait(0.3f); // the menu animates in
    EXPECT_FALSE(person.Sees("Pause/Menu/Restart")) << "races can't be restarted just because they go badly";
    pause.Restart();
    person.WaitUntil("the race has restarted", [this] { return race->gamePlayeTime() == 0 && race->MyCar(); });
    EXPECT_FALSE(person.Sees("InGameUIs/Pause"));

    const int gold = Player().GetGold(), xp = Player().GetRate();
    person.WaitUntil("the start lights appear",
                     [&]
                     {
                         GUIinGame2::instance->Pause();
                         return pause.Owner().IsActive();
                     });
    EXPECT_FALSE(race->IsPlay() || person.Sees("Pause/Costs")) << "leaving before the start is free";
    pause.Resume();
    person.WaitUntil("the green light", [this] { return race->IsPlay(); });
    race->Me()->scores = 40;
    race->Me()->LvlKillScore = 25;
    pause.Pause();
    person.Wait(0.3f); // the menu animates in
    EXPECT_EQ(person.Read("Costs/XP"), "40") << "the pause lists what the player would lose";
    EXPECT_EQ(person.Read("Costs/Coins"), "25");
    EXPECT_FALSE(person.Sees("Costs/Trophies")) << "the player has no trophies to lose";
    person.Tap("Pause/Menu/Garage");
    person.Wait(0.5f); // time to read the question
    person.Press(Key::Enter);
    EXPECT_TRUE(person.Sees("Pause/Menu/Garage")) << "pressing Enter repeatedly must not end the round";
    person.Tap("Pause/Menu/Garage");
    EXPECT_NE(person.Read("Confirm/Panel/Message").find("<b>40</b>"), std::string::npos);
    race->Me()->scores = 55;
    person.Wait(0.1f);
    EXPECT_NE(person.Read("Confirm/Panel/Message").find("<b>55</b>"), std::string::npos)
        << "the round continues meanwhile";
    person.Tap("Confirm/Panel/Answers/Yes");
    person.WaitUntil("the round is over", [] { return !GameMissionController::Instance(); });
    EXPECT_FALSE(person.Sees("InGameUIs/Pause") || person.Sees("InGameUIs/Network"));
    EXPECT_EQ(Player().GetGold(), gold) << "leaving gives no reward";
    EXPECT_EQ(Player().GetRate(), xp);
    EXPECT_TRUE(Player().cariera.isOnGame()) << "the garage will count the round as lost";
}

TEST_F(EndOfRoundTest, LeavingBeforeTheStartCostsNothing)
{
    PauseWindow& pause = PauseWindow::PauseInit();
    pause.Restart();
    const auto isPaused = [&]
    {
        GUIinGame2::instance->Pause();
        return pause.Owner().IsActive();
    };
    person.WaitUntil("the race has restarted", [this] { return race->gamePlayeTime() == 0 && race->MyCar(); });
    person.WaitUntil("the start lights appear", isPaused);
    EXPECT_TRUE(Player().cariera.isOnGame());
    person.Tap("Pause/Menu/Garage");
    person.WaitUntil("the round is over", [] { return !GameMissionController::Instance(); });
    EXPECT_FALSE(Player().cariera.isOnGame());
}

TEST_F(EndOfRoundTest, BotsTakeOverDuringAPause)
{
    PauseWindow& pause = PauseWindow::PauseInit();
    CarScript& car = *race->MyCar();
    pause.Pause();
    EXPECT_TRUE(car.myAi);
    Run(60);
    EXPECT_GE(race->Me()->laps, 1);
    EXPECT_GT(race->GetDriverPos(*race->Me()), 1) << "the bot doesn't win the race for the player";
    EXPECT_LT(race->GetDriverPos(*race->Me()), 6);
    for (int pauses = 0; pauses < 2; ++pauses)
    {
        pause.Pause();
        Run(0.1f);
        pause.Resume();
        Run(1.5f);
        EXPECT_TRUE(car.myAi) << "the car may be in a bend";
    }
    Input::SetKey(Key::Right, true);
    Run(0.1f);
    EXPECT_FALSE(car.myAi);
    EXPECT_EQ(car.AImaxSpeedLimit, 1);
    const float heading = car.currentRotation();
    Run(0.5f);
    EXPECT_GT(DeltaAngle(heading, car.currentRotation()), 5);
    Input::SetKey(Key::Right, false);
    pause.Pause();
    Run(1);
    pause.Resume();
    Run(2.1f);
    EXPECT_FALSE(car.myAi) << "the player is back, even without steering";
    race->players[5]->currentCar->myAi->botFavoriteSpeedMin = 0.5f;
    pause.Pause();
    EXPECT_EQ(car.AImaxSpeedLimit, 0.5f) << "players who keep losing have slow opponents, but can't win by pausing";
}

TEST_F(EndOfRoundTest, DemosContinueAfterAPause)
{
    RaceMissionController::PlayerReciveAI();
    Run(5);
    const CarScript& car = *race->MyCar();
    const AI_Deathmatch* const driver = car.myAi.Get();
    ASSERT_TRUE(driver);
    PauseWindow::PauseInit().Pause();
    Run(1);
    PauseWindow::PauseInit().Resume();
    Run(3);
    EXPECT_EQ(car.myAi.Get(), driver);
}

TEST_F(EndOfRoundTest, EndOfRoundClosesTheLeaveConfirmation)
{
    race->Me()->scores = 40;
    PauseWindow::PauseInit().Pause();
    person.Wait(0.3f); // the menu animates in
    person.Tap("Pause/Menu/Garage");
    EXPECT_TRUE(ModalWindows::IsOpen());
    Finish(1);
    person.WaitFor("EndRace/Next");
    EXPECT_FALSE(ModalWindows::IsOpen());
}

// Online, the clients need a moment to agree on the results. Nothing may change the player's own result meanwhile.
TEST_F(EndOfRoundTest, OnlineResultsCannotBeLostAfterTheFinish)
{
    TaskItemSubMission& unharmed = race->Owner().Add<TaskItemSubMission>();
    unharmed.InitWithValues(MissionManager::kNoDeath, 1, 0, 0, -1, false);
    MissionManager::instance().AddContractTask(unharmed);
    const int gold = Player().GetGold();
    Run(6);
    NotedRound online;
    Finish(0);
    Run(0.3f);
    Damage::SendDamage(10'000, 1, *race->MyCar()->GetRootNode(), DamageType::rocket);
    EXPECT_FALSE(race->MyCar()->GetRootNode()->IsDead());
    EXPECT_FALSE(Player().cariera.isOnGame()) << "the garage would deduct trophies for a round that was left";
    race->EndGame(true); // without waiting for the results
    EXPECT_GT(Player().GetGold(), gold);
    EXPECT_TRUE(unharmed.IsCompleted());
}

// All other players leave, the winner last. The remaining player still gets the usual twenty seconds to finish.
TEST_F(EndOfRoundTest, LastRemainingPlayerIsSecondBehindTheWinner)
{
    NotedRound online;
    Run(15);
    Finish(1, 100);
    race->Me()->lastCheckpointTime = 98;
    for (const int other : {2, 3, 4, 5, 1})
        race->PlayerWasDisconnected(other);
    Run(20);
    EXPECT_FALSE(race->IsDriverFinished(race->me));
    Run(30);
    person.WaitFor("EndRace/Next");
    EXPECT_EQ(person.Read("EndRace/You/Place"), "2");
    EXPECT_EQ(person.Read("Line2/Driver/Name"), Player().data.name);
    EXPECT_EQ(person.Read("Line2/Value"), "Did not finish");
}
