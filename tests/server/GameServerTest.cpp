#include "framework/network/Httplib.h"

#include "../online/LossyLinkProxy.h"
#include "ScriptedPlayer.h"

#include "framework/core/TimeInfo.h"
#include "server/GameServer.h"
#include "server/MasterServer.h"

#include <arpa/inet.h>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

using namespace Dromvex;
using namespace Dromvex::Network;
using Gameplay::RoomType;
using testing::ElementsAre;
using testing::IsEmpty;
using VoteType = VoteMapRequest::VoteType;
using ActionType = ActionInfoParam::Type;

// Uses real datagrams on this machine. The server's clock runs as fast as the test wants.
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
        const std::vector<Vector3> gates{{0, 0, 60}, {60, 0, 60}, {60, 0, 0}, {0, 0, 0}};
        settings.maps = {{1, "Desert", RoomType::RegularRacing, "", gates},
                         {2, "City", RoomType::RegularRacing, "_Rain", gates},
                         {3, "Field", RoomType::Trashball, "", {}},
                         {4, "Basin", RoomType::Hunting, "", {}, /*starts*/ {{-40, 0, 0}}, /*homes*/ {{35, 0, 0}}}};
        settings.voteSeconds = 3;
        server = std::make_unique<Server::GameServer>(settings);
    }
    ~GameServerTest() override
    {
        Vek::TimeInfo::SetRealClock(nullptr);
        SetLogSink(before);
    }

    template <class Condition>
    bool Until(Condition condition, int step = 5) // ms of the server's clock for each ms of real time
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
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
    void Pass(double seconds, int step = 5)
    {
        const std::int64_t end = now + std::int64_t(seconds * 1'000'000);
        Until([&] { return now >= end; }, step);
    }
    ScriptedPlayer& Enter(const char* name, int port = 0)
    {
        ScriptedPlayer& player = *players.emplace_back(
            std::make_unique<ScriptedPlayer>(port ? port : server->Port(), std::string(name) + "-0123456789abcdef"));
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
    void AllDriveTo(Vector3 place)
    {
        for (int i = 0; i < 10; ++i)
        {
            Pass(0.1);
            for (const Player& player : players)
                player->Drive(Vek::TimeInfo::LocalTimestamp(), place);
        }
    }
    ScriptedPlayer& Master() const
    {
        return **std::find_if(players.begin(), players.end(), [](const Player& player) { return !player->IsSlave(); });
    }
    static std::vector<ActionType> Received(const ScriptedPlayer& player)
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

static std::shared_ptr<HuntingSpawnParam> Treasure(Vector3 place)
{
    return Make<HuntingSpawnParam>(
        [&](HuntingSpawnParam& spawn)
        {
            spawn.PointX.SetValue(place.x), spawn.PointY.SetValue(place.y), spawn.PointZ.SetValue(place.z);
            spawn.RespawnId.SetValue(0);
        });
}

static std::shared_ptr<CheckpointParam> Gate(int driver, int gate)
{
    return Make<CheckpointParam>(
        [&](CheckpointParam& word)
        {
            word.DriverId.SetValue(driver), word.CheckPointIndex.SetValue(std::uint8_t(gate));
            word.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
        });
}

static std::shared_ptr<HuntingCatchParam> Catch(int index)
{
    return Make<HuntingCatchParam>([&](HuntingCatchParam& action)
                                   { action.DriverId.SetValue(index), action.RespawnId.SetValue(0); });
}

static std::shared_ptr<FootballCatchParam> CatchBall(int index)
{
    return Make<FootballCatchParam>([&](FootballCatchParam& action) { action.Driver.SetValue(index); });
}

TEST_F(GameServerTest, GroupsVoteAndAllMembersGetTheSameRound)
{
    ScriptedPlayer &ann = Enter("Ann"), &ben = Enter("Ben");
    ann.Join(RoomType::Random);
    ASSERT_TRUE(Until([&] { return ann.Group(); }));
    EXPECT_EQ(ann.Group()->ActiveTimer, -1);
    EXPECT_EQ(ann.Group()->Maps.size(), 3u);
    ben.Join(RoomType::RegularRacing);
    ASSERT_TRUE(Until([&] { return ben.Group(); }));
    ASSERT_EQ(ben.Group()->Maps.size(), 2u); // the group is now limited to races
    EXPECT_EQ(ben.Group()->Status, std::uint8_t(MatchMakerGroupStatus::Preparation));
    EXPECT_EQ(ben.Group()->AllPlayers()[0].Name, "bAnn"); // the brackets of tags are removed

    const std::int64_t began = now;
    ann.Vote(VoteType::Map, 2), ben.Vote(VoteType::Map, 3), ben.Vote(VoteType::Duration, 2);
    ASSERT_TRUE(Until([&] { return ann.Last<RoomJoinedEvent>() && ben.Last<RoomJoinedEvent>(); }, 20));
    EXPECT_GT(now - began, 2'000'000) << "the others need time to vote";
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

TEST_F(GameServerTest, EachMapVariantIsOfferedOnce)
{
    std::set<std::string> names;
    const std::vector<Server::OfferedMap> maps = Server::ReadMaps("data");
    for (const Server::OfferedMap& map : maps)
    {
        names.insert(map.name + map.prefix);
        EXPECT_EQ(map.gates.size() > 5, map.mode == RoomType::RegularRacing) << map.name;
    }
    EXPECT_GE(maps.size(), 8u);
    EXPECT_EQ(names.size(), maps.size());
    EXPECT_TRUE(names.contains("Desert_Race_03_Night"));
}

// Players with an older version of a track would miss the gates that count here, and could never finish the race.
TEST_F(GameServerTest, TracksMatchTheProtocolVersion)
{
    std::string all;
    for (const Server::OfferedMap& map : Server::ReadMaps("data"))
    {
        std::vector<Vector3> places = map.gates;
        places.insert(places.end(), map.homes.begin(), map.homes.end());
        float way = 0; // metres
        for (std::size_t i = 1; i < places.size(); ++i)
            way += Distance(places[i - 1], places[i]);
        if (way > 0 && map.prefix.empty())
            all += Join(map.name, ' ', places.size(), ' ', std::lround(way), '\n');
    }
    EXPECT_EQ(all, R"(Desert_Race_03 10 592
Desert_Race_04 11 664
City_Race_01 10 562
Desert_Hunt_00 4 148
City_Race_02 12 701
Prom_Race_02 10 570
Works_Hunt_00 4 262
Prom_Race_00 11 653
)") << "If players with an older version can't finish the race any more, raise the number in "
       "protocol/Version.h. Then update the text above.";
}

TEST_F(GameServerTest, TracksWithoutStoredPositionsAreNotOffered)
{
    const auto data = std::filesystem::temp_directory_path() / ("offered-maps-" + std::to_string(getpid()));
    const auto write = [&](const std::string& file, const char* text)
    {
        std::filesystem::create_directories((data / file).parent_path());
        std::ofstream(data / file) << text;
    };
    write("tables/campaign.json", R"({"quickRaceMaps": [{"levelName": "New", "mode": "race", "track": "new"},
        {"levelName": "Old", "mode": "race", "track": "old"},
        {"levelName": "OldHunt", "mode": "hunt"}, {"levelName": "NewHunt", "mode": "hunt"}]})");
    write("scenes/OldHunt.txt", "/Level Level recipe=old-hunt MapInfo\n");
    write("scenes/NewHunt.txt", "/Level Level recipe=new-hunt MapInfo\n");
    write("levels/old-hunt.json", R"({"like": "old", "spots": [{"name": "dropPlace 0", "at": [4, 5, 6]}]})");
    write("levels/new-hunt.json", R"({"like": "new", "spots": [{"name": "dropPlace 0", "at": [4, 5, 6]}]})");
    write("levels/new.json", R"({"points": []})");
    write("levels/old.json", R"({"checkPoints": [{"at": [1, 2, 3]}], "startPlaces": [{"at": [7, 8, 9]}]})");
    const std::vector<Server::OfferedMap> maps = Server::ReadMaps(data.string());
    std::filesystem::remove_all(data);
    ASSERT_EQ(maps.size(), 2u);
    EXPECT_EQ(maps[0].name, "Old");
    EXPECT_EQ(maps[1].name, "OldHunt");
    EXPECT_EQ(maps[1].starts.at(0).x, 7) << "respawn positions are inherited from the level that it is like";
}

