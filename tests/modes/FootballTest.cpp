// Teams, ball, goals and rewards of car football and hockey. ./test modes plays whole matches.
#include "../multiplayer/NotedRound.h"
#include "../Person.h"
#include "../trials/MatchTrial.h"
#include "ai/AI_Football.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/DropObjectScript.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpsManager.h"
#include "combat/Tesla.h"
#include "engine/interface/Interface.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/sound/AudioSource.h"
#include "engine/storage/Preferences.h"
#include "hud/GUIinGame2.h"
#include "hud/PauseWindow.h"
#include "modes/FootballGate.h"
#include "modes/FootBallItem.h"
#include "modes/FootBallMissionController.h"
#include "modes/MapInfo.h"
#include "profile/MissionManager.h"
#include "profile/StatSystem.h"
#include "Rounds.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"
#include <ctime>

struct Football : WithRound
{
    void Play(const char* ground = "Football_00") // starts at the kick-off, with bots switched off
    {
        match = Start<FootBallMissionController>(ground);
        for (AI_Football* bot : match->Owner().GetAll<AI_Football>())
            bot->SetOn(false);
        match->PreFirstTap();
        RunUntil([&] { return match->IsPlay(); }, 20);
        ASSERT_TRUE(match->IsPlay());
        if (PlayerInputReciver::instance)
            PlayerInputReciver::instance->SetOn(false);
        ball = FootBallItem::instance;
    }
    CarScript& Car(int player) const { return *match->players[std::size_t(player)]->currentCar; }
    void Place(int player, Vector3 at, float yaw = 0, Vector3 speed = Vector3(0)) const
    {
        Car(player).NetRespawnSync(at, Turn(yaw, Up));
        Car(player).CarReborn(true);
        Car(player).cachedRigidBody()->SetVelocity(speed);
        Car(player).SetTargetAngle(yaw);
        Car(player).SetAcceleration(speed != Vector3(0), false);
    }
    void GiveBall(int player) const { ball->PickUp(*match->players[std::size_t(player)], false); }
    void Shoot(int team) const // shoots into this team's own goal
    {
        ball->Drop(match->TeamByIndex(team)->gate->Owner().Position() * 0.95f);
        ball->localRigidbody().SetVelocity({team == 1 ? -20 : 20, 0, 0});
    }
    std::array<int, 2> Score() const { return {match->TeamByIndex(1)->score, match->TeamByIndex(2)->score}; }
    using Goals = std::array<int, 2>;

    Ref<FootBallMissionController> match;
    Ref<FootBallItem> ball;
};

TEST_F(Football, StartPositionsAreMirroredAndRotateWithEachGoal)
{
    Play();
    const std::vector<Ref<Object>>& places = MapInfo::instance()->respawns;
    for (int player = 0; player < 6; ++player)
        EXPECT_EQ(match->players[std::size_t(player)]->teamIndex, 1 + player % 2);
    EXPECT_EQ(&match->GetRespawnForPlayer(0), places[0].Get());
    EXPECT_EQ(&match->GetRespawnForPlayer(3), places[3].Get());
    match->TeamByIndex(1)->score = 1;
    EXPECT_EQ(&match->GetRespawnForPlayer(0), places[2].Get());
    EXPECT_EQ(&match->GetRespawnForPlayer(5), places[1].Get());
    for (int i = 0; i < 3; ++i)
    {
        const Object &mine = *places[std::size_t(2 * i)], &theirs = *places[std::size_t(2 * i + 1)];
        EXPECT_LT(Distance(mine.Position(), -theirs.Position()), 0.1f) << "both teams are equally far from the ball";
        EXPECT_LT(AngleBetween(match->respawnRotation(mine) * Forward, -Flat(mine.Position())), 1);
    }
}

TEST_F(Football, PausingStopsAutomaticGas)
{
    Preferences::SetInt("autoMoving", 1);
    Play();
    PlayerInputReciver::instance->SetOn(true);
    GUIinGame2& hud = *GUIinGame2::instance;
    hud.CheckAutomove();
    Run(1.5f);
    EXPECT_GT(Length(Car(0).cachedRigidBody()->Velocity()), 5);
    hud.Pause();
    Run(6);
    EXPECT_LT(Length(Car(0).cachedRigidBody()->Velocity()), 2);
    hud.PauseWindowObj->Resume();
    Run(1.5f);
    EXPECT_GT(Length(Car(0).cachedRigidBody()->Velocity()), 5);
    Preferences::Remove("autoMoving");
}

