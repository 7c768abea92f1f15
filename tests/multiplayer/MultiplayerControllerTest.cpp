// What other players' games tell, without any of them.
#include "multiplayer/MultiplayerController.h"
#include "../combat/Fight.h"
#include "combat/ObjectCache.h"
#include "engine/core/World.h"
#include "framework/network/NetworkEngine.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/MultiplayerCarUDPInter.h"
#include "protocol/Messages.h"

using namespace Dromvex::Network;

struct MultiplayerControllerTest : Fight
{
    void SetUp() override
    {
        Fight::SetUp();
        if (!Dromvex::Client::MultiplayerApplication::IsInitialized())
            Dromvex::Client::MultiplayerApplication::Initialize();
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

TEST_F(MultiplayerControllerTest, NumbersFromOutsideAreChecked)
{
    for (const int wild : {-1, 4, 9999, std::numeric_limits<int>::min()})
    {
        Hear<AbilityParam>([=](auto& use) { use.PlayerId.SetValue(UserOf(1)), use.PowerupId.SetValue(wild); });
        Hear<DropEnterParam>(
            [=](auto& mine)
            { mine.PlayerId.SetValue(wild), mine.ItemId.SetValue(wild), mine.CategoryId.SetValue(wild); });
        Hear<NonCarOwnerParam>([=](auto& thing) { thing.ObjectId.SetValue(wild), thing.OwnerId.SetValue(wild); });
        Hear<DriverFinishedGameParam>([=](auto& finish) { finish.Index.SetValue(wild), finish.Value.SetValue(1); });
        Hear<HuntingCatchParam>([=](auto& caught) { caught.DriverId.SetValue(wild), caught.RespawnId.SetValue(wild); });
        Hear<FootballCatchParam>([=](auto& caught) { caught.Driver.SetValue(wild); });
        Hear<SendDamageParam>(
            [=](auto& hit)
            {
                hit.ToDamage.SetValue(wild), hit.FromDamage.SetValue(wild), hit.DamageValue.SetValue(10);
                hit.DamageType.SetValue(1);
            });
    }
    Run(0.1f);
    EXPECT_TRUE(round->resultPlayers.empty());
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