TEST_F(GameServerTest, VoteFloodsAreNotForwardedToOtherPlayers)
{
    ScriptedPlayer &ann = Enter("Ann"), &ben = Enter("Ben");
    ann.Join(RoomType::RegularRacing), ben.Join(RoomType::RegularRacing);
    ASSERT_TRUE(Until([&] { return ben.Group() && ben.Group()->AllPlayers().size() == 2; }));
    for (int i = 0; i < 300; ++i)
        ann.Vote(VoteType::Duration, i % 3);
    ASSERT_TRUE(Until([&] { return ann.All<VoteMapResponse>().size() == 300; }));
    Pass(0.3);
    EXPECT_LT(ben.All<RefreshMatchMakerEvent>().size(), 30u);
    EXPECT_EQ(ben.Group()->AllPlayers()[0].VoteDuration, 299 % 3);
}

TEST_F(GameServerTest, RejoiningPlayersLoseTheirOldVote)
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

TEST_F(GameServerTest, PlayersWhoLeaveRepeatedlyDoNotBlockOthers)
{
    for (const bool comesAgain : {false, true})
    {
        players.clear();
        ScriptedPlayer& ann = Enter("Ann");
        ann.Join(RoomType::RegularRacing);
        for (const char* name : {"Cat", "Dan", "Eve", "Fay", "Gus"})
            Enter(name).Join(RoomType::RegularRacing);
        const std::size_t others = players.size();
        ASSERT_TRUE(Until([&] { return ann.Group() && ann.Group()->TotalPlayersCount() == 6; }));
        ScriptedPlayer& ben = Enter("Ben");
        ben.Join(RoomType::RegularRacing);
        const auto leaveAtTheLastMoment = [&]
        {
            for (std::size_t i = 1; i < others; ++i)
                if (const auto group = players[i]->Group(); group && group->ActiveTimer == 1)
                {
                    players[i]->received.clear();
                    players[i]->Send<ReturnToLobbyRequest>();
                    if (comesAgain)
                        players[i]->Join(RoomType::RegularRacing);
                }
            return ann.Last<RoomJoinedEvent>() && ben.Last<RoomJoinedEvent>();
        };
        ASSERT_TRUE(Until(leaveAtTheLastMoment)) << comesAgain;
        const auto room = Client::RoomConfigParser::ParseRoomConfig(ann.Last<RoomJoinedEvent>()->RoomConfig.Value());
        EXPECT_TRUE(std::ranges::any_of(room.Players, [&](const auto& player) { return player.UserId == ben.Id(); }));
    }
}

TEST_F(GameServerTest, SeventhPlayerIsNotLeftAloneNextToAFullGroup)
{
    for (const char* name : {"Ann", "Ben", "Cat", "Dan", "Eve", "Fay", "Gus"})
        Enter(name).Join(RoomType::RegularRacing);
    EXPECT_TRUE(Until([&] { return AllGot<RoomJoinedEvent>(); }));
    EXPECT_EQ(players.front()->Group()->TotalPlayersCount(), 5) << "one of the six slots stays free";
    EXPECT_EQ(players.back()->Group()->TotalPlayersCount(), 2);
}

TEST_F(GameServerTest, PlayersWithoutAPreferredModeJoinLonePlayers)
{
    for (const RoomType mode : {RoomType::RegularRacing, RoomType::RegularRacing, RoomType::Trashball, RoomType::Random,
                                RoomType::RegularRacing}) // the last one joins the first two
    {
        ScriptedPlayer& player = Enter(std::to_string(players.size()).c_str());
        player.Join(mode);
        ASSERT_TRUE(Until([&] { return player.Group(); }));
    }
    EXPECT_TRUE(Until([&] { return AllGot<RoomJoinedEvent>(); }));
}