TEST_F(Football, TeamListsCanBeReadAndChanged)
{
    Play();
    AI_Football& bot = *match->Owner().GetAll<AI_Football>().at(1);
    ASSERT_TRUE(bot.botPlayerIndex == match->players[1].get());
    bot.SetOn(true);
    Run(0.1f);
    EXPECT_EQ(match->GetTeamList(), (FootBallMissionController::TeamLists{0, 2, 4, 1, 3, 5}));
    EXPECT_TRUE(match->TeamByIndex(1)->isTeamFull());
    const FootBallMissionController::TeamLists swapped{1, 2, -1, 0, 99, 5};
    match->SetTeamLists(swapped);
    EXPECT_EQ(match->GetTeamList(), (FootBallMissionController::TeamLists{1, 2, -1, 0, 5, -1}));
    EXPECT_EQ(match->players[0]->teamIndex, 2);
    EXPECT_FALSE(match->TeamByIndex(2)->isTeamFull());

    using Mode = AI_Football::aiMode;
    match->roundTime = 10; // late enough for bots to stop defending
    bot.currentState = Mode::Sleep;
    Place(1, match->TeamByIndex(1)->gate->Owner().Position() * 0.7f);
    RunUntil([&] { return bot.currentState == Mode::Front || bot.currentState == Mode::Back; }, 10);
    EXPECT_EQ(bot.currentState, Mode::Back) << "this half belonged to the opponents before";
}

TEST_F(Football, GoalsCountOnceAndResetAllCars)
{
    AudioSystemManager::InitAudio();
    Play();
    const int starts = StatSystem::GetInt(StatisticKeys::Starts);
    AudioSystemManager::musicManager->inGameMusicNames = {"another"};
    Place(1, {30, 0, 0});
    GiveBall(0);
    Car(3).InstantSelfKill(DamageType::car, false);
    Shoot(2);
    RunUntil([&] { return match->isGoalAnimation(); }, 1);
    EXPECT_EQ(Score(), (Goals{1, 0}));
    EXPECT_EQ(match->players[0]->goals, 1);
    GiveBall(1); // a catch and a kick from before the goal, delayed by the network
    ball->Kick(Forward, 1, true);
    match->DropBall(Car(0));
    EXPECT_TRUE(ball->IsHidden());
    EXPECT_EQ(match->Ball(), nullptr);
    EXPECT_GT(Length(Car(1).cachedRigidBody()->Velocity()), 30) << "cars are thrown out of the goal";
    const float clock = match->gameTime.Value();
    match->TeamByIndex(2)->gate->GOAL();
    match->CarActivateAnility(0, 0);
    EXPECT_EQ(Score(), (Goals{1, 0}));

    RunUntil([&] { return match->gameState == GameMissionController::GameState::Briffing; }, 5);
    EXPECT_EQ(match->gameTime.Value(), clock);
    Car(0).AddNitro(0.5f);
    Run(0.6f);
    EXPECT_LE(Car(0).powerUpNitroTime, 0) << "otherwise the nitro flames would burn until the kick-off";
    for (int player = 0; player < 6; ++player)
    {
        EXPECT_LT(Distance(Car(player).Owner().Position(), match->GetRespawnForPlayer(player).Position()), 1) << player;
        EXPECT_FALSE(Car(player).isDestroyed || Car(player).GetRootNode()->undestracted) << player;
    }
    EXPECT_LT(Length(Flat(ball->Owner().Position())), 0.1f);
    EXPECT_FALSE(ball->IsHidden());
    RunUntil([&] { return match->IsPlay(); }, 5);
    EXPECT_TRUE(match->IsPlay());
    EXPECT_NE(AudioSystemManager::musicManager->Owner().GetBelow<AudioSource>()->clip, "another")
        << "the music continues";
    EXPECT_EQ(StatSystem::GetInt(StatisticKeys::Starts), starts) << "a kick-off doesn't count as a new round";
}

TEST_F(Football, LeavingAtALaterKickOffCountsAsALoss)
{
    Play();
    Shoot(2);
    RunUntil([&] { return match->gameState == GameMissionController::GameState::Briffing; }, 10);
    GUIinGame2::instance->Pause();
    PauseWindow::PauseInit().EndGame();
    RunUntil([&] { return !match; }, 5);
    EXPECT_FALSE(match);
    EXPECT_TRUE(Player().cariera.isOnGame()) << "the garage will count it as lost";
}

