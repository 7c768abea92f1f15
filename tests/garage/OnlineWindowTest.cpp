// A player in the garage looks for opponents online.
#include "framework/network/Httplib.h"

#include "../multiplayer/Managers.h"
#include "../server/ScriptedPlayer.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "devtools/Autoplay.h"
#include "engine/app/Application.h"
#include "engine/drawing/Model.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_GlobalMultiplayerMode.h"
#include "framework/core/TimeInfo.h"
#include "framework/EngineLoop.h"
#include "framework/storage/DeviceId.h"
#include "Garage.h"
#include "hud/GUIinGame2.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/NetworkSettings.h"
#include "profile/DriverData.h"
#include "server/GameServer.h"
#include "server/MasterServer.h"
#include "vehicle/CarScript.h"

#include <thread>

using namespace Dromvex;
using Gameplay::RoomType;

struct OnlineWindowTest : GarageTest
{
    explicit OnlineWindowTest(int voteSeconds = 9)
    {
        Server::Settings settings;
        settings.port = 0;
        settings.key = ScriptedPlayer::Key;
        settings.maps = {{1, "Desert_Race_03", RoomType::RegularRacing},
                         {2, "City_Race_01", RoomType::RegularRacing},
                         {3, "Football_00", RoomType::Trashball}};
        settings.voteSeconds = voteSeconds;
        Network::RegisterMessages();
        server = std::make_unique<Server::GameServer>(settings);
        master =
            std::make_unique<Server::MasterServer>("127.0.0.1", 0, std::vector<Server::Address>{{"", server->Port()}});
        Client::NetworkSettings game;
        game.MasterServerHost = Join("http://127.0.0.1:", master->Port());
        game.ConnectionKey = ScriptedPlayer::Key;
        Client::NetworkSettings::SetInstance(game);
        MakeManagers();
    }
    ~OnlineWindowTest() override
    {
        Vek::Client::NetworkEngine::Instance().CloseConnection();
        Client::ConnectionManager::Instance().StopActiveConnectingProcess(); // the window may have left one running
    }
    template <class Condition>
    bool Until(Condition condition)
    {
        const double end = Vek::TimeInfo::RealSeconds() + 60;
        while (!condition() && Vek::TimeInfo::RealSeconds() < end)
        {
            if (server)
                server->Update();
            if (other)
                other->Update();
            person.Wait(1 / 60.f);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return condition();
    }
    std::unique_ptr<Server::GameServer> server;
    std::unique_ptr<Server::MasterServer> master;
    std::unique_ptr<ScriptedPlayer> other;
};

TEST_F(GarageTest, MissingServersAreReported)
{
    Player().data.isNameEntered = false; // the player has skipped the tutorial
    Player().data.name = "Neuling";      // the default name in German; the language has been changed since
    Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
    person.Wait(0.5f);
    person.Press(Key::Escape); // closes neither the question nor the page below it
    person.Tap("Rename/Panel/Answers/Yes");
    person.Tap("Choose/Race");
    person.patience = 6;
    person.WaitFor("Message/Panel");
    EXPECT_EQ(person.Read("Message/Panel/Title"), "Online") << "there was no connection that could have been lost";
    Look("online-8-no-server");
    EXPECT_FALSE(person.Sees("Connecting"));
    person.Press(Key::Escape);
    Client::NetworkSettings friends;
    friends.MasterServerHost = "https://annas-pc.invalid/settings";
    Client::NetworkSettings::SetInstance(friends);
    person.Tap("Choose/Race");
    person.WaitFor("Message/Panel");
    EXPECT_NE(person.Read("Panel/Message").find(" https://annas-pc.invalid"), std::string::npos);
    Look("online-8-no-friend");
    for (int back = 0; back < 2; ++back) // closes the message and the page
        person.Press(Key::Escape), person.Wait(1);
    EXPECT_EQ(Client::ConnectionManager::Instance().ConnectingStage(), Client::ConnectionManager::Stage::None);
}

// Plays online rounds on a simulated clock, with frames of 50 ms.
struct OnlineRoundWindowTest : OnlineWindowTest
{
    OnlineRoundWindowTest() : OnlineWindowTest(/*voteSeconds*/ 1)
    {
        now = Vek::TimeInfo::RealMicroseconds();
        Vek::TimeInfo::SetRealClock([] { return now; });
    }
    ~OnlineRoundWindowTest() override { Vek::TimeInfo::SetRealClock(nullptr); }
    template <class Condition>
    bool Play(Condition condition, float atMost, bool isServerAwake = true)
    {
        constexpr float frame = 1 / 20.f;
        for (float time = 0; time < atMost && !condition(); time += frame)
        {
            now += std::int64_t(frame * 1e6f);
            if (isServerAwake)
                server->Update();
            UpdateOthers();
            World::RunFrame(frame);
            std::this_thread::sleep_for(std::chrono::milliseconds(3)); // datagrams take real time
        }
        return condition();
    }
    void UpdateOthers()
    {
        for (ScriptedPlayer* player : {other.get(), third.get()})
            if (player)
                player->Update();
    }
    void Enter(std::unique_ptr<ScriptedPlayer>& player, const char* name)
    {
        player = std::make_unique<ScriptedPlayer>(server->Port(), std::string(name) + "-0123456789abcdef");
        ASSERT_TRUE(Play([&] { return player->isConnected; }, 30));
        player->LogIn();
        ASSERT_TRUE(Play([&] { return player->Id() > 0; }, 30));
    }
    void Connect()
    {
        GarageTest::Enter();
        BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
        ASSERT_TRUE(Play([] { return Client::ConnectionManager::Instance().IsConnectedProperly(); }, 30));
    }
    void ChooseAgain() // from any screen
    {
        BoxholdUI::BoxholdWindow::ClearStack();
        BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
        ASSERT_TRUE(Play([&] { return person.Sees("Choose/Race") && person.Sees("StatusConnected"); }, 30))
            << Person::Shown();
    }
    void GetReady() // for a race against Ben
    {
        GarageTest::Enter();
        BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
        Play([] { return false; }, 0.5f);
        person.Tap("Choose/Race");
        Enter(other, "Ben");
        ASSERT_TRUE(Play([&] { return person.Sees("OnlineWindow/Group"); }, 30)) << Person::Shown();
        other->Join(RoomType::RegularRacing);
        ASSERT_TRUE(Play([&] { return other->Group().has_value(); }, 30));
        other->Vote(Network::VoteMapRequest::VoteType::Duration, 2); // the longest
        ASSERT_TRUE(Play([&] { return person.Sees("WaitPlayers"); }, 60)) << Person::Shown();
        EXPECT_FALSE(person.Sees("OnlineWindow"));
        Play([] { return false; }, 2);
        Look("online-6-waiting");
        other->Send<Network::ReadyForRoundRequest>();
        ASSERT_TRUE(Play([&] { return person.Read("Signs/Plate/Words") == "Starts in 8"; }, 10))
            << "the start countdown runs";
        Look("online-7-starts");
    }
    void StartRace() // up to the green light
    {
        GetReady();
        ASSERT_TRUE(Play([&] { return Round() && Round()->IsPlay(); }, 20)) << Person::Shown();
        EXPECT_NEAR(Round()->gamePlayeTime(), 0, 0.1f) << "start light and round clock are in sync";
    }
    void SeeThatNobodyWins() // after Ben leaves
    {
        other->Send<Network::ReturnToLobbyRequest>();
        EXPECT_TRUE(Play([] { return !Round(); }, 3));
        ASSERT_TRUE(Play([&] { return person.Sees("Message/Panel"); }, 10)) << Person::Shown();
        EXPECT_EQ(person.Read("Panel/Message"), "Everybody else has left");
        EXPECT_EQ(Player().cariera.trophies(), 0);
        EXPECT_FALSE(Player().inventory().IsHaveBoxes());
    }
    static GameMissionController* Round() { return GameMissionController::Instance(); }
    static inline std::int64_t now = 0; // µs
    std::unique_ptr<ScriptedPlayer> third;
};

TEST_F(OnlineRoundWindowTest, RoundSurvivesStallsAndEndsWhenOthersDisconnect)
{
    StartRace();
    const auto isWarned = [&] { return person.Sees("ConnectionProblem"); };
    const Model& body = *Round()->MyCar()->Owner().GetBelow<Model>();
    const auto paint = body.SharedMaterial(), grey = Material::Find("Lost");
    EXPECT_TRUE(Play(isWarned, 1, /*isServerAwake*/ false));
    EXPECT_EQ(body.SharedMaterial(), grey);
    Look("online-8-problem");
    EXPECT_TRUE(Play([&] { return !isWarned(); }, 1));
    EXPECT_EQ(body.SharedMaterial(), paint);
    Play([] { return false; }, 15); // before that, nobody wins when the others leave
    GUIinGame2::instance->AbilityRocket();
    const auto isShot = [](const auto& word) { return word->ActionType() == Network::ActionInfoParam::Type::Ability; };
    EXPECT_TRUE(Play([&] { return std::ranges::any_of(other->Actions(), isShot); }, 5));
    other.reset(); // closes the connection without leaving the round first
    EXPECT_TRUE(Play([&] { return Round()->networkLost.size() == 1; }, 20));
    EXPECT_TRUE(Play([&] { return Round()->IsDriverFinished(Round()->me); }, 5)) << "there is no opponent left";
    EXPECT_TRUE(Play([&] { return person.Sees("Finish/Shown/OthersLeft"); }, 8))
        << "the player sees why the round has ended";
    Look("online-8-left");
    ASSERT_TRUE(Play([&] { return person.Sees("EndRace/Next"); }, 15)) << Person::Shown();
    person.Tap("EndRace/Next");
    ASSERT_TRUE(Play([&] { return person.Sees("Rewards/Panels"); }, 10)) << Person::Shown();
    EXPECT_FALSE(person.Sees("Rewards/Ad/UniversalAdButton")) << "only single-player rounds offer to double the reward";
}

TEST_F(OnlineRoundWindowTest, HitsAndRespawnsReachTheOthers)
{
    StartRace();
    const auto ben =
        std::ranges::find_if(Round()->players, [](const auto& driver) { return driver->index != Round()->me; });
    const Vector3 target = (*ben)->currentCar->Owner().Position();
    // The server rejects hits on cars that haven't reported a position nearby.
    Play([&] { return other->Drive(Vek::TimeInfo::LocalTimestamp(), target), false; }, 0.5f);
    Damage::SendDamage(30, Round()->me, *(*ben)->currentCar->GetRootNode(), DamageType::rocket);
    const Vector3 place = Round()->MyCar()->Owner().Position();
    Round()->RebornExistedCar(Round()->me, place, NoTurn, /*isFromNet*/ false);
    std::shared_ptr<Network::SendDamageParam> hit;
    std::shared_ptr<Network::RespawnParam> respawn;
    const auto haveArrived = [&]
    {
        for (const auto& action : other->Actions())
            if (action->ActionType() == Network::ActionInfoParam::Type::SendDamage)
                hit = std::static_pointer_cast<Network::SendDamageParam>(action);
            else if (action->ActionType() == Network::ActionInfoParam::Type::Respawn)
                respawn = std::static_pointer_cast<Network::RespawnParam>(action);
        return hit && respawn;
    };
    ASSERT_TRUE(Play(haveArrived, 5));
    EXPECT_EQ(hit->ToDamage.Value(), other->Id());
    EXPECT_LT(Distance(respawn->Position.Value(), place), 1);
}

TEST_F(OnlineRoundWindowTest, ScreensShowTheRoundAndItsFinishTime)
{
    StartRace();
    EXPECT_EQ(Round()->GetLaps(), 4) << "Ben's vote";
    const Object& loading = Preloader::preloader().Owner();
    EXPECT_EQ(loading.Find("Panel/Content/Top/Label/Names/MapName")->Get<Text>()->GetText(),
              Join(Texts::Get(Round()->nameDecorative()), " · Laps: ", Round()->GetLaps()));
    EXPECT_EQ(loading.Find("Panel/Content/Splash/Gap/Drift/Picture")->Get<Image>()->sprite,
              Join("splash/Splash_", Round()->levelName));
    Round()->DriverFinishedGame(Round()->me, 1.5f, /*isFromNet*/ false);
    Play([] { return false; }, 0.5f);
    EXPECT_EQ(person.Read("Round/Time"), "0:01:50");
}

TEST_F(OnlineRoundWindowTest, LeavingBeforeTheStartDoesNotAffectTheOthers)
{
    GarageTest::Enter();
    Player().cariera.AddTrophys(1);
    const int trophies = Player().cariera.trophies();
    Enter(other, "Ben"), Enter(third, "Cid");
    const auto haveAll = [&](auto event) { return other->Last<decltype(event)>() && third->Last<decltype(event)>(); };
    const auto isOnItsWay = [&] // the server has started the round, but this client doesn't know yet
    {
        if (!Client::MatchMakerManager::Instance().AboutToBegin())
            return false;
        for (; !haveAll(Network::RoomJoinedEvent()); now += 50'000)
            server->Update(), UpdateOthers(), std::this_thread::sleep_for(std::chrono::milliseconds(3));
        return true;
    };
    const std::pair<const char*, std::function<bool()>> moments[] = {
        {"at once", [] { return true; }},
        {"in the group", [&] { return person.Sees("OnlineWindow/Group"); }},
        {"before the client knows that the round starts", isOnItsWay},
        {"while the level loads", [] { return Round() && Preloader::isVisibleNow(); }},
        {"while waiting for the others", [&] { return person.Sees("WaitPlayers/Back"); }}};
    for (const auto& [when, isTime] : moments)
    {
        SCOPED_TRACE(when);
        ChooseAgain();
        for (ScriptedPlayer* player : {other.get(), third.get()})
            player->received.clear(), player->Join(RoomType::RegularRacing);
        person.Tap("Choose/Race");
        ASSERT_TRUE(Play(isTime, 30)) << Person::Shown();
        person.Press(Key::Escape);
        Play([] { return false; }, 0.5f);
        ASSERT_TRUE(Play([&] { return haveAll(Network::RoomJoinedEvent()); }, 30));
        other->Send<Network::ReadyForRoundRequest>(), third->Send<Network::ReadyForRoundRequest>();
        ASSERT_TRUE(Play([&] { return haveAll(Network::StartRoundEvent()); }, 30));
        EXPECT_EQ(other->Last<Network::StartRoundEvent>()->ActivePlayerIds().size(), 2u);
        EXPECT_FALSE(Play([] { return Round(); }, 10)) << Person::Shown();
        EXPECT_FALSE(Preloader::isVisibleNow()) << Person::Shown();
        EXPECT_EQ(Player().cariera.trophies(), trophies);
        other->Send<Network::ReturnToLobbyRequest>(), third->Send<Network::ReturnToLobbyRequest>();
    }
}

TEST_F(OnlineRoundWindowTest, WaitingScreenDropsPlayersWhoHaveLeft)
{
    GarageTest::Enter();
    Enter(other, "Ben"), Enter(third, "Cid");
    ChooseAgain();
    other->Join(RoomType::RegularRacing), third->Join(RoomType::RegularRacing);
    person.Tap("Choose/Race");
    ASSERT_TRUE(Play([&] { return person.Sees("WaitPlayers/Players/Row2"); }, 60)) << Person::Shown();
    other->Send<Network::ReadyForRoundRequest>();
    Play([] { return false; }, 1);
    other->Send<Network::ReturnToLobbyRequest>();
    EXPECT_TRUE(Play([&] { return !person.Sees("WaitPlayers/Players/Row2"); }, 3)) << Person::Shown();
}

TEST_F(OnlineRoundWindowTest, LoadingCanBeCancelledWithUnfinishedTutorials)
{
    GarageTest::Enter();
    // Unfinished tutorials don't block online rounds.
    Player().cariera.tutorials[std::size_t(PlayerScriptCariera::Tutorials::NewModes)] = false;
    Enter(other, "Ben");
    ChooseAgain();
    other->Join(RoomType::RegularRacing);
    person.Tap("Choose/Race");
    ASSERT_TRUE(Play([] { return Round() && Preloader::isVisibleNow(); }, 30)) << Person::Shown();
    person.Press(Key::Escape);
    EXPECT_TRUE(Play([] { return !Preloader::isVisibleNow(); }, 10)) << Person::Shown();
}

TEST_F(OnlineRoundWindowTest, AutoplayJoinsARoundAndDrives)
{
    GarageTest::Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::shop);
    Client::Autoplay player;
    Enter(other, "Ben");
    ASSERT_TRUE(Play([&] { return person.Sees("OnlineWindow/Group"); }, 60)) << Person::Shown();
    other->Join(RoomType::RegularRacing);
    ASSERT_TRUE(Play([&] { return person.Sees("WaitPlayers"); }, 60)) << Person::Shown();
    other->Send<Network::ReadyForRoundRequest>();
    EXPECT_TRUE(Play([] { return Round()->IsPlay() && Round()->MyCar()->myAi; }, 30));
    other.reset();
    EXPECT_TRUE(Play([&] { return !Round() && person.Sees("OnlineWindow/Group"); }, 90)) << Person::Shown();
}

// A wrong key is also logged by the server: only its operator can help the player.
TEST_F(OnlineRoundWindowTest, RejectedPlayersSeeTheReason)
{
    GarageTest::Enter();
    std::string errors;
    const LogSink before = SetLogSink([&](LogLevel, std::string_view line) { errors.append(line) += '\n'; });
    const auto expectReason = [&](const char* why)
    {
        BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
        Play([] { return false; }, 1);
        person.Tap("Choose/Race");
        EXPECT_TRUE(Play([&] { return person.Sees("Message/Panel"); }, 17)) << Person::Shown();
        EXPECT_EQ(person.Read("Panel/Message"), Texts::Get(why, "mp"));
        Look(why);
        person.Tap("Answers/Yes");
    };
    Network::NetworkConfig::ConnectionKey = "another key";
    expectReason("ID_mp_no_way"); // looks the same as a closed port
    master->Close();
    expectReason("ID_mp_no_server");
    httplib::Server newer;
    newer.Get("/",
              [](const httplib::Request&, httplib::Response& response)
              {
                  response.set_content(R"({"data":{"GameServers":[{"Ip":"127.0.0.1","PortUdp":1}],"Protocol":1000}})",
                                       "application/json");
              });
    Client::NetworkSettings::Instance().MasterServerHost =
        Join("http://127.0.0.1:", newer.bind_to_any_port("127.0.0.1"), "/");
    const std::jthread serving(
        [&](const std::stop_token& ends)
        {
            const std::stop_callback end(ends, [&] { newer.stop(); });
            newer.listen_after_bind();
        });
    expectReason("ID_mp_version");
    SetLogSink(before);
    EXPECT_NE(errors.find(" was rejected: the game has another key"), std::string::npos);
    errorsBefore = LoggedErrors();
}

TEST_F(OnlineRoundWindowTest, UnknownMapsAreReportedAndAnotherRoundCanBeChosen)
{
    Connect();
    person.Tap("Choose/Race");
    ASSERT_TRUE(Play([&] { return person.Sees("OnlineWindow/Group"); }, 30)) << Person::Shown();
    const auto joined = std::make_shared<Network::RoomJoinedEvent>();
    joined->RoomConfig.SetValue(Client::RoomConfigParser::Write({{9, "Moon_Race_00", "", 0}, {{1, "Ann", {}, true}}}));
    Vek::Client::NetworkEventReceived(joined).Launch();
    ASSERT_TRUE(Play([&] { return person.Sees("Message/Panel"); }, 5)) << Person::Shown();
    Look("online-10-old");
    EXPECT_EQ(person.Read("Panel/Message"), Texts::Get("ID_mp_version", "mp"));
    person.Tap("Answers/Yes");
    EXPECT_TRUE(Play([&] { return person.Sees("Choose/Race"); }, 5)) << Person::Shown();
    errorsBefore = LoggedErrors();
}

// A faulty or malicious client can report its car at the position of the player's car, and so push it over the line.
TEST_F(OnlineRoundWindowTest, CrossingTheLineBeforeTheStartIsHarmless)
{
    GetReady();
    const Driver& me = *Round()->Me();
    Round()->MyCar()->Owner().SetPosition(MapInfo::instance()->checkPoints.back()->Owner().Position());
    ASSERT_TRUE(Play([&] { return me.laps == 0; }, 2));
    EXPECT_LT(me.lastCheckpointTime, 0) << "otherwise the player would be late at all later checkpoints";
}

// The missed time is simulated in several frames, most of them before the start.
TEST_F(OnlineRoundWindowTest, FrameHitchAtTheStartGivesNoAdvantage)
{
    GetReady();
    ASSERT_TRUE(Play([] { return Round()->briffingTime < 0.45f; }, 20));
    std::optional<float> began; // seconds after the start light
    const Vek::TimingUpdate watch(
        [&]
        {
            if (!began && Round()->IsPlay())
                began = Round()->ServerTimeToGameTime(std::int64_t(Vek::SharedTime()));
        });
    now += 500'000;
    Application::PassTime(0.5f, false);
    ASSERT_TRUE(began);
    EXPECT_GE(*began, 0);
}

TEST_F(OnlineRoundWindowTest, NobodyWinsARaceThatHasNotBegun)
{
    GetReady();
    SeeThatNobodyWins();
}

TEST_F(OnlineRoundWindowTest, NobodyWinsARaceThatHasJustBegun)
{
    StartRace();
    Play([] { return false; }, 5);
    SeeThatNobodyWins();
}

TEST_F(OnlineRoundWindowTest, LosingTheServerInARoundReturnsToTheGarage)
{
    Player().cariera.AddTrophys(1);
    const int trophies = Player().cariera.trophies();
    ASSERT_GT(trophies, 0);
    StartRace();
    server.reset();
    EXPECT_TRUE(Play([&] { return !Round() && person.Sees("Message/Panel"); }, 30, /*isServerAwake*/ false))
        << Person::Shown();
    Look("online-9-gone");
    EXPECT_EQ(Player().cariera.trophies(), trophies) << "the player did not give up";
    errorsBefore = LoggedErrors(); // a failed search for another server would be logged
}

TEST_F(OnlineRoundWindowTest, LosingTheServerWhileJoiningIsReportedOnlyOnce)
{
    Connect();
    person.Tap("Choose/Race");
    server.reset();
    const auto seesMessage = [&] { return person.Sees("Message/Panel"); };
    EXPECT_TRUE(Play(seesMessage, 2, /*isServerAwake*/ false));
    person.Tap("Answers/Yes");
    for (int back = 0; back < 2; ++back)
        person.Press(Key::Escape), Play([] { return false; }, 1, false);
    EXPECT_FALSE(Play(seesMessage, 40, false)) << "a late message could interrupt a round";
    errorsBefore = LoggedErrors(); // a failed search for another server would be logged
}

TEST_F(OnlineRoundWindowTest, LosingTheServerWhileLeavingTheLobbyEndsTheWait)
{
    Connect();
    Client::LobbyManager& lobby = Client::LobbyManager::Instance();
    lobby.ReturnToLobby();
    EXPECT_TRUE(lobby.IsLeaving());
    server.reset();
    EXPECT_TRUE(Play([&] { return !lobby.IsLeaving(); }, 10, /*isServerAwake*/ false));
    errorsBefore = LoggedErrors(); // a failed search for another server would be logged
}

TEST_F(OnlineRoundWindowTest, DisconnectedPlayersCanJoinANewGroup)
{
    GarageTest::Enter();
    Enter(other, "Ben");
    const auto isInGroup = [&] { return person.Sees("OnlineWindow/Group"); };
    const std::pair<const char*, std::function<bool()>> moments[] = {
        {"before the server answers", [] { return true; }},
        {"in the group", isInGroup},
        {"while leaving the group", isInGroup},
        {"in its last second", [] { return Client::MatchMakerManager::Instance().AboutToBegin(); }},
        {"while the level loads", [] { return Round() && Preloader::isVisibleNow(); }},
        {"while waiting for the others", [&] { return person.Sees("WaitPlayers/Back"); }}};
    for (const auto& [when, isTime] : moments)
    {
        SCOPED_TRACE(when);
        ChooseAgain();
        other->Join(RoomType::RegularRacing);
        person.Tap("Choose/Race");
        ASSERT_TRUE(Play(isTime, 30)) << Person::Shown();
        if (when == std::string("while leaving the group"))
            person.Press(Key::Escape); // the server's answer won't arrive
        Vek::Client::NetworkEngine::Instance().CloseConnection();
        other->Send<Network::ReturnToLobbyRequest>();
        Play([] { return false; }, 0.1f);
        Play([&] { return person.Sees("Answers/Yes") || person.Sees("Choose/Race"); }, 30);
        if (person.Sees("Answers/Yes"))
            person.Tap("Answers/Yes");
        if (!person.Sees("Choose/Race"))
            BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
        Play([&] { return person.Sees("Choose/Race"); }, 5);
        person.Tap("Choose/Race");
        EXPECT_TRUE(Play(isInGroup, 20)) << Person::Shown();
        person.Press(Key::Escape);
        Play([] { return false; }, 0.5f);
    }
}

TEST_F(OnlineRoundWindowTest, SharedTimeIsCorrectRightAfterAPause)
{
    Connect();
    World::NotifyPaused(false); // requests the time
    World::RunFrame(1 / 20.f);
    ASSERT_TRUE(Client::ConnectionManager::Instance().IsConnectedProperly()) << "switching windows would end the round";
    for (int i = 0; i < 60; ++i) // the answer arrives while the app is in the background
    {
        now += 50'000;
        server->Update();
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    World::NotifyPaused(false);
    for (int frame = 0; frame < 10; ++frame)
    {
        Play([] { return false; }, 0.05f);
        ASSERT_NEAR(double(Vek::TimeInfo::GlobalTimestamp() - Vek::TimeInfo::LocalTimestamp()), 0, 100);
    }
}

TEST_F(OnlineWindowTest, PlayersAreMatchedAndVote)
{
    Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
    person.Wait(1);
    Look("online-1-choose");
    const auto press = [this](std::initializer_list<Key> keys)
    {
        for (const Key key : keys)
            person.Press(key), person.Wait(0.1f);
    };
    press({Key::Right, Key::Right, Key::Enter}); // the first key only shows the focus
    person.Wait(0.5f);
    Look("online-2-connecting");
    ASSERT_TRUE(Until([&] { return person.Sees("OnlineWindow/Group"); })) << Person::Shown();
    EXPECT_TRUE(Client::ConnectionManager::Instance().IsConnectedProperly());

    other = std::make_unique<ScriptedPlayer>(server->Port(), "Ben-0123456789abcdef");
    ASSERT_TRUE(Until([&] { return other->isConnected; }));
    other->LogIn();
    ASSERT_TRUE(Until([&] { return other->Id() > 0; }));
    other->Join(RoomType::Random);
    ASSERT_TRUE(Until([&] { return other->Group().has_value(); }));
    other->Vote(Network::VoteMapRequest::VoteType::Map, 2);
    press({Key::Right, Key::Down, Key::Right, Key::Right, Key::Enter});
    ASSERT_TRUE(Until([&] { return other->Group()->AllPlayers()[0].VoteDuration == 2; }));
    ASSERT_TRUE(Until([&] { return person.Sees("Length2/Selected"); }));
    person.Wait(0.5f);
    Look("online-3-group");
    EXPECT_EQ(person.Read("Group/NetworkID"), Join("NetworkID: ", other->Group()->AllPlayers()[0].UserId));
    auto& window = *BoxholdUI::UI_GlobalMultiplayerMode::instance;
    window.EndVotein(1, 0);
    person.Wait(0.1f);
    EXPECT_TRUE(person.Sees("Map1/Selected") && person.Sees("Length0/Selected") && !person.Sees("Length2/Selected"));
    window.StartVote();
    person.Wait(0.1f);
    EXPECT_FALSE(person.Sees("Map1/Selected") || person.Sees("Length0/Selected"));
    person.Press(Key::Escape);
    EXPECT_TRUE(Until([&] { return other->Group()->TotalPlayersCount() == 1; })) << "going back leaves the group";
    person.WaitFor("Choose/Race"); // another mode can be chosen
    other.reset();
    person.Tap("Choose/Any");
    ASSERT_TRUE(Until([&] { return person.Sees("Map2"); })) << Person::Shown();
    Look("online-3-any");
    EXPECT_EQ(person.Read("Length0"), "Short") << "races have no fixed duration";
}

TEST_F(OnlineWindowTest, EachServerGetsADifferentDeviceId)
{
    const auto listener = Vek::Client::ReliableUdp::Listen("127.0.0.1", 0, ScriptedPlayer::Key, 1);
    master =
        std::make_unique<Server::MasterServer>("127.0.0.1", 0, std::vector<Server::Address>{{"", listener->Port()}});
    Client::NetworkSettings game = Client::NetworkSettings::Instance();
    game.MasterServerHost = Join("http://127.0.0.1:", master->Port());
    Client::NetworkSettings::SetInstance(game);
    const std::string elsewhere = Vek::DeviceId::For("192.0.2.7:5055"),
                      here = Vek::DeviceId::For(Join("127.0.0.1:", listener->Port()));
    Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
    std::string received;
    const auto hasReceived = [&](const std::string& device)
    {
        for (const auto& notice : listener->Poll())
            received.append(notice.data.begin(), notice.data.end());
        return received.find(device) != received.npos;
    };
    EXPECT_TRUE(Until([&] { return hasReceived(here); }));
    EXPECT_FALSE(hasReceived(elsewhere)) << "it would allow this server to log in elsewhere as the player";
    EXPECT_FALSE(hasReceived(Vek::DeviceId::Value()));
}

TEST_F(OnlineWindowTest, LosingTheServerInTheLobbyIsReported)
{
    Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
    person.Wait(1);
    person.Tap("Choose/Race");
    ASSERT_TRUE(Until([&] { return person.Sees("OnlineWindow/Group"); }));
    Look("online-4-alone");
    server.reset();
    ASSERT_TRUE(Until([&] { return person.Sees("Answers/Yes"); })) << Person::Shown();
    person.Wait(0.5f);
    Look("online-5-lost");
    person.Tap("Answers/Yes");
    person.WaitFor("Choose/Race");
    errorsBefore = LoggedErrors(); // a failed search for another server would be logged
}

TEST_F(OnlineWindowTest, LobbyClientListsPlayersByTeam)
{
    World::Load("LobbyClient");
    person.Wait(0.5f);
    Client::ConnectionManager::Instance().StartConnection();
    ASSERT_TRUE(Until([] { return Client::ConnectionManager::Instance().IsConnectedProperly(); }));
    const DriverData::Bytes car = DriverData::OfPlayer().ToByteArray();
    std::make_shared<Client::JoinMatchMakerTask>(RoomType::Trashball, 1, Network::ByteArray(car.begin(), car.end()))
        ->Launch();
    ASSERT_TRUE(Until([&] { return person.Sees("GroupTrashball"); })) << Person::Shown();
    Look("online-bare-client");
    EXPECT_TRUE(person.Sees("Team1/P1"));
    EXPECT_FALSE(person.Sees("Team2/P1"));
    person.Tap("GroupTrashball/Leave");
    EXPECT_TRUE(Until([&] { return person.Sees("Loadout"); }));
}

struct SameNetworkTest : GarageTest
{
};

TEST_F(SameNetworkTest, PagesLeadToAMapAndBack)
{
    World::Load("SameNetwork");
    person.Wait(0.5f);
    Look("local-1-ways");
    person.Tap("Ways/New");
    EXPECT_FALSE(person.Sees("Maps/Open"));
    person.Tap("Desert_Race_03");
    person.WaitFor("Maps/Open");
    Look("local-2-maps");
    person.Tap("SameNetwork/Back");
    person.Tap("Ways/Find");
    person.WaitFor("Nearby/Looking");
    Look("local-3-nearby");
    person.Tap("SameNetwork/Back");
    person.WaitFor("Ways/New");
}