TEST_F(GameServerTest, FreeSlotsCanBeFilledAfterTheVote)
{
    ScriptedPlayer &ann = Enter("Ann"), &ben = Enter("Ben"), &cat = Enter("Cat");
    ann.Join(RoomType::RegularRacing), ben.Join(RoomType::Random);
    ASSERT_TRUE(Until([&] { return ann.Group() && ann.Group()->ActiveTimer == 2; }));
    cat.Join(RoomType::RegularRacing);
    EXPECT_TRUE(Until([&] { return AllGot<RoomJoinedEvent>(); }));
}

TEST_F(GameServerTest, PlayersJoiningAfterTheVoteDoNotChangeTheMap)
{
    for (const char* name : {"Ann", "Ben", "Cat", "Dan", "Eve", "Fay", "Gus", "Hal"})
        Enter(name);
    ScriptedPlayer &ann = *players[0], &fay = *players[5], &racer = *players[6], &late = *players[7];
    for (std::size_t i = 0; i < 6; ++i)
        players[i]->Join(RoomType::Random);
    ASSERT_TRUE(Until([&] { return ann.Group() && ann.Group()->TotalPlayersCount() == 6; }));
    racer.Join(
        RoomType::RegularRacing); // finds no free slot, and has waited longer than the player who gets the next one
    ASSERT_TRUE(Until([&] { return racer.Group(); }));
    const auto offered = ann.Group()->Maps;
    const int voted = std::ranges::max(offered, {}, &Client::MatchMakerModel::Map::MapId).MapId; // not a race
    ann.Vote(VoteType::Map, voted);
    fay.Send<ReturnToLobbyRequest>(), late.Join(RoomType::Random);
    ASSERT_TRUE(Until([&] { return ann.Last<RoomJoinedEvent>(); }));
    const auto room = Client::RoomConfigParser::ParseRoomConfig(ann.Last<RoomJoinedEvent>()->RoomConfig.Value());
    EXPECT_EQ(room.MapConfig.MapId, voted);
}