// A goal is credited to the last player who touched the ball, unless they only deflected an opponent's shot.
TEST_F(Football, GoalsAreCreditedToTheShooter)
{
    Play("Football_01_Hockey");
    const auto hit = [this](int player)
    {
        ball->Drop({5, 0, 0});
        Run(0.6f);
        Place(player, {0, 0, 0}, 90, {12, 0, 0});
        RunUntil([&] { return ball->lastHiter == player; }, 1);
        EXPECT_EQ(ball->lastHiter, player);
        Place(player, {0, 0, 14});
    };
    struct Case
    {
        const char* what;
        std::vector<int> touches;
        float wait;
        int goal, scorer; // player 0 defends goal 1, player 1 goal 2; scorer -1: nobody
    };
    for (const Case& one : {Case{"a plain goal", {0}, 0, 2, 0}, Case{"an own goal", {0}, 0, 1, -1},
                            Case{"nobody touched it", {}, 0, 2, -1}, Case{"a late own goal", {1, 0}, 3.5f, 1, -1}})
    {
        const int before = match->players[0]->goals + match->players[1]->goals;
        const Goals score = Score();
        ball->Appear();
        for (const int player : one.touches)
            hit(player);
        ball->localRigidbody().SetVelocity(Vector3(0));
        Run(one.wait);
        match->TeamByIndex(one.goal)->gate->GOAL();
        EXPECT_EQ(Score()[std::size_t(2 - one.goal)], score[std::size_t(2 - one.goal)] + 1) << one.what;
        EXPECT_EQ(match->players[0]->goals + match->players[1]->goals, before + (one.scorer >= 0)) << one.what;
        Run(1);
        const std::string shown = Person::Shown();
        EXPECT_EQ(shown.find("scores!") != shown.npos, one.scorer >= 0) << one.what;
        RunUntil([&] { return !match->isGoalAnimation() && match->IsPlay(); }, 10);
    }
}

TEST_F(Football, PushingThePuckCountsAsAShotWhenItIsReleased)
{
    Play("Football_01_Hockey");
    Place(1, {0, 0, -14});
    ball->Drop({10, 0, 15.5f});
    Run(0.6f);
    Place(0, {10, 0, 10}, 0, {0, 0, 6}); // the car holds the puck against the boards
    RunUntil([&] { return ball->lastHiter == 0; }, 2);
    ASSERT_EQ(ball->lastHiter, 0);
    Run(4);
    Place(0, {0, 0, 0});
    Run(0.1f);
    ball->ExplosionKick(Forward, match->players[1].get(), 0, false, Vector3(0));
    match->TeamByIndex(2)->gate->GOAL();
    EXPECT_EQ(match->players[0]->goals, 1) << "not an own goal of the keeper who touched it last";
}

TEST_F(Football, BallIsCaughtStolenKickedAndDropped)
{
    Play();
    Place(0, {-10, 0, 0}, 90, {10, 0, 0});
    RunUntil([&] { return bool(ball->owner); }, 2);
    EXPECT_TRUE(match->CarriesBall(*match->players[0]));
    Place(0, {-10, 0, -10}, 90, {20, 0, 0});
    Run(0.3f);
    EXPECT_NEAR(Length(Car(0).cachedRigidBody()->Velocity()), ball->maxCarrierSpeed, 1)
        << "carriers are slower, so that others can catch them";

    Place(0, {-20, 0, -10});
    // An opponent who rams the carrier takes the ball, and can't lose it immediately.
    match->PlayerReciveDamage(Car(1), 10, false);
    match->PlayerReciveDamage(Car(2), 10, false);
    Run(0.1f);
    EXPECT_TRUE(match->CarriesBall(*match->players[1]));
    Run(0.8f);
    match->PlayerReciveDamage(Car(3), 10, false);
    Run(0.1f);
    EXPECT_TRUE(match->CarriesBall(*match->players[1])) << "teammates don't take the ball";

    // The fire and drop buttons kick the ball without using a charge.
    Place(0, {0, 0, 0}, 90);
    for (const auto& [slot, least] : {std::pair{0, 20.f}, std::pair{1, -8.f}})
    {
        GiveBall(0);
        Run(0.05f);
        const int charges = match->players[0]->powerups->powerups[std::size_t(slot)]->count;
        match->CarActivateAnility(slot, 0);
        EXPECT_FALSE(ball->owner);
        const float speed = ball->localRigidbody().Velocity().x;
        EXPECT_TRUE(slot == 0 ? speed > least : speed < -4 && speed > least) << speed;
        EXPECT_EQ(match->players[0]->powerups->powerups[std::size_t(slot)]->count, charges);
    }

    // The ball is dropped when its carrier dies, and reset when it leaves the field.
    GiveBall(2);
    Car(2).InstantSelfKill(DamageType::car, false);
    Run(0.1f);
    EXPECT_FALSE(ball->owner);
    GiveBall(0);
    ball->PickUp(*match->players[2], /*isFromNet*/ true);
    EXPECT_FALSE(ball->owner) << "a catch by a destroyed car, delayed by the network";
    ball->Drop({20, 1, 25});
    Run(0.3f);
    EXPECT_LT(Length(Flat(ball->Owner().Position())), 3);
}

