// Events from remote clients, simulated without a network.
#include "multiplayer/MultiplayerController.h"
#include "../combat/Fight.h"
#include "combat/ObjectCache.h"
#include "engine/app/Application.h"
#include "engine/core/World.h"
#include "framework/core/TimeInfo.h"
#include "Managers.h"
#include "multiplayer/MultiplayerCarUDPInter.h"
#include "protocol/Messages.h"

using namespace Dromvex::Network;

struct MultiplayerControllerTest : Fight
{
    void SetUp() override
    {
        Fight::SetUp();
        MakeManagers();
        online.BeginRound();
        using NetState = MultiplayerAgentCar::NetState;
        for (int i = 0; i < 4; ++i)
        {
            round->players[std::size_t(i)]->SetMultiplayerID(UserOf(i));
            Car(i).Owner().Add<MultiplayerAgentCar>().InitNetwork(UserOf(i),
                                                                  i == 0 ? NetState::Master : NetState::Slave);
        }
    }
    void TearDown() override
    {
        online.Reset();
        OnlineRound::End();
        Fight::TearDown();
    }
    static int UserOf(int player) { return 11 + player; }
    template <class T, class Fill>
    static void Receive(Fill fill) // an action from a remote client
    {
        const auto action = std::make_shared<T>();
        fill(*action);
        const auto update = std::make_shared<WorldUpdateEvent>();
        update->ActionsInfoParam.Params().emplace_back().SetMainParam(action);
        Vek::Client::NetworkEventReceived(update).Launch();
    }
    MultiplayerController& online = MultiplayerController::Instance();
};

TEST_F(MultiplayerControllerTest, LeavingPlayersKeepTheirIndexAndReleaseCachedObjects)
{
    ObjectCache::RocketCarSpark(Car(2).Owner());
    const auto left = std::make_shared<PlayerLeftRoomEvent>();
    left->PlayerId.SetValue(UserOf(2));
    Vek::Client::NetworkEventReceived(left).Launch();
    Run(0.1f);
    EXPECT_FALSE(round->players[2]->currentCar);
    EXPECT_EQ(round->players.size(), 4u) << "the other players are identified by their index";
    EXPECT_EQ(ObjectCache::instance().CountLost(), 0);
}

// On a slow machine, game time lags behind the timestamp of the wreck's last state.
TEST_F(MultiplayerControllerTest, RemoteCarsRespawnAtTheirStartPosition)
{
    Car(1).Owner().Destroy(*Car(1).Owner().Get<MultiplayerAgentCar>());
    auto& copy = Car(1).Owner().Add<MultiplayerCarUDPInter>();
    copy.InitNetwork(UserOf(1), MultiplayerAgentCar::NetState::Slave);
    Application::behind = 0.3f;
    World::RunFrame(0.02f);
    const Vector3 wreck(100, 0, 0), start(0, 0, 20);
    copy.SetNetworkSyncData({.Time = double(Vek::TimeInfo::GlobalTimestamp() - 20), .pos = wreck});
    Receive<RespawnParam>(
        [&](auto& back)
        { back.PlayerId.SetValue(UserOf(1)), back.Position.SetValue(start), back.Rotation.SetValue(NoTurn); });
    World::RunFrame(0.02f);
    Application::behind = 0;
    EXPECT_LT(Distance(Flat(Car(1).Owner().Position()), start), 1);
}

TEST_F(MultiplayerControllerTest, RoundClockFollowsTheMaster)
{
    const auto role = std::make_shared<SharedPlayerTypeEvent>();
    role->Slave.SetValue(true);
    Vek::Client::NetworkEventReceived(role).Launch();
    Run(0.1f);
    const auto clock = std::make_shared<RoundTimerGetEvent>();
    clock->Time.SetValue(42), clock->Timestamp.SetValue(Vek::TimeInfo::GlobalTimestamp() - 2000);
    Vek::Client::NetworkEventReceived(clock).Launch();
    EXPECT_NEAR(round->gameTime.Value(), 40, 0.1f);
}

// In a close finish, a player with 10 FPS must get the same time as a player with 100 FPS.
TEST_F(MultiplayerControllerTest, CheckpointTimesDoNotDependOnTheFrameRate)
{
    std::vector<std::int64_t> times; // ms
    const Vek::TimingFixedUpdate step([&] { times.push_back(online.DriverEnterCheckpoint(*round->Me(), 0)); });
    World::RunFrame(0.1f);
    ASSERT_GE(times.size(), 4u);
    EXPECT_NEAR(double(times.back() - times.front()), 20. * double(times.size() - 1), 1);
}