TEST_F(GameServerTest, RoundsStartWithoutUnresponsivePlayers)
{
    Gather(RoomType::RegularRacing, 4);
    ScriptedPlayer &ann = *players[0], &ben = *players[1], &cat = *players[2], &dan = *players[3];
    ann.Send<ReturnToLobbyRequest>(); // before the start, so she is only missing in the others' list of players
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

TEST_F(GameServerTest, PlayersReceiveOnlyActionsThatConcernThem)
{
    Start(RoomType::Hunting, 3);
    ScriptedPlayer &ann = *players[0], &ben = *players[1], &cat = *players[2];
    AllDriveTo({0, 0, 0});
    const std::int64_t time = Vek::TimeInfo::LocalTimestamp();
    ann.Drive(time + 60'000); // a clock that is ahead
    ann.Tell(Hit(ann.Id(), ben.Id(), 10));
    ann.Tell(Hit(ann.Id(), ann.Id(), 10));
    ann.Tell(Hit(ben.Id(), cat.Id(), 10));  // in another player's name
    ann.Tell(Hit(ann.Id(), cat.Id(), -10)); // would heal
    ann.Tell(Hit(ann.Id(), cat.Id(), NAN));
    Pass(1);
    EXPECT_THAT(Received(ann), ElementsAre(ActionType::SendDamage));
    EXPECT_THAT(Received(ben), ElementsAre(ActionType::SendDamage));
    EXPECT_THAT(Received(cat), IsEmpty());

    std::int64_t newest = 0;
    for (const auto& update : ben.All<WorldUpdateEvent>())
        for (const CarInfoParam& car : update->CarsInfoParam.Params())
        {
            EXPECT_NE(car.Id.Value(), ben.Id());
            newest = std::max(newest, car.Timestamp.Value());
        }
    EXPECT_GE(newest, time);
    EXPECT_LE(newest, time + 1000);
    EXPECT_GT(ben.All<WorldUpdateEvent>().size(), 50u); // 30 per second
}

// A hunt ends with the first treasure brought home after its time is up. Clients can't fake the clock or the treasure.
TEST_F(GameServerTest, HuntsEndWithTheFirstTreasureAfterTimeIsUp)
{
    Start(RoomType::Hunting, 2);
    ScriptedPlayer& master = Master();
    const int index = &master == players[0].get() ? 0 : 1;
    const auto bringHome = [&]
    {
        const auto home = Make<HuntingCollectParam>([&](auto& action) { action.DriverId.SetValue(index); });
        master.Tell(Treasure({0, 0, 0}));
        AllDriveTo({0, 0, 0});
        master.Tell(Catch(index)); // the treasure is still falling
        Pass(18, 50);
        AllDriveTo({0, 0, 0});
        master.Tell(Catch(index));
        master.Tell(home); // the car hasn't moved
        Pass(1);
        AllDriveTo({35, 0, 0});
        master.Tell(Make<HuntingCollectParam>([&](auto& action) { action.DriverId.SetValue(1 - index); }));
        master.Tell(home);
        RoundTimerSetRequest clock;
        clock.Time.SetValue(0), clock.Timestamp.SetValue(INT64_MIN);
        master.Send(clock);
        master.Tell(std::make_shared<HuntingEndGameParam>());
        Pass(1);
        return Received(*players[std::size_t(1 - index)]);
    };
    EXPECT_THAT(bringHome(),
                ElementsAre(ActionType::HuntingSpawn, ActionType::HuntingCatch, ActionType::HuntingCollect));
    const auto clock = players[std::size_t(1 - index)]->Last<RoundTimerGetEvent>();
    EXPECT_GT(clock->Time.Value(), 160);
    EXPECT_GT(clock->Timestamp.Value(), 0);
    Pass(200, 100);
    EXPECT_EQ(bringHome().back(), ActionType::HuntingEndGame);

    master.Tell(Make<DriverFinishedGameParam>([&](auto& end) { end.Index.SetValue(index), end.Value.SetValue(99); }));
    ASSERT_TRUE(Until([&] { return Received(master).back() == ActionType::DriverFinishedGame; }));
    EXPECT_EQ(As<FinishedGameParam>(*master.Actions().back()).Value.Value(), 2);
}

TEST_F(GameServerTest, ServerEndsTheHuntAfterTheLastTreasure)
{
    Start(RoomType::Hunting, 2);
    ScriptedPlayer& master = Master();
    const int index = &master == players[0].get() ? 0 : 1;
    Pass(200, 100);
    AllDriveTo({0, 0, 0});
    master.Tell(Treasure({0, 0, 0}));
    Pass(8, 50);
    AllDriveTo({0, 0, 0});
    master.Tell(Catch(index));
    RoundTimerSetRequest clock;
    clock.Time.SetValue(0), clock.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
    master.Send(clock);
    Pass(1);
    AllDriveTo({35, 0, 0});
    master.Tell(Make<HuntingCollectParam>([&](auto& action) { action.DriverId.SetValue(index); }));
    Pass(1);
    EXPECT_EQ(Received(master).back(), ActionType::HuntingCollect);
    Pass(3);
    EXPECT_EQ(Received(master).back(), ActionType::HuntingEndGame);
}

// Cars may teleport only to respawn positions.
TEST_F(GameServerTest, PlayersCannotTeleportToTheTreasureOrHome)
{
    Start(RoomType::Hunting, 2);
    ScriptedPlayer &ann = *players[0], &ben = *players[1];
    const auto home = Make<HuntingCollectParam>([](auto& action) { action.DriverId.SetValue(0); });
    AllDriveTo({35, 0, 0});
    Master().Tell(Treasure({0, 0, 0}));
    for (int second = 0; second < 18; ++second)
        AllDriveTo({35, 0, 0});
    AllDriveTo({0, 0, 0});
    ann.Tell(Catch(0));
    Pass(0.5);
    EXPECT_THAT(Received(ben), ElementsAre(ActionType::HuntingSpawn));

    AllDriveTo({-40, 0, 0}); // respawns, then drives to the treasure
    AllDriveTo({-25, 0, 0}), AllDriveTo({-10, 0, 0}), AllDriveTo({0, 0, 0});
    ann.Tell(Catch(0));
    AllDriveTo({0, 0, 0});
    AllDriveTo({35, 0, 0});
    ann.Tell(home);
    Pass(0.5);
    EXPECT_THAT(Received(ben),
                ElementsAre(ActionType::HuntingSpawn, ActionType::HuntingCatch, ActionType::HuntingDeathDrop));

    for (const float x : {-40.f, -25.f, -10.f, 0.f})
        AllDriveTo({x, 0, 0});
    ann.Tell(Catch(0));
    for (const float x : {5.f, 20.f, 35.f})
        AllDriveTo({x, 0, 0});
    ann.Tell(home);
    EXPECT_TRUE(Until([&] { return Received(ben).back() == ActionType::HuntingCollect; }));
}

TEST_F(GameServerTest, FrozenClientsDropTheTreasure)
{
    Start(RoomType::Hunting, 2);
    ScriptedPlayer &ann = *players[0], &ben = *players[1];
    AllDriveTo({0, 0, 0});
    Master().Tell(Treasure({5, 0, 0}));
    Pass(18, 50);
    AllDriveTo({0, 0, 0});
    ann.Tell(Catch(0));
    ann.Tell(Make<HuntingOwnerChangeParam>([](auto& next) { next.DriverId.SetValue(1), next.Percent.SetValue(1); }));
    for (int i = 0; i < 10; ++i) // while Ben's client sends nothing
    {
        ann.Drive(Vek::TimeInfo::LocalTimestamp());
        Pass(1, 20);
    }
    EXPECT_EQ(Received(ann).back(), ActionType::HuntingDeathDrop);
    ann.Tell(Catch(0));
    EXPECT_TRUE(Until([&] { return Received(ben).back() == ActionType::HuntingCatch; }));
    Pass(400, 200);
    EXPECT_EQ(Received(ann).back(), ActionType::HuntingEndGame);
}

TEST_F(GameServerTest, MasterClientsCannotWithholdTheTreasure)
{
    Start(RoomType::Hunting, 2);
    ScriptedPlayer& first = Master();
    const int other = &first == players[0].get() ? 1 : 0;
    const auto isOthers = [&]
    {
        for (const Player& player : players)
        {
            RoundTimerSetRequest clock;
            clock.Time.SetValue(100), clock.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
            player->Send(clock);
        }
        return first.IsSlave();
    };
    ASSERT_TRUE(Until(isOthers, 20)) << "a master that drops no treasure is replaced";

    ScriptedPlayer& second = *players[std::size_t(other)];
    AllDriveTo({0, 0, 0});
    second.Tell(Treasure({0, 0, 0}));
    Pass(8, 50);
    AllDriveTo({0, 0, 0});
    first.Tell(Catch(1 - other));
    Pass(1);
    second.Tell(Treasure({0, 0, 0})); // too early to replace a treasure that is carried
    first.Tell(Make<HuntingDeathDropParam>(
        [](auto& drop) { drop.PointX.SetValue(900), drop.PointY.SetValue(0), drop.PointZ.SetValue(0); }));
    Pass(1);
    EXPECT_THAT(Received(second), ElementsAre(ActionType::HuntingSpawn, ActionType::HuntingCatch));
}

TEST_F(GameServerTest, OnlyOnePlayerCatchesTheTreasure)
{
    Start(RoomType::Hunting, 3);
    AllDriveTo({0, 0, 0});
    const auto hear = [&](std::size_t count) { return Until([&] { return Received(*players[0]).size() >= count; }); };
    Master().Tell(Treasure({300, 0, 0}));
    ASSERT_TRUE(hear(1));
    players[1]->Tell(Catch(1)); // too early, and from too far away
    Pass(20, 20);
    AllDriveTo({0, 0, 0});
    Master().Tell(Treasure({10, 0, 0}));
    ASSERT_TRUE(hear(2));
    Pass(8, 50);
    AllDriveTo({0, 0, 0});
    players[1]->Tell(Catch(1)), players[2]->Tell(Catch(2));
    ASSERT_TRUE(hear(3));
    Pass(1);
    ASSERT_THAT(Received(*players[0]),
                ElementsAre(ActionType::HuntingSpawn, ActionType::HuntingSpawn, ActionType::HuntingCatch));

    // When its owner leaves, the others continue, one of them becomes master, and the treasure can be caught again.
    const int winner = As<HuntingCatchParam>(*players[0]->Actions().back()).DriverId.Value(), other = 3 - winner;
    const int gone = players[std::size_t(winner)]->Id();
    players.erase(players.begin() + winner);
    ASSERT_TRUE(
        Until([&] { return players[0]->Last<PlayerLeftRoomEvent>() && players[1]->Last<PlayerLeftRoomEvent>(); }));
    EXPECT_EQ(players[0]->Last<PlayerLeftRoomEvent>()->PlayerId.Value(), gone);
    Pass(1);
    EXPECT_NE(players[0]->IsSlave(), players[1]->IsSlave());
    players[1]->Tell(Catch(other));
    EXPECT_TRUE(Until([&] { return Received(*players[0]).size() == 4; }));
}

TEST_F(GameServerTest, OnlyOnePlayerCatchesTheBallAndBecomesItsMaster)
{
    Start(RoomType::Trashball, 3);
    AllDriveTo({0, 0, 0});
    players[1]->Tell(CatchBall(1)), players[2]->Tell(CatchBall(2));
    Pass(1);
    EXPECT_THAT(Received(*players[0]), ElementsAre(ActionType::FootballCatch));
    EXPECT_TRUE(players[0]->IsSlave());
    EXPECT_NE(players[1]->IsSlave(), players[2]->IsSlave());
}

TEST_F(GameServerTest, OnlyTheBallsOwnerCanKickIt)
{
    Start(RoomType::Trashball, 3);
    AllDriveTo({0, 0, 0});
    const auto kick = Make<FootballKickParam>(
        [](FootballKickParam& action)
        {
            action.PointX.SetValue(0), action.PointY.SetValue(1), action.PointZ.SetValue(0);
            action.VelocityX.SetValue(1), action.VelocityY.SetValue(0), action.VelocityZ.SetValue(0);
        });
    for (const int index : {1, 2})
    {
        players[std::size_t(index)]->Tell(CatchBall(index));
        Pass(1);
    }
    players[1]->Tell(kick); // the other player had taken the ball before
    players[1]->Tell(Make<FootballKickExplosionParam>(
        [](FootballKickExplosionParam& action)
        {
            for (auto* number : {&action.PointX, &action.PointY, &action.PointZ, &action.PositionX, &action.PositionY,
                                 &action.PositionZ, &action.Power})
                number->SetValue(1);
        }));
    Pass(1);
    EXPECT_THAT(Received(*players[0]), ElementsAre(ActionType::FootballCatch, ActionType::FootballCatch));
    players[2]->Tell(kick);
    Pass(1);
    EXPECT_THAT(Received(*players[0]),
                ElementsAre(ActionType::FootballCatch, ActionType::FootballCatch, ActionType::FootballKick));
}

// A master that doesn't send the clock would stop it for all players.
TEST_F(GameServerTest, TouchingTheBallMakesAClientItsMaster)
{
    Start(RoomType::Trashball, 2);
    ScriptedPlayer& next = *players[Master().Id() == players[0]->Id() ? 1 : 0];
    const auto touch = [&](bool tellsClock, Vector3 place)
    {
        AllDriveTo(place);
        RoundTimerSetRequest clock;
        clock.Time.SetValue(100), clock.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
        for (const Player& player : players)
            if (tellsClock || player.get() != &next)
                player->Send(clock);
        SharedObjectCollisionRequest hit;
        hit.Uid.SetValue(1), hit.Collided.SetValue(true), hit.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
        next.Send(hit);
        Pass(0.5);
        return !next.IsSlave();
    };
    EXPECT_FALSE(touch(true, {200, 0, 0}));
    EXPECT_FALSE(touch(false, {10, 0, 0}));
    EXPECT_TRUE(touch(true, {10, 0, 0}));
}

// Deaths and finishes also return to the client that reported them, so all clients get them in the same order.
TEST_F(GameServerTest, EventsThatDecideTheResultsReachAllPlayers)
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
    const auto playTime = [&]
    {
        const std::int64_t begins = players[0]->Last<StartRoundEvent>()->StartRoundTimestamp.Value();
        return double(Vek::TimeInfo::LocalTimestamp() - begins - Gameplay::GameConfig::Round::Countdown) / 1000;
    };
    players[0]->Tell(taken(10));
    players[0]->Tell(taken(0));
    Pass(20, 40);
    const auto drive = [&](int gate, Vector3 place)
    {
        Pass(2);
        AllDriveTo(place);
        players[0]->Tell(Gate(ann, gate));
    };
    drive(3, {0, 0, 0});
    players[0]->Tell(finish(float(playTime()))); // without a lap
    drive(1, {60, 0, 60});
    drive(3, {0, 0, 0});
    players[0]->Tell(finish(float(playTime()))); // after one of two laps
    drive(1, {60, 0, 60});
    drive(3, {0, 0, 0});
    players[0]->Tell(finish(10)); // claims an earlier time
    players[0]->Tell(finish(float(playTime())));
    Pass(1);
    EXPECT_THAT(Received(*players[0]), ElementsAre(ActionType::DamageReceived, ActionType::DriverFinishedGame));
    EXPECT_THAT(Received(*players[1]),
                ElementsAre(ActionType::DamageReceived, ActionType::DamageReceived, ActionType::Checkpoint,
                            ActionType::Checkpoint, ActionType::Checkpoint, ActionType::Checkpoint,
                            ActionType::Checkpoint, ActionType::DriverFinishedGame));
}

// Several clients may report the same goal. It counts once, at the same time for all players.
TEST_F(GameServerTest, GoalsCountOnceAndOnlyIfTheBallIsInTheGoal)
{
    Start(RoomType::Trashball, 2);
    const auto goal = []
    { return Make<FootballGoalParam>([](auto& it) { it.Team.SetValue(1), it.Driver.SetValue(0); }); };
    AllDriveTo({0, 0, 0});
    ScriptedPlayer& master = Master();
    const auto roll = [&](float to)
    {
        SharedObjectInfoRequest ball;
        SharedObjectInfoParam& state = ball.SharedObjectInfo;
        state.ObjectId.SetValue(1), state.Position.SetValue({to, 1, 0}),
            state.Rotation.SetValue(Quaternion(1, 0, 0, 0));
        state.LinearVelocity.SetValue({0, 0, 0}), state.AngularVelocity.SetValue({0, 0, 0});
        state.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
        master.Send(ball);
        AllDriveTo({0, 0, 0}); // after a silence the server would accept that the ball has rolled further
    };
    const auto expect = [&](std::size_t goals)
    {
        Pass(0.5);
        for (const Player& player : players)
            EXPECT_THAT(Received(*player), std::vector(goals, ActionType::FootballGoal));
    };
    roll(-43);
    master.Tell(goal());
    expect(0); // before the start
    for (int second = 0; second < 8; ++second)
        roll(20);
    master.Tell(goal());
    expect(0); // the ball is in the field
    roll(-29), roll(-40);
    players[&master == players[0].get() ? 1 : 0]->Tell(goal());
    master.Tell(goal());
    master.Tell(goal());
    expect(1);
    for (int second = 0; second < 4; ++second)
        roll(43);
    master.Tell(goal());
    expect(1); // play hasn't resumed since the last goal
    for (int second = 0; second < 4; ++second)
        roll(20);
    roll(29), roll(40);
    master.Tell(goal());
    expect(2);
}

// The ball can't suddenly be in the goal. A client that claims so loses control over the ball.
TEST_F(GameServerTest, TeleportingTheBallIntoTheGoalIsRejected)
{
    Start(RoomType::Trashball, 2);
    ScriptedPlayer& cheater = Master();
    ScriptedPlayer& other = *players[&cheater == players[0].get() ? 1 : 0];
    for (int second = 0; second < 12; ++second)
    {
        AllDriveTo({20, 0, 0});
        for (const Player& player : players)
        {
            RoundTimerSetRequest clock;
            clock.Time.SetValue(100), clock.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
            player->Send(clock);
        }
        if (second < 10)
            continue;
        SharedObjectInfoRequest ball;
        SharedObjectInfoParam& state = ball.SharedObjectInfo;
        state.ObjectId.SetValue(1), state.Position.SetValue({43, 1, 0}),
            state.Rotation.SetValue(Quaternion(1, 0, 0, 0));
        state.LinearVelocity.SetValue({0, 0, 0}), state.AngularVelocity.SetValue({0, 0, 0});
        state.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
        cheater.Send(ball);
        cheater.Tell(Make<FootballGoalParam>([](auto& it) { it.Team.SetValue(2), it.Driver.SetValue(0); }));
    }
    Pass(0.5);
    EXPECT_THAT(Received(other), testing::IsEmpty());
    EXPECT_FALSE(other.IsSlave());
    EXPECT_TRUE(cheater.IsSlave());
}

// Cars that stand still, or are faster than any real car, can't complete a lap.
TEST_F(GameServerTest, GatesCountOnlyForCarsThatDriveThroughThem)
{
    Start(RoomType::RegularRacing, 2);
    ScriptedPlayer &ann = *players[0], &ben = *players[1];
    const auto pass = [&](int gate)
    {
        ann.Tell(Gate(ann.Id(), gate));
        Pass(1);
        return Received(ben).size();
    };
    Pass(10, 20);
    EXPECT_EQ(pass(3), 0u) << "the car's position is unknown";
    const struct
    {
        Vector3 place;
        int gate;
        bool counts;
    } way[] = {{{0, 0, -5}, 3, true},  {{0, 0, 5}, 0, false},   {{0, 0, 50}, 1, false}, {{0, 0, 55}, 0, true},
               {{55, 0, 60}, 1, true}, {{55, 0, 60}, 1, false}, {{55, 0, 60}, 2, false}};
    for (std::size_t counted = 0; const auto& [place, gate, counts] : way)
    {
        AllDriveTo(place);
        EXPECT_EQ(pass(gate), counted += counts) << "gate " << gate << " from " << place.x << ", " << place.z;
    }
}

TEST_F(GameServerTest, LapsDoNotCountBeforeTheStart)
{
    Start(RoomType::RegularRacing, 2);
    ScriptedPlayer &ann = *players[0], &ben = *players[1];
    const auto pass = [&](int gate, Vector3 place)
    {
        AllDriveTo(place);
        ann.Tell(Gate(ann.Id(), gate));
        Pass(1);
        return Received(ben).size();
    };
    EXPECT_EQ(pass(3, {0, 0, 0}), 1u) << "another car may have pushed it over the line";
    EXPECT_EQ(pass(0, {0, 0, 60}), 1u);
    Pass(10, 20);
    EXPECT_EQ(pass(0, {0, 0, 60}), 2u);
}

// Each section is within the speed limit, but the whole lap is too fast. The only opponent would run out of time.
TEST_F(GameServerTest, LapsFasterThanTheBestCarAreRejected)
{
    Start(RoomType::RegularRacing, 2);
    ScriptedPlayer &ann = *players[0], &ben = *players[1];
    const auto pass = [&](int gate, Vector3 place)
    {
        AllDriveTo(place);
        ann.Tell(Gate(ann.Id(), gate));
        Pass(0.3);
        return Received(ben).size();
    };
    Pass(8.2, 20);
    EXPECT_EQ(pass(3, {0, 0, 0}), 1u);
    EXPECT_EQ(pass(0, {0, 0, 60}), 2u);
    EXPECT_EQ(pass(1, {60, 0, 60}), 3u);
    EXPECT_EQ(pass(2, {60, 0, 0}), 4u);
    EXPECT_EQ(pass(3, {0, 0, 0}), 4u) << "240 m in 5.5 s";
    Pass(2);
    EXPECT_EQ(pass(3, {0, 0, 0}), 5u);
}

TEST_F(GameServerTest, AbilityUseIsRateLimited)
{
    Start(RoomType::RegularRacing, 2);
    ScriptedPlayer &ann = *players[0], &ben = *players[1];
    constexpr int drops = 1;
    const auto use = [&](int slot)
    {
        ann.Tell(Make<AbilityParam>(
            [&](auto& ability)
            {
                ability.PlayerId.SetValue(ann.Id()), ability.PowerupId.SetValue(slot);
                ability.PowerupParams.Params().emplace_back().SetValue(std::string("x"));
            }));
    };
    for (int i = 0; i < 150; ++i)
    {
        use(drops);
        Pass(0.1, 20);
    }
    EXPECT_GT(Received(ben).size(), 20u);
    EXPECT_LT(Received(ben).size(), 35u);
    const std::size_t before = Received(ben).size();
    use(0);
    EXPECT_TRUE(Until([&] { return Received(ben).size() > before; })) << "the limit is separate for each ability";
}

TEST_F(GameServerTest, BurstsOfEventsReachAllPlayers)
{
    Start(RoomType::RegularRacing, 2);
    ScriptedPlayer &ann = *players[0], &ben = *players[1];
    constexpr int things = 50, uses = 25;
    for (int i = -things; i < things; ++i) // negative IDs don't exist in any level
        ann.Tell(Make<NonCarOwnerParam>([&](auto& own) { own.ObjectId.SetValue(i), own.OwnerId.SetValue(ann.Id()); }));
    Pass(1);
    for (int i = 0; i < things; ++i)
    {
        ObjectInfoRequest moved;
        moved.ObjectInfo.Id.SetValue(i);
        moved.ObjectInfo.Position.SetValue({1, 2, 3}), moved.ObjectInfo.Rotation.SetValue({0, 90, 0});
        moved.ObjectInfo.LinearVelocity.SetValue({1, 0, 0}), moved.ObjectInfo.AngularVelocity.SetValue({0, 0, 0});
        moved.ObjectInfo.Timestamp.SetValue(Vek::TimeInfo::LocalTimestamp());
        ann.Send(moved);
    }
    for (int i = 0; i < uses; ++i)
        ann.Tell(Make<AbilityParam>(
            [&](auto& use)
            {
                use.PlayerId.SetValue(ann.Id()), use.PowerupId.SetValue(0);
                for (int text = 0; text < 8; ++text)
                    use.PowerupParams.Params().emplace_back().SetValue(std::string(256, 'x'));
            }));
    std::set<int> seen;
    EXPECT_TRUE(Until(
        [&]
        {
            for (const auto& update : ben.All<WorldUpdateEvent>())
                for (const ObjectInfoParam& thing : update->ObjectsInfoParam.Params())
                    seen.insert(thing.Id.Value());
            return seen.size() == things && Received(ben).size() == things + uses;
        }))
        << seen.size() << ", " << Received(ben).size();
}

TEST_F(GameServerTest, EventsArriveInOrderOverALossyConnection)
{
    const LossyLinkProxy line(server->Port(), {.delay = 0.02, .jitter = 0.005, .loss = 0.3});
    ScriptedPlayer &ann = Enter("Ann"), &ben = Enter("Ben", line.Port());
    ann.Join(RoomType::RegularRacing), ben.Join(RoomType::RegularRacing);
    ASSERT_TRUE(Until([&] { return AllGot<RoomJoinedEvent>(); }, 20));
    ann.Send<ReadyForRoundRequest>(), ben.Send<ReadyForRoundRequest>();
    ASSERT_TRUE(Until([&] { return AllGot<StartRoundEvent>(); }));
    std::vector<int> sent, received;
    for (int thing = 1; thing <= 20; ++thing, Pass(0.05))
    {
        sent.push_back(thing);
        ann.Tell(
            Make<NonCarOwnerParam>([&](auto& own) { own.ObjectId.SetValue(thing), own.OwnerId.SetValue(ann.Id()); }));
    }
    Until([&] { return Received(ben).size() == sent.size(); });
    for (const auto& action : ben.Actions())
        received.push_back(As<NonCarOwnerParam>(*action).ObjectId.Value());
    EXPECT_EQ(received, sent);
}

TEST_F(GameServerTest, PortsInUseAreRefused)
{
    const Server::MasterServer master("127.0.0.1", 0, {});
    EXPECT_THAT(master.AddressesForFriends(), IsEmpty());
    EXPECT_THROW(Server::MasterServer("127.0.0.1", master.Port(), {}), std::runtime_error);
    Server::Settings settings;
    settings.port = server->Port(), settings.key = ScriptedPlayer::Key;
    EXPECT_THROW(Server::GameServer{settings}, std::runtime_error);
}

TEST(MasterServerTest, RejectsInvalidServerAddresses)
{
    EXPECT_EQ(Server::ReadAddresses("eu.example.org:5055,10.0.0.7:7000").size(), 2u);
    for (const char* wrong : {"eu.example.org", ":5055", "eu.example.org:", "eu.example.org:5055x", "[::1]:5055",
                              "10.0.0.7:0", "10.0.0.7:65536", "10.0.0.7:5055,,"})
        EXPECT_THROW(Server::ReadAddresses(wrong), std::invalid_argument) << wrong;
}

TEST(MasterServerTest, ListsTheAddressFromWhichTheServerReplies)
{
    const Server::MasterServer master("0.0.0.0", 0, {{"", 5055}});
    httplib::Client client("127.0.0.2", master.Port());
    for (const char* host : {"127.0.0.2", "annas-pc"}) // the name can lead to either address
    {
        const httplib::Result reply = client.Get("/", {{"Host", host}});
        ASSERT_TRUE(reply);
        EXPECT_THAT(reply->body, testing::HasSubstr(R"("Ip":"127.0.0.1")")) << host;
    }
}

// Connections that send nothing, or one character at a time, must not delay the list for other players.
TEST(MasterServerTest, SlowClientsDoNotDelayOthers)
{
    const Server::MasterServer master("127.0.0.1", 0, {{"", 5055}, {"eu.example.org", 7000}});
    sockaddr_in to{};
    to.sin_family = AF_INET, to.sin_port = htons(std::uint16_t(master.Port()));
    to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const auto ask = [&](const std::string& request)
    {
        const int line = socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(connect(line, reinterpret_cast<const sockaddr*>(&to), sizeof to), 0);
        EXPECT_EQ(send(line, request.data(), request.size(), 0), ssize_t(request.size()));
        return line;
    };
    const auto answer = [](int line)
    {
        std::string all(2000, 0);
        all.resize(std::size_t(std::max<ssize_t>(recv(line, all.data(), all.size(), MSG_WAITALL), 0)));
        close(line);
        return all;
    };
    std::vector<int> slow;
    for (int i = 0; i < 200; ++i)
        slow.push_back(ask("GET / HTTP/1.1\r\nX: "));
    const auto began = std::chrono::steady_clock::now();
    const std::string known = answer(ask("GET /settings HTTP/1.1\r\nHost: my_friend.example.org:8055\r\n\r\n"));
    EXPECT_THAT(known,
                testing::HasSubstr(
                    R"("Ip":"my_friend.example.org")")); // the host name that the player used, which may be a router's
    EXPECT_THAT(known, testing::HasSubstr(R"("Ip":"eu.example.org")"));
    EXPECT_THAT(answer(ask("GET / HTTP/1.0\r\n\r\n")), testing::HasSubstr(R"("Ip":"127.0.0.1")"));
    EXPECT_LT(std::chrono::steady_clock::now() - began, std::chrono::seconds(1));
    for (const int line : slow)
        EXPECT_EQ(answer(line), ""); // timed out
}

TEST_F(GameServerTest, SecondLoginsReplaceOnlySilentConnections)
{
    auto line = std::make_unique<LossyLinkProxy>(server->Port(), LossyLink::None());
    ScriptedPlayer &ann = Enter("Ann", line->Port()), &copy = Enter("Ann"); // on another machine
    ann.Join(RoomType::RegularRacing);
    ASSERT_TRUE(Until([&] { return ann.Group().has_value(); }));
    line.reset();
    std::this_thread::sleep_for(std::chrono::milliseconds(1200));
    ScriptedPlayer& again = Enter("Ann");
    again.Join(RoomType::RegularRacing);
    ASSERT_TRUE(Until([&] { return again.Group().has_value(); }));
    EXPECT_EQ(again.Group()->TotalPlayersCount(), 1);
    EXPECT_FALSE(copy.isOut);
    again.LogIn();
    ASSERT_TRUE(Until([&] { return again.All<AuthResponse>().size() == 2; }));
    EXPECT_EQ(again.Last<AuthResponse>()->ErrorCode(), ErrorCode::InvalidParam);
}

TEST_F(GameServerTest, MaliciousClientsAreDisconnectedWithoutAffectingOthers)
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
    for (int i = 0; i < 5000; ++i)
        flood.Drive(i);
    EXPECT_TRUE(Until([&] { return wild.isOut && flood.isOut; }));

    players.push_back(std::make_unique<ScriptedPlayer>(server->Port(), "x", "a wrong key"));
    players.push_back(std::make_unique<ScriptedPlayer>(server->Port(), "x")); // never logs in
    ASSERT_TRUE(Until([&] { return players[5]->isConnected; }));
    players[5]->Join(RoomType::RegularRacing);
    EXPECT_TRUE(Until([&] { return players[4]->isOut && players[5]->isOut; }, 20));
    EXPECT_FALSE(players[5]->Group());
    EXPECT_FALSE(players[4]->isConnected);
    EXPECT_TRUE(!players[0]->isOut && !players[1]->isOut);
    EXPECT_EQ(server->Players(), 2);
}