TEST_F(Football, KnockingOutTeammatesScoresNothing)
{
    Play();
    match->DriverKillDriver(0, 2, DamageType::mine, 0, false);
    EXPECT_EQ(match->Me()->LvlKill, 0);
    EXPECT_EQ(match->Me()->scores, 0);
    match->DriverKillDriver(0, 1, DamageType::mine, 0, false);
    EXPECT_EQ(match->Me()->LvlKill, 1);
    EXPECT_GT(match->Me()->scores, 0);
}

TEST_F(Football, KickHintIsShownUntilThePlayerHasKicked)
{
    Person person;
    Play();
    Run(5);
    for (const int carrier : {1, 0})
    {
        EXPECT_FALSE(person.Sees("Hint/Plate"));
        GiveBall(carrier);
        Run(0.2f);
    }
    EXPECT_FALSE(person.Sees("Hint/Plate")) << "the player may lose the ball at once";
    Run(0.1f);
    EXPECT_TRUE(person.Sees("Hint/Plate"));
    GiveBall(1);
    Run(0.5f);
    EXPECT_TRUE(person.Sees("Hint/Plate")) << "leaves time to read it";
    Run(0.6f);
    EXPECT_FALSE(person.Sees("Hint/Plate")) << "the player no longer has the ball";
    Run(5);
    GiveBall(0);
    Run(0.3f);
    EXPECT_TRUE(person.Sees("Hint/Plate"));
    EXPECT_TRUE(person.Sees("Hint/Hand"));
    GUIinGame2::instance->AbilityRocket();
    Run(0.1f);
    EXPECT_FALSE(ball->owner);
    EXPECT_FALSE(person.Sees("Hint/Plate"));
    Run(6);
    GiveBall(0);
    Run(0.3f);
    EXPECT_FALSE(person.Sees("Hint/Plate")) << "the player knows it now";
    EXPECT_TRUE(Preferences::GetInt("knowsKick"));
}

TEST_F(Football, KicksFollowTheCarsHeadingEvenWhileSliding)
{
    Play();
    Place(0, {0, 0, 0}, 90, {12, 0, 9});
    GiveBall(0);
    match->CarActivateAnility(0, 0);
    EXPECT_LT(AngleBetween(Flat(ball->localRigidbody().Velocity()), Flat(Car(0).Owner().Forward())), 1);
    EXPECT_GT(ball->localRigidbody().Velocity().x, 30) << "it keeps the car's speed in that direction";
}

TEST_F(Football, PuckIsSteeredTowardTheGoalAndStaysOnTheIce)
{
    Play("Football_01_Hockey");
    EXPECT_NEAR(ball->Owner().Position().y, 0, 0.05f);
    Place(0, {-12, 0, 1}, 90, {22, 0, 0});
    const float health = Car(0).GetRootNode()->currentHP();
    RunUntil([&] { return ball->lastHiter == 0; }, 2);
    Run(0.1f);
    EXPECT_FALSE(ball->owner);
    EXPECT_EQ(Car(0).GetRootNode()->currentHP(), health) << "the puck doesn't damage cars";
    EXPECT_GT(ball->localRigidbody().Velocity().x, 8);
    EXPECT_NEAR(ball->Owner().Position().y, 0, 0.1f);
    ball->localRigidbody().SetVelocity({0, 0, 200});
    Run(0.02f);
    EXPECT_LT(Length(ball->localRigidbody().Velocity()), 53) << "faster pucks would pass through the boards";
}

// A tied match continues until the next goal.
TEST_F(Football, OvertimeEndsWithAGoalAndRewardsTheTeam)
{
    Play();
    match->rewardMoney = match->rewardXP = 100;
    const int gold = Player().GetGold(), xp = Player().GetRate();
    match->gameTime.SetValue(0.01f);
    Run(1);
    EXPECT_TRUE(match->IsPlay());
    GiveBall(0);
    Shoot(2);
    RunUntil([&] { return match->IsDriverFinished(0); }, 10);
    ASSERT_TRUE(match->IsDriverFinished(0));
    EXPECT_TRUE(match->IsMyTemaWin());
    EXPECT_EQ(match->GetMyFinishPosition(), 0);
    EXPECT_EQ(match->resultPlayers.size(), 6u);
    EXPECT_EQ(match->GetRewardGold(), 100);
    EXPECT_EQ(match->GetRewardGoldBonus(), Constants::instance().FootballGoldRewardPoints);
    EXPECT_EQ(Player().GetGold() - gold, match->pay.GoldSum());
    EXPECT_EQ(Player().GetRate() - xp, match->pay.XPSum());
    match->TeamByIndex(2)->score = 5;
    EXPECT_EQ(match->GetMyFinishPosition(), 3);
    EXPECT_EQ(match->GetRewardGold(), 20);
    EXPECT_EQ(match->GetRewardXP(), 15);
}

