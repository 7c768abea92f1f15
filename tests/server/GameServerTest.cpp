#include "ScriptedPlayer.h"

#include "framework/core/TimeInfo.h"
#include "server/GameServer.h"
#include "server/MasterServer.h"

#include <chrono>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace Dromvex;
using namespace Dromvex::Network;
using Gameplay::RoomType;
using testing::ElementsAre;
using testing::IsEmpty;
using VoteType = VoteMapRequest::VoteType;
using ActionType = ActionInfoParam::Type;

// Real datagrams on this machine; the server's clock runs as fast as a test wants.
class GameServerTest : public testing::Test
{
protected:
    using Player = std::unique_ptr<ScriptedPlayer>;
    GameServerTest() : before(SetLogSink([](LogLevel, std::string_view) {}))
    {
        Vek::TimeInfo::SetRealClock([] { return now; });
        RegisterMessages();
        Server::Settings settings;
        settings.port = 0;
        settings.key = ScriptedPlayer::Key;
        settings.maps = {{1, "Desert", RoomType::RegularRacing},
                         {2, "City", RoomType::RegularRacing, "_Rain"},
                         {3, "Field", RoomType::Trashball},
                         {4, "Basin", RoomType::Hunting}};
        settings.voteSeconds = 3;
        server = std::make_unique<Server::GameServer>(settings);
    }
    ~GameServerTest() override
    {
        Vek::TimeInfo::SetRealClock(nullptr);
        SetLogSink(before);
    }

    template <class Condition>
    bool Until(Condition condition, int step = 5) // ms of the server's clock for each of real time
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition())
        {
            if (std::chrono::steady_clock::now() > end)
                return false;
            now += step * 1000;
            server->Update();
            for (const Player& player : players)
                player->Update();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    void Pass(int seconds, int step = 5)
    {
        const std::int64_t end = now + seconds * 1'000'000ll;
        Until([&] { return now >= end; }, step);
    }
    ScriptedPlayer& Enter(const char* name)
    {
        ScriptedPlayer& player = *players.emplace_back(
            std::make_unique<ScriptedPlayer>(server->Port(), std::string(name) + "-0123456789abcdef"));
        EXPECT_TRUE(Until([&] { return player.isConnected; }));
        player.LogIn();
        EXPECT_TRUE(Until([&] { return player.Id() > 0; }));
        return player;
    }
    void Gather(RoomType mode, int count) // up to the loading screen
    {
        for (const char* name : {"Ann", "Ben", "Cat", "Dan", "Eve", "Fay"})
            if (count-- > 0)
                Enter(name).Join(mode);
        ASSERT_TRUE(Until([&] { return AllGot<RoomJoinedEvent>(); }, 20));
    }
    void Start(RoomType mode, int count)
    {
        Gather(mode, count);
        for (const Player& player : players)
            player->Send<ReadyForRoundRequest>();
        ASSERT_TRUE(Until([&] { return AllGot<StartRoundEvent>(); }));
    }
    template <class T>
    bool AllGot() const
    {
        return std::all_of(players.begin(), players.end(), [](const Player& player) { return player->Last<T>(); });
    }
    static std::vector<ActionType> Heard(const ScriptedPlayer& player)
    {
        std::vector<ActionType> types;
        for (const auto& action : player.Actions())
            types.push_back(action->ActionType());
        return types;
    }

    static inline std::int64_t now = 0; // µs
    LogSink before;
    std::unique_ptr<Server::GameServer> server;
    std::vector<Player> players;
};

template <class T, class Fill>
static std::shared_ptr<T> Make(Fill fill)
{
    const auto action = std::make_shared<T>();
    fill(*action);
    return action;
}

static std::shared_ptr<SendDamageParam> Hit(int from, int to, float value)
{
    return Make<SendDamageParam>(
        [&](SendDamageParam& hit)
        {
            hit.FromDamage.SetValue(from), hit.ToDamage.SetValue(to);
            hit.DamageValue.SetValue(value), hit.DamageType.SetValue(1);
        });
}

