// Whatever another game tells, in every kind of round: nobody crashes, flies off the map or loses his numbers.
#include "../modes/Rounds.h"
#include "combat/DamagerRootNode.h"
#include "engine/physics/Body.h"
#include "framework/core/TimeInfo.h"
#include "framework/network/BinaryCacheReader.h"
#include "Managers.h"
#include "modes/FootBallItem.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "multiplayer/MultiplayerCarUDPInter.h"
#include "multiplayer/MultiplayerController.h"
#include "protocol/Messages.h"
#include "vehicle/CarScript.h"

#include <cstring>
#include <random>

using namespace Dromvex::Network;

struct WildActions : WithRound, testing::WithParamInterface<const char*>
{
    void SetUp() override
    {
        WithRound::SetUp();
        MakeManagers();
        round = Start<GameMissionController>(GetParam());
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

    // Its fields are one after another, most of them of four bytes: names that exist, and all sorts of others.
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
        const auto isThere = [](Vector3 place) { return Length(place) < 2000; }; // not so for NAN either
        for (const auto& driver : round->players)
            if (const CarScript* car = driver->currentCar.Get())
            {
                ASSERT_TRUE(isThere(car->Owner().Position()) && isThere(car->cachedRigidBody()->Velocity())) << after;
                ASSERT_TRUE(std::isfinite(car->GetRootNode()->currentHP())) << after;
            }
        const FootBallItem* const ball = FootBallItem::instance.Get();
        const TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
        ASSERT_TRUE(!ball || isThere(ball->Owner().Position())) << after;
        ASSERT_TRUE(!hunt || isThere(hunt->treasure->Owner().Position())) << after;
    }
    std::mt19937 dice{1};
    Ref<GameMissionController> round;
};

TEST_P(WildActions, HarmNobody)
{
    constexpr int types = 22;
    for (int i = 0; i < 60 * types; ++i)
    {
        const int type = 1 + i % types;
        const bool endsIt = type == int(ActionInfoParam::Type::HuntingEndGame) ||
                            type == int(ActionInfoParam::Type::DriverFinishedGame) ||
                            type == int(ActionInfoParam::Type::ServerFinishedGame);
        if (endsIt && i < 50 * types) // then there is little left to harm
            continue;
        const auto role = std::make_shared<SharedPlayerTypeEvent>();
        role->Slave.SetValue(i % 2), role->MasterName.SetValue("");
        Vek::Client::NetworkEventReceived(role).Launch();
        std::shared_ptr<ActionInfoParam::MainParam> action;
        try
        {
            action = Draw(type);
        }
        catch (const std::exception&) // the reader has refused it
        {
            continue;
        }
        const auto update = std::make_shared<WorldUpdateEvent>();
        update->ActionsInfoParam.Params().emplace_back().SetMainParam(action);
        Vek::Client::NetworkEventReceived(update).Launch();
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