TEST_F(Football, LeavingDuringTheLastGoalAnimationCountsAsAWin)
{
    for (const bool isByPause : {true, false})
    {
        Player().cariera.SetTrophys({});
        Play();
        match->gameTime.SetValue(0.01f);
        Run(1);
        EXPECT_FALSE(match->IsOver());
        GiveBall(0);
        Shoot(2);
        RunUntil([&] { return match->isGoalAnimation(); }, 5);
        if (isByPause)
        {
            GUIinGame2::instance->Pause();
            PauseWindow::PauseInit().EndGame();
            RunUntil([&] { return !match; }, 5);
        }
        else
            World::NotifyQuit();
        EXPECT_FALSE(Player().cariera.isOnGame()) << "it must not count as running away";
        EXPECT_GT(Player().cariera.trophies(), 0);
    }
}

TEST_F(Football, OnlineMatchesEndWhenTheServerSaysSo)
{
    Play();
    GiveBall(0);
    Shoot(2);
    RunUntil([&] { return match->isGoalAnimation(); }, 5);
    EXPECT_FALSE(match->IsOver());
    match->EndGameLocaly();
    EXPECT_TRUE(match->IsOver()) << "otherwise leaving now would count as running away";
}

TEST_F(Football, LastSecondEqualizersLeadToOvertime)
{
    Play();
    match->TeamByIndex(2)->score = 1;
    match->gameTime.SetValue(1.4f);
    Run(0.8f);
    match->TeamByIndex(2)->gate->GOAL();
    EXPECT_LT(RunUntil([] { return Person().Sees("Overtime"); }, 10), 10);
    TaskItemSubMission& goal = match->Owner().Add<TaskItemSubMission>();
    goal.InitWithValues(MissionManager::kGoalOvertime, 1, 0, 0, -1, false);
    MissionManager::instance().AddContractTask(goal);
    match->TeamByIndex(2)->gate->GOAL();
    EXPECT_TRUE(goal.IsCompleted());
}

TEST_F(Football, OvertimeIsAnnouncedAgainAfterAnotherTie)
{
    Play();
    const auto isAnnounced = [] { return Person().Sees("Overtime"); };
    match->gameTime.SetValue(0.95f);
    EXPECT_LT(RunUntil(isAnnounced, 1), 1);
    for (const int loser : {2, 1})
    {
        match->TeamByIndex(loser)->gate->GOAL();
        RunUntil([&] { return !match->IsPlay(); }, 10);
        RunUntil([&] { return match->IsPlay(); }, 10);
        Run(0.1f);
        EXPECT_EQ(isAnnounced(), loser == 1);
    }
}

TEST_F(Football, WinsCountForTheWholeTeam)
{
    Play();
    match->TeamByIndex(1)->score = 3;
    match->players[2]->goals = 2;                        // a bot is the best player of the team
    match->Me()->LvlKill = 1, match->Me()->LvlDeath = 2; // ranks higher than no kills and no deaths
    match->gameTime.SetValue(0.1f);
    Run(1);
    EXPECT_EQ(match->GetMyFinishPosition(), 1);
    EXPECT_EQ(Player().cariera.GetGameTypeWins(GameType::trashball), 1);
}

// A defender who takes the ball in the goal and is pushed on doesn't score an own goal. One who carries it there does.
TEST_F(Football, TacklesOnTheGoalLineAreNotOwnGoals)
{
    Play();
    for (const auto& [carried, goals] : {std::pair{0.2f, 1}, {1.5f, 0}})
    {
        match->players[0]->goals = 0;
        ball->Appear();
        GiveBall(0);
        Run(3.5f); // for longer than a shot counts
        GiveBall(1);
        Run(carried);
        match->TeamByIndex(2)->gate->GOAL();
        EXPECT_EQ(match->players[0]->goals, goals) << carried;
        RunUntil([&] { return !match->isGoalAnimation() && match->IsPlay(); }, 10);
    }
}