TEST_F(GameServerTest, AGroupVotesAndAllGetTheSameRound)
{
    ScriptedPlayer &ann = Enter("Ann"), &ben = Enter("Ben");
    ann.Join(RoomType::Random);
    ASSERT_TRUE(Until([&] { return ann.Group(); }));
    EXPECT_EQ(ann.Group()->ActiveTimer, -1);
    EXPECT_EQ(ann.Group()->Maps.size(), 3u);
    ben.Join(RoomType::RegularRacing);
    ASSERT_TRUE(Until([&] { return ben.Group(); }));
    ASSERT_EQ(ben.Group()->Maps.size(), 2u); // the group is one for races now
    EXPECT_EQ(ben.Group()->Status, std::uint8_t(MatchMakerGroupStatus::Preparation));
    EXPECT_EQ(ben.Group()->AllPlayers()[0].Name, "bAnn"); // nobody writes in bold into the others' windows

    ann.Vote(VoteType::Map, 2), ben.Vote(VoteType::Map, 3), ben.Vote(VoteType::Duration, 2);
    ASSERT_TRUE(Until([&] { return ann.Last<RoomJoinedEvent>() && ben.Last<RoomJoinedEvent>(); }, 20));
    EXPECT_EQ(ben.All<VoteMapResponse>()[0]->ErrorCode(), ErrorCode::InvalidParam); // not offered
    int lastSeconds = 0;
    for (const auto& event : ann.All<RefreshMatchMakerEvent>())
    {
        const auto group = Client::MatchMakerParser::ParseMatchMakerGroupInfo(event->GroupInfo.Value());
        lastSeconds += group->Status == std::uint8_t(MatchMakerGroupStatus::Starting) && group->ActiveTimer == 1;
    }
    EXPECT_EQ(lastSeconds, 1);

    const auto config = [](const ScriptedPlayer& player)
    { return Client::RoomConfigParser::ParseRoomConfig(player.Last<RoomJoinedEvent>()->RoomConfig.Value()); };
    const auto forAnn = config(ann), forBen = config(ben);
    EXPECT_EQ(forAnn.MapConfig.Name + forAnn.MapConfig.Prefix, "City_Rain");
    EXPECT_EQ(forAnn.MapConfig.Duration, 2);
    ASSERT_EQ(forBen.Players.size(), 2u);
    EXPECT_TRUE(forAnn.Players[0].IsHero && !forAnn.Players[1].IsHero && forBen.Players[1].IsHero);
    EXPECT_EQ(forBen.Players[0].UserId, ann.Id());
    EXPECT_EQ(forBen.Players[0].VehicleConfig.GetByteArray()[7], 'A');
}

TEST_F(GameServerTest, EachMapIsOfferedOnceInEachLight)
{
    std::set<std::string> names;
    const std::vector<Server::OfferedMap> maps = Server::ReadMaps("data/tables/campaign.json", "data/templates");
    for (const Server::OfferedMap& map : maps)
        names.insert(map.name + map.prefix);
    EXPECT_GE(maps.size(), 8u);
    EXPECT_EQ(names.size(), maps.size());
    EXPECT_TRUE(names.contains("Desert_Race_03_Night"));
}

TEST_F(GameServerTest, WhoComesAgainVotesAnew)
{
    ScriptedPlayer &ann = Enter("Ann"), &ben = Enter("Ben");
    ann.Join(RoomType::RegularRacing), ben.Join(RoomType::RegularRacing);
    ASSERT_TRUE(Until([&] { return ann.Group() && ben.Group() && ben.Group()->TotalPlayersCount() == 2; }));
    ann.Vote(VoteType::Map, 1);
    ASSERT_TRUE(Until([&] { return ben.Group()->VotesForMap(1) == 1; }));
    ann.Send<ReturnToLobbyRequest>();
    ann.Join(RoomType::RegularRacing);
    ann.Vote(VoteType::Duration, 0);
    ASSERT_TRUE(Until([&] { return ben.Group()->AllPlayers().back().VoteDuration == 0; }));
    EXPECT_EQ(ben.Group()->VotesForMap(1), 0);
}

