// Whatever actions arrive from remote clients, in every online mode, the game must not crash, and the cars, the ball
// and the treasure must stay on the map.
#include "../modes/Rounds.h"
#include "combat/DamagerRootNode.h"
#include "engine/physics/Body.h"
#include "framework/core/TimeInfo.h"
#include "framework/network/BinaryCacheReader.h"
#include "Managers.h"
#include "modes/FootBallItem.h"
#include "modes/RespawnPoint.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "multiplayer/MultiplayerCarUDPInter.h"
#include "multiplayer/MultiplayerController.h"
#include "protocol/Messages.h"
#include "vehicle/CarScript.h"

#include <cstring>
#include <random>

using namespace Dromvex::Network;

struct ToldActions : WithRound
{
    void Play(const char* map)
    {
        MakeManagers();
        round = Start<GameMissionController>(map);
        round->PreFirstTap();
        RunUntil([&] { return round->IsPlay(); }, 20);
        ASSERT_TRUE(round->IsPlay());
        round->SetServerStartTime(Vek::TimeInfo::GlobalTimestamp());
        MultiplayerController::Instance().BeginRound();
        using NetState = MultiplayerAgentCar::NetState;
        for (const auto& driver : round->players)
        {
            driver->SetMultiplayerID(11 + driver->index);
            driver->currentCar->Owner().Add<MultiplayerCarUDPInter>().InitNetwork(
                11 + driver->index, driver->IsHero() ? NetState::Master : NetState::Slave);
        }
    }
    void TearDown() override
    {
        MultiplayerController::Instance().Reset();
        OnlineRound::End();
        WithRound::TearDown();
    }
    static void Receive(std::shared_ptr<ActionInfoParam::MainParam> action)
    {
        const auto update = std::make_shared<WorldUpdateEvent>();
        update->ActionsInfoParam.Params().emplace_back().SetMainParam(std::move(action));
        Vek::Client::NetworkEventReceived(update).Launch();
    }
    template <class T, class Fill>
    static void Receive(Fill fill)
    {
        const auto action = std::make_shared<T>();
        fill(*action);
        Receive(action);
    }
    Driver& Other(int player) const { return *round->players[std::size_t(player)]; }
    Ref<GameMissionController> round;
};

TEST_F(ToldActions, BallFollowsRemoteCatchesKicksAndGoals)
{
    Play("Football_00");
    FootBallItem& ball = *FootBallItem::instance;
    const auto catches = [](int player) { Receive<FootballCatchParam>([=](auto& it) { it.Driver.SetValue(player); }); };
    catches(1);
    EXPECT_TRUE(ball.owner == &Other(1));
    catches(2);
    EXPECT_TRUE(ball.owner == &Other(2));
    const Vector3 place{9, 1, 3};
    Receive<FootballKickParam>(
        [&](auto& it)
        {
            SetPoint(it, place);
            it.VelocityX.SetValue(0), it.VelocityY.SetValue(0), it.VelocityZ.SetValue(1);
        });
    EXPECT_FALSE(ball.owner);
    EXPECT_EQ(ball.Owner().Position(), place);
    EXPECT_GT(ball.localRigidbody().Velocity().z, 20);
    Receive<FootballGoalParam>([](auto& it) { it.Team.SetValue(1), it.Driver.SetValue(3); });
    Run(0.1f);
    EXPECT_EQ(Other(3).goals, 1);
    EXPECT_TRUE(ball.IsHidden());
}

TEST_F(ToldActions, TreasureFollowsRemoteActionsUntilItIsCollected)
{
    Play("Desert_Hunt_00");
    const TreasureHuntGameController& hunt = *TreasureHuntGameController::Instance();
    const TreasureHuntItem& treasure = *hunt.treasure;
    Vector3 place;
    for (const RespawnPoint* point : World::FindAll<RespawnPoint>())
        if (hunt.FallsAt(point->Owner().Position()))
            place = point->Owner().Position();
    Receive<HuntingSpawnParam>([&](auto& it) { SetPoint(it, place), it.RespawnId.SetValue(2); });
    EXPECT_TRUE(treasure.IsMeteorMode());
    EXPECT_EQ(treasure.Owner().Position(), place);
    Receive<HuntingCatchParam>([](auto& it) { it.DriverId.SetValue(1), it.RespawnId.SetValue(2); });
    EXPECT_TRUE(treasure.ownerCar == Other(1).currentCar);
    EXPECT_EQ(hunt.GetCurrentDropPlace(), 2);
    Receive<HuntingOwnerChangeParam>([](auto& it) { it.DriverId.SetValue(3), it.Percent.SetValue(1); });
    EXPECT_TRUE(treasure.ownerCar == Other(3).currentCar);
    Receive<HuntingDeathDropParam>([&](auto& it) { SetPoint(it, place); });
    EXPECT_TRUE(treasure.IsOnMap());
    EXPECT_EQ(treasure.Owner().Position(), place);
    Receive<HuntingCollectParam>([](auto& it) { it.DriverId.SetValue(3); });
    EXPECT_EQ(Other(3).laps, 1);
    EXPECT_FALSE(treasure.IsOnMap());
    Receive<HuntingEndGameParam>([](auto&) {});
    Run(0.1f);
    EXPECT_EQ(round->gameState, GameMissionController::GameState::EndGame);
}