TEST_F(Football, TeslaBoltsKickTheBallOnlyWhenTheyHitIt)
{
    Play();
    const auto speedAfter = [&](Object& struck)
    {
        Tesla::SendTeslaSplashDamage(Car(2).Owner(), struck, /*health*/ nullptr, 1, 5);
        Run(0.1f);
        return Length(ball->localRigidbody().Velocity());
    };
    EXPECT_LT(speedAfter(Car(4).Owner()), 0.1f);
    EXPECT_GT(speedAfter(ball->Owner()), 5);
}

TEST_F(Football, MinesKickTheBallOnce)
{
    Play();
    MineScript& mine = *ObjectCache::Mine({10, 0, 10})->Get<MineScript>();
    mine.lifeTime = 30;
    mine.SetOwner(match->players[1].get());
    Run(1); // until it is armed
    ball->Drop({10, 1, 10});
    EXPECT_LT(RunUntil([&] { return Length(ball->localRigidbody().Velocity()) > 5; }, 2), 1);
    EXPECT_FALSE(mine.Owner().IsActive());
}

// If clients forwarded the events they receive, these would never end. If they sent none, the ball would differ.
TEST_F(Football, BallEventsAreSentOnlyByTheClientThatCausedThem)
{
    Play();
    NotedRound online;
    for (const bool isFromNet : {false, true})
    {
        online.sent.clear();
        ball->PickUp(*match->players[0], isFromNet);
        EXPECT_EQ(bool(ball->owner), isFromNet) << "it counts only when the server confirms it";
        ball->Kick(Forward, 1, isFromNet);
        match->Goal(2, 0, isFromNet);
        using Lines = std::vector<std::string>;
        EXPECT_EQ(online.sent, (isFromNet ? Lines{} : Lines{"ball 0", "kick", "goal 2 0"}));
        EXPECT_EQ(match->isGoalAnimation(), isFromNet);
    }
}

TEST_F(Football, LastRemainingPlayerWinsOnline)
{
    Play();
    NotedRound online;
    for (int rival = 1; rival < 6; ++rival)
        NotedRound::TakePart(Car(rival), /*isMine*/ false);
    match->InstantEndGame();
    Run(0.1f);
    EXPECT_EQ(match->WinnerTeam(), match->Me()->teamIndex);
    EXPECT_LT(match->GetMyFinishPosition(), 3);
    EXPECT_EQ(online.sent, std::vector<std::string>{"finish 0 0"})
        << "otherwise the server would wait for the player's finish";
}

TEST_F(Football, TeamsAreBalancedWhenPlayersLeaveBeforeTheKickOff)
{
    match = Start<FootBallMissionController>("Football_00");
    NotedRound online;
    for (const int leaves : {1, 3, 5})
        match->PlayerWasDisconnected(leaves);
    EXPECT_EQ(match->GetTeamList(), (FootBallMissionController::TeamLists{0, 2, -1, 4, -1, -1}));
    EXPECT_EQ(match->gameState, GameMissionController::GameState::Briffing);
    EXPECT_LT(Distance(Car(4).Owner().Position(), MapInfo::instance()->respawns[1]->Position()), 1);
}

TEST_F(Football, TeamsAreBalancedWhenPlayersLeaveDuringLoading)
{
    FootBallMissionController& loading = *Copy(Template("Football_00")).Get<FootBallMissionController>();
    NotedRound online;
    for (int player = 0; player < 6; ++player)
        loading.ClientDriverRegistration(Driver::CreateDriver(false));
    for (const int leaves : {1, 3, 5})
        loading.PlayerWasDisconnected(leaves);
    EXPECT_EQ(loading.GetTeamList(), (FootBallMissionController::TeamLists{0, 2, -1, 4, -1, -1}));
}

TEST_F(Football, BallSurvivesWhenItsCarrierLeavesAfterAGoal)
{
    Play();
    GiveBall(1);
    match->TeamByIndex(1)->gate->GOAL();
    Run(0.5f);
    Car(1).Owner().Destroy();
    RunUntil([&] { return !match->isGoalAnimation() && match->IsPlay(); }, 10);
    ASSERT_TRUE(ball) << "it must not be destroyed with the car";
    EXPECT_FALSE(ball->IsHidden());
}

TEST_F(Football, LosersDoNotWinWhenOthersLeaveTheResultsFirst)
{
    Play();
    match->TeamByIndex(match->Me()->teamIndex == 1 ? 2 : 1)->score = 1;
    match->DriverFinishedGame(match->me, 0, false);
    for (const auto& driver : match->players)
        if (driver->index != match->me)
            match->PlayerWasDisconnected(driver->index);
    EXPECT_FALSE(match->IsMyTemaWin());
}