TEST_F(MultiplayerControllerTest, StatesOfUnknownObjectsAreLoggedOnce)
{
    int errors = LoggedErrors();
    const auto receive = [](int id)
    {
        const auto update = std::make_shared<WorldUpdateEvent>();
        update->CarsInfoParam.Params().emplace_back().Id.SetValue(id);
        update->ObjectsInfoParam.Params().emplace_back().Id.SetValue(id);
        Vek::Client::NetworkEventReceived(update).Launch();
    };
    receive(99); // the level is still loading
    EXPECT_EQ(LoggedErrors(), errors);
    online.AfterLevelLoad();
    Run(0.1f);
    errors = LoggedErrors(); // AfterLevelLoad logs some, because there is no server
    for (int i = 0; i < 3; ++i)
        receive(99);
    EXPECT_EQ(LoggedErrors(), errors + 2) << "a car and an object";
}

// Each client sees the end of the round at a different time, so results are based on the events from the server.
TEST_F(MultiplayerControllerTest, ResultsAreTheSameForAllPlayers)
{
    const auto die = [](int victim, int killer)
    {
        Receive<DamageReceivedParam>(
            [&](auto& hit)
            {
                hit.PlayerId.SetValue(UserOf(victim)), hit.FromDamage.SetValue(UserOf(killer));
                hit.DamageValue.SetValue(100), hit.HealthValue.SetValue(0), hit.DamageType.SetValue(1);
            });
    };
    const auto finish = [](int driver)
    {
        Receive<DriverFinishedGameParam>([&](auto& it)
                                         { it.Index.SetValue(driver), it.Value.SetValue(float(driver)); });
    };
    Hit(0, 100, DamageType::rocket, 1); // simulated here first: the server hasn't reported it yet
    Run(0.1f);
    EXPECT_EQ(round->players[1]->LvlKill, 1);
    finish(1);
    die(0, 1);
    finish(0);
    die(2, 0);
    finish(2);
    const auto row = [&](int place)
    {
        const Driver& result = *round->resultPlayers.at(std::size_t(place));
        return std::array{result.index, result.LvlKill, result.LvlDeath};
    };
    EXPECT_EQ(row(0), (std::array{1, 0, 0}));
    EXPECT_EQ(row(1), (std::array{0, 0, 1}));
    EXPECT_EQ(row(2), (std::array{2, 0, 1}));
}

TEST_F(MultiplayerControllerTest, RemoteHitsAreAppliedOnceByTheVictimsDevice)
{
    for (const int victim : {0, 1})
        Receive<SendDamageParam>(
            [&](auto& hit)
            {
                hit.ToDamage.SetValue(UserOf(victim)), hit.FromDamage.SetValue(UserOf(2)), hit.DamageValue.SetValue(30);
                hit.DamageType.SetValue(std::uint8_t(DamageType::rocket));
            });
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 70);
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 100) << "its own client applies the hit";
    Receive<DamageReceivedParam>(
        [&](auto& hit)
        {
            hit.PlayerId.SetValue(UserOf(1)), hit.FromDamage.SetValue(UserOf(2)), hit.DamageValue.SetValue(30);
            hit.HealthValue.SetValue(55), hit.DamageType.SetValue(std::uint8_t(DamageType::rocket));
        });
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 55);
}

// Applies to hits that remote clients report, and to those of remote weapons that are simulated here.
TEST_F(MultiplayerControllerTest, KillsByTheSamePlayerAreRateLimited)
{
    NetPlayer killer, other;
    round->players[1]->netPlayer = killer, round->players[2]->netPlayer = other;
    const auto dies = [this](int by)
    {
        Health(0).Reborn();
        Hit(0, 1e6f, DamageType::rocket, by);
        return Health(0).currentHP() <= 0;
    };
    int deaths = 0;
    for (int second = 0; second < 40; ++second, Run(1))
        deaths += dies(1);
    EXPECT_GE(deaths, 4);
    EXPECT_LE(deaths, 7);
    EXPECT_TRUE(dies(2));
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(dies(0)) << "self-inflicted deaths aren't limited";
}