TEST_F(ToldActions, RemoteCheckpointsKeepTheirTimestamp)
{
    Play("Desert_Race_03");
    Receive<CheckpointParam>(
        [](auto& it)
        {
            it.DriverId.SetValue(12), it.CheckPointIndex.SetValue(2);
            it.Timestamp.SetValue(Vek::TimeInfo::GlobalTimestamp() + 1500);
        });
    EXPECT_EQ(Other(1).lastCheckpoint, 2);
    EXPECT_NEAR(Other(1).lastCheckpointTime, 1.5f, 0.3f);
}

struct WildActions : ToldActions, testing::WithParamInterface<const char*>
{
    // Fills the action's fields, most of which have four bytes, with a mix of valid IDs, extreme numbers and nonsense.
    std::shared_ptr<ActionInfoParam::MainParam> Draw(int type)
    {
        static const auto bits = [](float value)
        {
            std::uint32_t word = 0;
            std::memcpy(&word, &value, sizeof word);
            return word;
        };
        static const std::uint32_t words[] = {0,  1,   2,        3,         11,          12,         13,
                                              99, ~0u, 1u << 31, bits(NAN), bits(1e30f), bits(-900), bits(0.25f)};
        std::vector<std::uint32_t> data(40);
        for (std::uint32_t& word : data)
            word = words[dice() % std::size(words)];
        const auto action = ActionInfoParam::CreateMainParam(ActionInfoParam::Type(type));
        BinaryCacheReader reader({reinterpret_cast<const std::uint8_t*>(data.data()), data.size() * sizeof data[0]});
        action->Params().Read(reader);
        return action;
    }
    void CheckAll(const std::string& after) const
    {
        const auto isOnMap = [](Vector3 place) { return Length(place) < 2000; }; // also false for NAN
        for (const auto& driver : round->players)
            if (const CarScript* car = driver->currentCar.Get())
            {
                ASSERT_TRUE(isOnMap(car->Owner().Position()) && isOnMap(car->cachedRigidBody()->Velocity())) << after;
                ASSERT_TRUE(std::isfinite(car->GetRootNode()->currentHP())) << after;
            }
        const FootBallItem* const ball = FootBallItem::instance.Get();
        const TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
        ASSERT_TRUE(!ball || isOnMap(ball->Owner().Position())) << after;
        ASSERT_TRUE(!hunt || isOnMap(hunt->treasure->Owner().Position())) << after;
    }
    std::mt19937 dice{1};
};

TEST_P(WildActions, KeepPositionsAndHealthValid)
{
    Play(GetParam());
    constexpr int types = 22;
    for (int i = 0; i < 60 * types; ++i)
    {
        const int type = 1 + i % types;
        const bool endsIt = type == int(ActionInfoParam::Type::HuntingEndGame) ||
                            type == int(ActionInfoParam::Type::DriverFinishedGame) ||
                            type == int(ActionInfoParam::Type::ServerFinishedGame);
        if (endsIt && i < 50 * types) // little would be left to test after the end of the round
            continue;
        const auto role = std::make_shared<SharedPlayerTypeEvent>();
        role->Slave.SetValue(i % 2), role->MasterName.SetValue("");
        Vek::Client::NetworkEventReceived(role).Launch();
        std::shared_ptr<ActionInfoParam::MainParam> action;
        try
        {
            action = Draw(type);
        }
        catch (const std::exception&) // rejected by the reader
        {
            continue;
        }
        Receive(action);
        if (i % 5 == 0)
            World::RunFrame(1 / 60.f);
        CheckAll(Join("action ", type, ", number ", i));
        if (HasFatalFailure())
            return;
    }
    Run(1);
    CheckAll("the last one");
}

INSTANTIATE_TEST_SUITE_P(Rounds, WildActions, testing::Values("Desert_Race_03", "Desert_Hunt_00", "Football_00"),
                         [](const auto& map) { return std::string(map.param); });