// The corners of the front gear would get caught in a gap between two walls.
TEST_F(Football, CarsDoNotGetStuckInGoalCorners)
{
    Player().data.currentCustomization.usedFrontGear = 1;
    Play();
    ball->Hide();
    for (const float yaw : {30.f, 45.f, 60.f})
    {
        Place(0, {43.4f, 0, 1.8f}, yaw, {1, 0, 1});
        Run(0.7f);
        const Vector3 inside = Car(0).Owner().Position();
        Car(0).SetTargetAngle(-70);
        Car(0).SetAcceleration(true, /*isBack*/ true);
        Run(1.5f);
        EXPECT_GT(Distance(Car(0).Owner().Position(), inside), 2) << yaw;
    }
}

TEST_F(Football, BotsDefendFirstAndAtMostOnePerTeamHunts)
{
    using Mode = AI_Football::aiMode;
    Play();
    const std::vector<AI_Football*> bots = match->Owner().GetAll<AI_Football>();
    for (std::size_t i = 1; i < bots.size(); ++i) // the first one is replaced by the player
        bots[i]->SetOn(true);
    const auto count = [&](int team, Mode one, Mode other)
    {
        return std::ranges::count_if(bots,
                                     [&](const AI_Football* bot)
                                     {
                                         return bot->botPlayerIndex && bot->botPlayerIndex->teamIndex == team &&
                                                (bot->currentState == one || bot->currentState == other);
                                     });
    };
    Run(4);
    EXPECT_EQ(count(1, Mode::Back, Mode::Sleep) + count(2, Mode::Back, Mode::Sleep), 5);
    std::ptrdiff_t most = 0;
    RunUntil(
        [&]
        {
            return (most = std::max({most, count(1, Mode::Hunt, Mode::PowerUp), count(2, Mode::Hunt, Mode::PowerUp)})) >
                   1;
        },
        60);
    EXPECT_EQ(most, 1);
}

// A bot that gets the ball heads for the opponents' goal, whatever its direction and its previous target were.
TEST_F(Football, BotsCarryTheBallToTheOpponentsGoal)
{
    Play();
    Dice::Seed(1); // with some seeds the bot misses the goal first
    for (int player = 0; player < 6; ++player)
        Place(player, {36, 0, float(player - 3) * 5});
    Place(3, {-5, 0, 0}, 90);
    GiveBall(3);
    match->roundTime = 5; // all bots defend before
    for (AI_Football* bot : match->Owner().GetAll<AI_Football>())
    {
        bot->SetOn(bot->botPlayerIndex == match->players[3].get());
        bot->currentState = AI_Football::aiMode::Hunt;
    }
    RunUntil([&] { return match->isGoalAnimation(); }, 20);
    EXPECT_EQ(Score(), (Goals{0, 1}));
    Run(1.4f);
    EXPECT_GT(Length(Car(3).cachedRigidBody()->Velocity()), 30)
        << "without the ball, it is thrown out of the goal like all other cars";
    EXPECT_FALSE(match->CarriesBall(*match->players[3]));
}

// Bots that return to defend can meet the carrier of their own team.
TEST_F(Football, BotsDriveAroundTheirTeamsCarrier)
{
    Play();
    for (int player = 1; player < 6; ++player)
        Place(player, {-36, 0, float(player - 3) * 5});
    Place(0, {5, 0, 0}, 90);
    Place(2, {25, 0, 0.5f}, 270);
    GiveBall(0);
    for (AI_Football* bot : match->Owner().GetAll<AI_Football>())
        bot->SetOn(bot->botPlayerIndex == match->players[2].get());
    EXPECT_LT(RunUntil([&] { return Car(2).Owner().Position().x < -2; }, 4), 4);
    EXPECT_LT(Distance(Car(0).Owner().Position(), {5, 0, 0}), 1) << "the bot must not push the carrier back";
}

// Carriers kick the ball with their weapons. Here the bot has just turned toward its own goal, with an opponent ahead.
TEST_F(Football, BotsDoNotKickTheBallTowardTheirOwnGoal)
{
    Play();
    match->roundTime = 5;
    AI_Football& bot = *match->Owner().GetAll<AI_Football>().at(3);
    ASSERT_TRUE(bot.botPlayerIndex == match->players[3].get());
    bot.SetOn(true);
    bot.abilitysRandom = 1, bot.timeAbilitysUse = 0;
    for (const int kind : {0, 3}) // a mine, and a blast, which bots use as soon as a car is near
    {
        auto& drop = match->players[3]->powerups->powerups[1];
        drop = PowerUpsManager::GetPowerUp(Catalogue().shop_PowerUpDrop.at(std::size_t(kind)), 0);
        drop->myDriver = match->players[3].get();
        Place(0, {26, 0, -4});
        Place(3, {20, 0, 0}, 90, {5, 0, 0});
        GiveBall(3);
        Run(0.6f);
        EXPECT_TRUE(match->CarriesBall(*match->players[3])) << "with " << drop->icon;
    }
}