TEST_F(GameServerTest, ShutdownWaitsForRunningRounds)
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

TEST_F(GameServerTest, PlayersOnTheResultsScreenDoNotDelayShutdown)
{
    Start(RoomType::Hunting, 2);
    server->Finish();
    for (const int index : {0, 1})
    {
        Pass(20, 20);
        EXPECT_FALSE(server->IsDone());
        players[std::size_t(index)]->Tell(
            Make<DriverFinishedGameParam>([&](auto& end) { end.Index.SetValue(index), end.Value.SetValue(0); }));
    }
    Pass(5);
    EXPECT_FALSE(server->IsDone()); // the results may not have reached both players yet
    EXPECT_TRUE(Until([&] { return server->IsDone(); }, 20));
}

TEST_F(GameServerTest, ShutdownWaitsOnlyUntilRemainingPlayersHaveFinished)
{
    Start(RoomType::Trashball, 3);
    server->Finish();
    players[0]->Send<ReturnToLobbyRequest>();
    const auto end = [this](int index)
    {
        players[std::size_t(index)]->Tell(
            Make<DriverFinishedGameParam>([&](auto& word) { word.Index.SetValue(index), word.Value.SetValue(0); }));
        Pass(15, 20);
    };
    end(1);
    EXPECT_FALSE(server->IsDone()) << "a player can't end the match for others";
    end(2);
    EXPECT_TRUE(server->IsDone());
}

TEST_F(GameServerTest, ShutdownDoesNotWaitForeverForARound)
{
    Start(RoomType::Trashball, 2);
    server->Finish();
    now += 16 * 60'000'000ll;
    server->Update();
    EXPECT_TRUE(server->IsDone());
}
