// What other players' games tell, without any of them.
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
    static void Hear(Fill fill) // an action that somebody decided
    {
        const auto action = std::make_shared<T>();
        fill(*action);
        const auto update = std::make_shared<WorldUpdateEvent>();
        update->ActionsInfoParam.Params().emplace_back().SetMainParam(action);
        Vek::Client::NetworkEventReceived(update).Launch();
    }
    MultiplayerController& online = MultiplayerController::Instance();
};

TEST_F(MultiplayerControllerTest, WhoLeavesTakesNothingAlong)
{
    ObjectCache::RocketCarSpark(Car(2).Owner());
    const auto left = std::make_shared<PlayerLeftRoomEvent>();
    left->PlayerId.SetValue(UserOf(2));
    Vek::Client::NetworkEventReceived(left).Launch();
    Run(0.1f);
    EXPECT_FALSE(round->players[2]->currentCar);
    EXPECT_EQ(round->players.size(), 4u) << "the others are known by their places";
    EXPECT_EQ(ObjectCache::instance().CountLost(), 0);
}

// On a slow machine the game's own time is late, and before that of his wreck's last state.
TEST_F(MultiplayerControllerTest, WhoComesBackDoesSoAtHisStartPlace)
{
    Car(1).Owner().Destroy(*Car(1).Owner().Get<MultiplayerAgentCar>());
    auto& copy = Car(1).Owner().Add<MultiplayerCarUDPInter>();
    copy.InitNetwork(UserOf(1), MultiplayerAgentCar::NetState::Slave);
    Application::behind = 0.3f;
    World::RunFrame(0.02f);
    const Vector3 wreck(100, 0, 0), start(0, 0, 20);
    copy.SetNetworkSyncData({.Time = double(Vek::TimeInfo::GlobalTimestamp() - 20), .pos = wreck});
    Hear<RespawnParam>(
        [&](auto& back)
        { back.PlayerId.SetValue(UserOf(1)), back.Position.SetValue(start), back.Rotation.SetValue(NoTurn); });
    World::RunFrame(0.02f);
    Application::behind = 0;
    EXPECT_LT(Distance(Flat(Car(1).Owner().Position()), start), 1);
}

// Two who race side by side: who has ten pictures a second crosses the line as early as who has a hundred.
TEST_F(MultiplayerControllerTest, AGateIsPassedAtItsOwnMoment)
{
    std::vector<std::int64_t> times; // ms
    const Vek::TimingFixedUpdate step([&] { times.push_back(online.DriverEnterCheckpoint(*round->Me(), 0)); });
    World::RunFrame(0.1f);
    ASSERT_GE(times.size(), 4u);
    EXPECT_NEAR(double(times.back() - times.front()), 20. * double(times.size() - 1), 1);
}

TEST_F(MultiplayerControllerTest, StatesOfStrangersAreToldOnceEach)
{
    int errors = LoggedErrors();
    const auto hear = [](int id)
    {
        const auto update = std::make_shared<WorldUpdateEvent>();
        update->CarsInfoParam.Params().emplace_back().Id.SetValue(id);
        update->ObjectsInfoParam.Params().emplace_back().Id.SetValue(id);
        Vek::Client::NetworkEventReceived(update).Launch();
    };
    hear(99); // the level still loads
    EXPECT_EQ(LoggedErrors(), errors);
    online.AfterLevelLoad();
    Run(0.1f);
    errors = LoggedErrors(); // there is no server
    for (int i = 0; i < 3; ++i)
        hear(99);
    EXPECT_EQ(LoggedErrors(), errors + 2) << "a car and an object";
}

// Each game sees the last moments at its own time. The results are those that the server told to all.
TEST_F(MultiplayerControllerTest, ResultsAreTheSameForAll)
{
    const auto die = [](int victim, int killer)
    {
        Hear<DamageReceivedParam>(
            [&](auto& hit)
            {
                hit.PlayerId.SetValue(UserOf(victim)), hit.FromDamage.SetValue(UserOf(killer));
                hit.DamageValue.SetValue(100), hit.HealthValue.SetValue(0), hit.DamageType.SetValue(1);
            });
    };
    const auto finish = [](int driver)
    { Hear<DriverFinishedGameParam>([&](auto& it) { it.Index.SetValue(driver), it.Value.SetValue(float(driver)); }); };
    Hit(0, 100, DamageType::rocket, 1); // here first: the server hasn't told it yet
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

TEST_F(MultiplayerControllerTest, AHitOfAnotherIsTakenOnceAndOnlyByItsVictim)
{
    for (const int victim : {0, 1})
        Hear<SendDamageParam>(
            [&](auto& hit)
            {
                hit.ToDamage.SetValue(UserOf(victim)), hit.FromDamage.SetValue(UserOf(2)), hit.DamageValue.SetValue(30);
                hit.DamageType.SetValue(std::uint8_t(DamageType::rocket));
            });
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 70);
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 100) << "its own game counts";
    Hear<DamageReceivedParam>(
        [&](auto& hit)
        {
            hit.PlayerId.SetValue(UserOf(1)), hit.FromDamage.SetValue(UserOf(2)), hit.DamageValue.SetValue(30);
            hit.HealthValue.SetValue(55), hit.DamageType.SetValue(std::uint8_t(DamageType::rocket));
        });
    EXPECT_FLOAT_EQ(Health(1).currentHP(), 55);
}

// By hits that his game tells of, or by his weapons, which hit here.
TEST_F(MultiplayerControllerTest, NobodyKillsThisPlayerWithoutEnd)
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
        EXPECT_TRUE(dies(0)) << "his own fault";
}