TEST_F(GameServerTest, TheRoundBeginsWithoutWhoeverFellAsleep)
{
    Gather(RoomType::RegularRacing, 4);
    ScriptedPlayer &ann = *players[0], &ben = *players[1], &cat = *players[2], &dan = *players[3];
    ann.Send<ReturnToLobbyRequest>(); // before the start: nobody's car may vanish from the list yet
    ben.Send<ReadyForRoundRequest>(), cat.Send<ReadyForRoundRequest>();
    Pass(20, 20);
    EXPECT_FALSE(ben.Last<StartRoundEvent>());
    ASSERT_TRUE(Until([&] { return ben.Last<StartRoundEvent>() && cat.Last<StartRoundEvent>() && dan.isOut; }, 20));
    EXPECT_THAT(ben.Last<StartRoundEvent>()->ActivePlayerIds(), ElementsAre(ben.Id(), cat.Id()));
    EXPECT_THAT(ben.All<PlayerLeftRoomEvent>(), IsEmpty());
    EXPECT_FALSE(ann.isOut);
    EXPECT_FALSE(ben.IsSlave());
    EXPECT_TRUE(cat.IsSlave());

    const auto timeLeft = [&]
    { return ben.Last<StartRoundEvent>()->StartRoundTimestamp.Value() - Vek::TimeInfo::LocalTimestamp(); };
    EXPECT_GT(timeLeft(), 4500);
    cat.Send<ReturnToLobbyRequest>(), ben.Send<ReturnToLobbyRequest>();
    EXPECT_TRUE(Until([&] { return server->Rooms() == 0; }));
}