// -------------------------------------------------------------------------------------------------------- whole matches
struct MatchKind
{
    MatchTrial::Who who;
    const char* name;
    int fewestWins, mostWins; // of 100 matches
};
struct DISABLED_ModesFootball : WithRound, testing::WithParamInterface<std::tuple<const char*, MatchKind>>
{
};

TEST_P(DISABLED_ModesFootball, ResultsMatchTheDriversSkill)
{
    const auto& [ground, kind] = GetParam();
    constexpr int Matches = 100;
    int goals = 0, own = 0, playersOwn = 0, won = 0, both = 0, usual = 0;
    int stuckCars = 0, stuckBalls = 0; // matches with a long standstill
    float ballStood = 0, ballLeft = 0, carStood = 0;
    double played = 0;
    const std::clock_t began = std::clock();
    for (int seed = 1; seed <= Matches; ++seed)
    {
        SetUp();                                            // a new player
        Player().cariera.gameWins[GameType::trashball] = 1; // disables the protection for new players
        Dice::Seed(std::uint64_t(seed));
        const MatchTrial trial = MatchTrial::Play(ground, kind.who);
        const auto [mine, theirs] = trial.goals;
        goals += mine + theirs, own += trial.ownGoals, playersOwn += trial.playersOwnGoals;
        won += mine > theirs, both += mine > 0 && theirs > 0, usual += mine + theirs >= 4 && mine + theirs <= 20;
        ballStood = std::max(ballStood, trial.ballStood), carStood = std::max(carStood, trial.carStood);
        ballLeft = std::max(ballLeft, trial.ballLeft), stuckCars += trial.carStood > 5, played += double(trial.time);
        EXPECT_LT(trial.ballLeft, 6) << "seed " << seed;
        EXPECT_LT(trial.ballStood, 15) << "seed " << seed;
        stuckBalls += trial.ballStood > 10;
    }
    const double speed = played * CLOCKS_PER_SEC / double(std::clock() - began);
    std::printf(
        "| %s, %s: won %d, %.1f goals per match, 4 to 20 in %d, own goals by bots %.1f %%, by the player %.1f %%, both "
        "teams scored in %d; longest standstill: car %.1f s, ball %.1f s, ball without a car near %.1f s; %.0f times "
        "real time\n",
        ground, kind.name, won, double(goals) / Matches, usual, 100. * (own - playersOwn) / goals,
        100. * playersOwn / goals, both, double(carStood), double(ballStood), double(ballLeft), speed);
    EXPECT_GE(won, kind.fewestWins);
    EXPECT_LE(won, kind.mostWins);
    EXPECT_GE(goals, 4 * Matches);
    EXPECT_LE(goals, 20 * Matches);
    EXPECT_LE(stuckCars, 2);
    EXPECT_LE(stuckBalls, 1);
    EXPECT_LT(100 * (own - playersOwn), 6 * goals) << "of bots only, not of the player";
    EXPECT_GT(both, Matches / 2);
    EXPECT_GT(speed, 100);
}
// Expected wins: more than a third for newcomers, two thirds for practised players, half for bots, and 40 % on
// grass, where the player's team is slower. Random variation is up to 15 of 100 matches.
INSTANTIATE_TEST_SUITE_P(On, DISABLED_ModesFootball,
                         testing::Combine(testing::Values("Football_00", "Football_01_Hockey"),
                                          testing::Values(MatchKind{MatchTrial::Who::Autopilot, "bots alone", 28, 65},
                                                          MatchKind{MatchTrial::Who::Nobody, "nobody", 0, 45},
                                                          MatchKind{MatchTrial::Who::Newcomer, "newcomer", 25, 52},
                                                          MatchKind{MatchTrial::Who::Practised, "practised", 50, 80})));

TEST_F(Football, KickHintIsNotShownTowardThePlayersOwnGoal)
{
    Preferences::Remove("knowsKick");
    Play();
    GiveBall(0);
    for (const bool isHomeward : {true, false})
    {
        Place(0, {-20, 0, 0}, isHomeward ? -90 : 90);
        ball->PickUp(*match->players[0], false);
        Run(6);
        ASSERT_TRUE(match->CarriesBall(*match->players[0]));
        EXPECT_EQ(bool(Interface::FindShown("Hint/Plate")), !isHomeward);
    }
}
