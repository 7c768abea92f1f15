// A player in the garage finds somebody to race against.
#include "../server/ScriptedPlayer.h"
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkEngine.h"
#include "Garage.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/NetworkSettings.h"
#include "server/GameServer.h"
#include "server/MasterServer.h"

#include <thread>

using namespace Dromvex;
using Gameplay::RoomType;

struct OnlineWindowTest : GarageTest
{
    OnlineWindowTest()
    {
        Server::Settings settings;
        settings.port = 0;
        settings.key = ScriptedPlayer::Key;
        settings.maps = {{1, "Desert_Race_03", RoomType::RegularRacing}, {2, "City_Race_01", RoomType::RegularRacing}};
        settings.voteSeconds = 9;
        Network::RegisterMessages();
        server = std::make_unique<Server::GameServer>(settings);
        master =
            std::make_unique<Server::MasterServer>("127.0.0.1", 0, std::vector<Server::Address>{{"", server->Port()}});
        Client::NetworkSettings game;
        game.MasterServerHost = Join("http://127.0.0.1:", master->Port());
        game.ConnectionKey = ScriptedPlayer::Key;
        Client::NetworkSettings::SetInstance(game);
        if (!Client::MultiplayerApplication::IsInitialized())
            Client::MultiplayerApplication::Initialize();
    }
    ~OnlineWindowTest() override { Vek::Client::NetworkEngine::Instance().CloseConnection(); }
    template <class Condition>
    bool Until(Condition condition)
    {
        const double end = Vek::TimeInfo::RealSeconds() + 20;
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

TEST_F(OnlineWindowTest, SomebodyIsFoundAndBothVote)
{
    Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::multiplayer);
    person.Wait(1);
    Look("online-1-choose");
    person.Tap("Choose/Race");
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
    person.Tap("Lengths/Length2");
    ASSERT_TRUE(Until([&] { return other->Group()->AllPlayers()[0].VoteDuration == 2; }));
    ASSERT_TRUE(Until([&] { return person.Sees("Length2/Selected"); }));
    person.Wait(0.5f);
    Look("online-3-group");
    person.Press(Key::Escape);
    EXPECT_TRUE(Until([&] { return other->Group()->TotalPlayersCount() == 1; })) << "who goes back leaves the group";
}

TEST_F(OnlineWindowTest, WhoseServerIsGoneReadsIt)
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
    EXPECT_TRUE(person.WaitFor("Choose/Race"));
    errorsBefore = LoggedErrors(); // it has said that it cannot find another one
}