TEST_F(GameServerTest, EachHearsWhatConcernsHim)
{
    Start(RoomType::Hunting, 3);
    ScriptedPlayer &ann = *players[0], &ben = *players[1], &cat = *players[2];
    const std::int64_t time = Vek::TimeInfo::LocalTimestamp();
    ann.Drive(time + 60'000); // a clock that is ahead
    ann.Tell(Hit(ann.Id(), ben.Id(), 10));
    ann.Tell(Hit(ann.Id(), ann.Id(), 10));
    ann.Tell(Hit(ben.Id(), cat.Id(), 10));  // in somebody else's name
    ann.Tell(Hit(ann.Id(), cat.Id(), -10)); // would heal
    ann.Tell(Hit(ann.Id(), cat.Id(), NAN));
    RoundTimerSetRequest clock;
    clock.Time.SetValue(0), clock.Timestamp.SetValue(time);
    ann.Send(clock);
    ben.Tell(std::make_shared<HuntingEndGameParam>()); // he has brought nothing home
    Pass(1);
    cat.Tell(Make<HuntingCatchParam>([](auto& caught) { caught.DriverId.SetValue(2), caught.RespawnId.SetValue(0); }));
    cat.Tell(Make<HuntingCollectParam>([](auto& home) { home.DriverId.SetValue(2); }));
    cat.Tell(std::make_shared<HuntingEndGameParam>());
    const auto gotCar = [](const ScriptedPlayer& player)
    {
        for (const auto& update : player.All<WorldUpdateEvent>())
            if (!update->CarsInfoParam.Params().empty())
                return update->CarsInfoParam.Params()[0].Timestamp.Value();
        return std::int64_t(0);
    };
    ASSERT_TRUE(Until([&] { return Heard(ann).size() >= 4 && Heard(ben).size() >= 4 && gotCar(ben) && gotCar(cat); }));
    Pass(1);
    for (const ScriptedPlayer* player : {&ann, &ben})
        EXPECT_THAT(Heard(*player), ElementsAre(ActionType::SendDamage, ActionType::HuntingCatch,
                                                ActionType::HuntingCollect, ActionType::HuntingEndGame));
    EXPECT_THAT(Heard(cat),
                ElementsAre(ActionType::HuntingCatch, ActionType::HuntingCollect, ActionType::HuntingEndGame))
        << "they count for all at once";
    EXPECT_EQ(gotCar(ann), 0);
    EXPECT_LE(gotCar(ben), time + 1000);
    EXPECT_GT(ben.All<WorldUpdateEvent>().size(), 25u); // a second has thirty
}

TEST_F(GameServerTest, OneCatchesTheTreasureAndTheBall)
{
    Start(RoomType::Hunting, 3);
    const auto catchIt = [&](int index)
    {
        players[std::size_t(index)]->Tell(Make<HuntingCatchParam>(
            [&](HuntingCatchParam& action) { action.DriverId.SetValue(index), action.RespawnId.SetValue(0); }));
        players[std::size_t(index)]->Tell(
            Make<FootballCatchParam>([&](FootballCatchParam& action) { action.Driver.SetValue(index); }));
    };
    catchIt(1), catchIt(2);
    Pass(1);
    const bool benWon = !players[1]->IsSlave();
    EXPECT_NE(benWon, !players[2]->IsSlave());
    EXPECT_TRUE(players[0]->IsSlave());
    EXPECT_THAT(Heard(*players[0]), ElementsAre(ActionType::HuntingCatch, ActionType::FootballCatch));

    // Its owner is gone: the others go on, one of them decides, and the treasure can be caught again.
    ScriptedPlayer& winner = *players[benWon ? 1 : 2];
    const int gone = winner.Id(), other = benWon ? 2 : 1;
    players.erase(players.begin() + (benWon ? 1 : 2));
    ASSERT_TRUE(
        Until([&] { return players[0]->Last<PlayerLeftRoomEvent>() && players[1]->Last<PlayerLeftRoomEvent>(); }));
    EXPECT_EQ(players[0]->Last<PlayerLeftRoomEvent>()->PlayerId.Value(), gone);
    Pass(1);
    EXPECT_NE(players[0]->IsSlave(), players[1]->IsSlave());
    players[1]->Tell(Make<HuntingCatchParam>([&](HuntingCatchParam& action)
                                             { action.DriverId.SetValue(other), action.RespawnId.SetValue(0); }));
    EXPECT_TRUE(Until([&] { return Heard(*players[0]).size() == 3; }));
}

TEST_F(GameServerTest, OnlyWhoHasTheBallKicksIt)
{
    Start(RoomType::Trashball, 3);
    const auto kick = Make<FootballKickParam>(
        [](FootballKickParam& action)
        {
            action.PointX.SetValue(0), action.PointY.SetValue(1), action.PointZ.SetValue(0);
            action.VelocityX.SetValue(1), action.VelocityY.SetValue(0), action.VelocityZ.SetValue(0);
        });
    for (const int index : {1, 2})
    {
        players[std::size_t(index)]->Tell(
            Make<FootballCatchParam>([&](FootballCatchParam& action) { action.Driver.SetValue(index); }));
        Pass(1);
    }
    players[1]->Tell(kick); // the other one had taken it from him when he did
    Pass(1);
    EXPECT_THAT(Heard(*players[0]), ElementsAre(ActionType::FootballCatch, ActionType::FootballCatch));
    players[2]->Tell(kick);
    Pass(1);
    EXPECT_THAT(Heard(*players[0]),
                ElementsAre(ActionType::FootballCatch, ActionType::FootballCatch, ActionType::FootballKick));
}

// A death and a finish come back to their teller: so all hear of them in the same order.
TEST_F(GameServerTest, WhatDecidesTheResultsIsHeardByAll)
{
    Start(RoomType::RegularRacing, 2);
    const int ann = players[0]->Id(), ben = players[1]->Id();
    const auto taken = [&](float left)
    {
        return Make<DamageReceivedParam>(
            [&](auto& hit)
            {
                hit.PlayerId.SetValue(ann), hit.FromDamage.SetValue(ben), hit.DamageValue.SetValue(9);
                hit.HealthValue.SetValue(left), hit.DamageType.SetValue(1);
            });
    };
    const auto finish = [](float time)
    { return Make<DriverFinishedGameParam>([&](auto& it) { it.Index.SetValue(0), it.Value.SetValue(time); }); };
    players[0]->Tell(taken(10));
    players[0]->Tell(taken(0));
    Pass(20, 40);
    players[0]->Tell(finish(0.5f)); // long ago, as he says
    players[0]->Tell(finish(10));
    Pass(1);
    EXPECT_THAT(Heard(*players[0]), ElementsAre(ActionType::DamageReceived, ActionType::DriverFinishedGame));
    EXPECT_THAT(Heard(*players[1]),
                ElementsAre(ActionType::DamageReceived, ActionType::DamageReceived, ActionType::DriverFinishedGame));
}

// Two games may both see the ball in: it counts once, for all at the same time.
TEST_F(GameServerTest, AGoalCountsWhenTheServerSaysSo)
{
    Start(RoomType::Trashball, 2);
    const auto goal = []
    { return Make<FootballGoalParam>([](auto& it) { it.Team.SetValue(1), it.Driver.SetValue(0); }); };
    Pass(1);
    const bool annDecides = !players[0]->IsSlave();
    players[annDecides ? 1 : 0]->Tell(goal());
    players[annDecides ? 0 : 1]->Tell(goal());
    players[annDecides ? 0 : 1]->Tell(goal());
    Pass(1);
    EXPECT_THAT(Heard(*players[0]), ElementsAre(ActionType::FootballGoal));
    EXPECT_THAT(Heard(*players[1]), ElementsAre(ActionType::FootballGoal));
}

TEST_F(GameServerTest, APortIsNobodyElses)
{
    const Server::MasterServer master("127.0.0.1", 0, {});
    EXPECT_THROW(Server::MasterServer("127.0.0.1", master.Port(), {}), std::runtime_error);
    Server::Settings settings;
    settings.port = server->Port(), settings.key = ScriptedPlayer::Key;
    EXPECT_THROW(Server::GameServer{settings}, std::runtime_error);
}

TEST_F(GameServerTest, ASecondLoginTakesThePlaceOfTheFirst)
{
    ScriptedPlayer &ann = Enter("Ann"), &again = Enter("Ann");
    EXPECT_TRUE(Until([&] { return ann.isOut; }));
    EXPECT_FALSE(again.isOut);
    again.LogIn();
    ASSERT_TRUE(Until([&] { return again.All<AuthResponse>().size() == 2; }));
    EXPECT_EQ(again.Last<AuthResponse>()->ErrorCode(), ErrorCode::InvalidParam);
}

TEST_F(GameServerTest, LiarsAndFloodersHarmOnlyThemselves)
{
    Start(RoomType::RegularRacing, 2);
    ScriptedPlayer &wild = Enter("Wild"), &flood = Enter("Flood");
    std::mt19937 dice(1);
    ByteArray bytes(200);
    for (int i = 0; i < 20; ++i)
    {
        for (std::uint8_t& byte : bytes)
            byte = std::uint8_t(dice());
        wild.SendBytes(bytes);
    }
    for (int i = 0; i < 1500; ++i)
        flood.Drive(i);
    EXPECT_TRUE(Until([&] { return wild.isOut && flood.isOut; }));

    players.push_back(std::make_unique<ScriptedPlayer>(server->Port(), "x", "a wrong key"));
    players.push_back(std::make_unique<ScriptedPlayer>(server->Port(), "x")); // says nothing
    EXPECT_TRUE(Until([&] { return players[4]->isOut && players[5]->isOut; }, 20));
    EXPECT_FALSE(players[4]->isConnected);
    EXPECT_TRUE(!players[0]->isOut && !players[1]->isOut);
}

TEST_F(GameServerTest, FinishingLetsRoundsEnd)
{
    Start(RoomType::Trashball, 2);
    ScriptedPlayer& waiting = Enter("Zoe");
    server->Finish();
    EXPECT_TRUE(Until([&] { return waiting.isOut; }));
    players.push_back(std::make_unique<ScriptedPlayer>(server->Port(), "late"));
    EXPECT_TRUE(Until([&] { return players.back()->isOut; }));
    EXPECT_FALSE(players.back()->isConnected);
    EXPECT_FALSE(server->IsDone() || players[0]->isOut);
    players[0]->Send<ReturnToLobbyRequest>(), players[1]->Send<ReturnToLobbyRequest>();
    EXPECT_TRUE(Until([&] { return server->IsDone() && players[0]->isOut; }));
}
