#include "LoopbackPeer.h"
#include "TestMessages.h"

#include "../FrameworkTest.h"
#include "framework/network/NetworkTasks.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace TestMessages;
using namespace Vek;
using namespace Vek::Client;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// Uses real UDP on this machine, in real time.
class ConnectionTest : public FrameworkTest
{
protected:
    ConnectionTest()
    {
        TimeInfo::SetRealClock(nullptr);
        NetworkConfig::ConnectionKey = LoopbackPeer::Key;
        engine.Init(RegisterAll);
        _onStatus.Subscribe([this](NetworkEngineEvent& event) { statuses.push_back(event.Status); });
    }
    template <class Condition>
    static bool WaitFor(Condition condition, double seconds = 60) // far longer than a busy machine needs
    {
        const double end = TimeInfo::RealSeconds() + seconds;
        while (!condition())
        {
            if (TimeInfo::RealSeconds() > end)
                return false;
            Frame(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return true;
    }
    ConnectionConfig Config(int port) const { return {"127.0.0.1", port, ConnectionProtocol::Udp}; }
    bool Connect()
    {
        return engine.Connect(Config(server.Port())) && WaitFor([&] { return engine.IsConnected(); });
    }
    static std::shared_ptr<EchoRequest> Echo(const char* text)
    {
        const auto request = std::make_shared<EchoRequest>();
        request->text.SetValue(text);
        return request;
    }
    // Launches a request and stores its answer.
    std::shared_ptr<SendRequestTask> Ask(const char* text, std::int64_t timeout = 60'000)
    {
        const auto task = std::make_shared<SendRequestTask>(
            Echo(text), [this](INetworkResponse& response)
            { answers.push_back(static_cast<EchoResponse&>(response).text.Value()); });
        task->ResponseTimeout = timeout;
        task->Launch();
        return task;
    }
    bool Ended(const Task& task)
    {
        return WaitFor([&] { return task.CurrentState() != Task::State::Active; });
    }

    LoopbackPeer server;
    NetworkEngine& engine = GlobalContext::Instance().Add<NetworkEngine>();
    std::vector<NetworkEngine::Status> statuses;
    std::vector<std::string> answers;
    static constexpr auto Connected = NetworkEngine::Status::Connected,
                          InProcess = NetworkEngine::Status::ConnectionInProcess,
                          Disconnected = NetworkEngine::Status::Disconnected;

private:
    EventObserver<NetworkEngineEvent> _onStatus;
};

TEST_F(ConnectionTest, ConnectsSendsRequestsAndDisconnects)
{
    ASSERT_TRUE(Connect());
    EXPECT_FALSE(engine.Connect(Config(server.Port())));
    EXPECT_THAT(errors, ElementsAre("Cannot OpenConnection because Status =Connected"));
    const auto first = Ask("one"), second = Ask("two");
    EXPECT_TRUE(Ended(*first) && Ended(*second));
    EXPECT_THAT(answers, ElementsAre("one", "two"));
    engine.CloseConnection();
    engine.CloseConnection();
    EXPECT_THAT(statuses, ElementsAre(InProcess, Connected, Disconnected));
    EXPECT_FALSE(engine.Send(*Echo("late")));
    EXPECT_EQ(Ask("late")->CurrentState(), Task::State::Failed);
}

TEST_F(ConnectionTest, ServerAddressDoesNotDependOnTheHostName)
{
    ASSERT_TRUE(engine.Connect({"localhost", server.Port(), ConnectionProtocol::Udp}));
    ASSERT_TRUE(WaitFor([&] { return engine.IsConnected(); }));
    EXPECT_EQ(engine.ServerAddress(), Join("127.0.0.1:", server.Port()));
    engine.CloseConnection();
    EXPECT_EQ(engine.ServerAddress(), "");
}

TEST_F(ConnectionTest, WrongKeysAndInvalidAddressesEndInDisconnected)
{
    NetworkConfig::ConnectionKey = "another key";
    ASSERT_TRUE(engine.Connect(Config(server.Port())));
    EXPECT_TRUE(WaitFor([&] { return statuses.back() == Disconnected; }));
    EXPECT_EQ(server.Connections(), 0);

    for (const auto& [host, port] : {std::pair("127.0.0.1", 0), std::pair("127.0.0.1", 70000),
                                     std::pair("255.255.255.255", 5000), std::pair("", 5000)})
    {
        ASSERT_TRUE(engine.Connect({host, port, ConnectionProtocol::Udp}));
        EXPECT_EQ(engine.CurrentStatus(), InProcess);
        EXPECT_TRUE(WaitFor([&] { return statuses.back() == Disconnected; })) << host;
    }
    EXPECT_THAT(statuses, Not(Contains(Connected)));
}

TEST_F(ConnectionTest, ConnectingToAnUnresponsiveServerTimesOut)
{
    const int silent = socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(silent, reinterpret_cast<sockaddr*>(&address), size), 0);
    getsockname(silent, reinterpret_cast<sockaddr*>(&address), &size);
    const int timeout = std::exchange(ReliableUdp::DisconnectTimeout, 300);
    const double start = TimeInfo::RealSeconds();
    EXPECT_TRUE(engine.Connect(Config(ntohs(address.sin_port))));
    EXPECT_TRUE(WaitFor([&] { return statuses.back() == Disconnected; }));
    EXPECT_GE(TimeInfo::RealSeconds() - start, 0.29);
    ReliableUdp::DisconnectTimeout = timeout;
    close(silent);
}

TEST_F(ConnectionTest, UnansweredRequestsTimeOutAndAreRetried)
{
    ASSERT_TRUE(Connect());
    int attempts = 0;
    const auto task = std::make_shared<TryUntilCompleteTask<SendRequestTask>>(
        [&]
        {
            const auto request = std::make_shared<SendRequestTask>(Echo(++attempts < 3 ? "silent" : "at last"),
                                                                   [](INetworkResponse&) {});
            request->ResponseTimeout = attempts < 3 ? 50 : 60'000;
            return request;
        },
        3, 0.05f);
    task->Launch();
    EXPECT_TRUE(Ended(*task));
    EXPECT_EQ(task->CurrentState(), Task::State::Completed);
    EXPECT_EQ(attempts, 3);
    EXPECT_THAT(errors, testing::Each(
                            "BaseSendRequest:FailAfterTimeout  Vek::Client::SendRequestTask RequestOperationCode = 7"));
    EXPECT_EQ(errors.size(), 2u);
}

TEST_F(ConnectionTest, RequestsOfALostConnectionFailWithoutAnError)
{
    ASSERT_TRUE(Connect());
    const auto task = Ask("silent", 100);
    engine.CloseConnection();
    ASSERT_TRUE(Connect());
    EXPECT_TRUE(Ended(*task));
    EXPECT_EQ(task->CurrentState(), Task::State::Failed);
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(ConnectionTest, WaitingTasksReceiveTheirEvent)
{
    ASSERT_TRUE(Connect());
    int number = 0;
    const auto wait = std::make_shared<WaitForNetworkEventTask>(
        8, [&](INetworkEvent& event) { number = static_cast<NumberEvent&>(event).number.Value(); });
    const auto other = std::make_shared<WaitForNetworkEventTask>(9, [](INetworkEvent&) { ADD_FAILURE(); });
    other->Timeout = 0.2f;
    wait->Launch();
    other->Launch();
    Ask("event");
    EXPECT_TRUE(Ended(*wait) && Ended(*other));
    EXPECT_EQ(number, 1);
    EXPECT_EQ(other->CurrentState(), Task::State::Failed);
    EXPECT_THAT(errors, ElementsAre("WaitForNetworkEventTask:FailAfterTimeout"));
}

TEST_F(ConnectionTest, MalformedDatagramsDoNotAffectOthers)
{
    ASSERT_TRUE(Connect());
    EXPECT_TRUE(Ended(*Ask("rubbish")));
    EXPECT_THAT(answers, ElementsAre("rubbish"));
    EXPECT_THAT(errors, Contains("Invalid frame length = -2"));
    EXPECT_THAT(errors, Contains("Cannot handle with Request"));
    EXPECT_TRUE(engine.IsConnected());
}

TEST_F(ConnectionTest, CanReconnectInADisconnectedHandler)
{
    EventObserver<NetworkEngineEvent> again;
    int ends = 0;
    again.Subscribe(
        [&](NetworkEngineEvent& event)
        {
            if (event.Status == Disconnected && ++ends <= 2)
                engine.Connect(Config(server.Port()));
        });
    ASSERT_TRUE(Connect());
    Ask("leave"); // the server closes the connection
    ASSERT_TRUE(WaitFor([&] { return server.Connections() == 2 && engine.IsConnected(); }));
    engine.CloseConnection(); // this time the client closes it
    EXPECT_EQ(engine.CurrentStatus(), InProcess);
    ASSERT_TRUE(WaitFor([&] { return engine.IsConnected(); }));
    EXPECT_TRUE(Ended(*Ask("hello again")));
    EXPECT_THAT(answers, ElementsAre("hello again"));
    EXPECT_THAT(statuses, ElementsAre(InProcess, Connected, Disconnected, InProcess, Connected, Disconnected, InProcess,
                                      Connected));
}

TEST_F(ConnectionTest, HandlersCanCloseTheConnection)
{
    ASSERT_TRUE(Connect());
    EventObserver<NetworkResponseReceived> onResponse;
    EventObserver<NetworkEventReceived> onEvent;
    int events = 0;
    onResponse.Subscribe([&](NetworkResponseReceived&) { engine.CloseConnection(); });
    onEvent.Subscribe([&](NetworkEventReceived&) { ++events; });
    Ask("event", 100); // the event follows right after the response
    EXPECT_TRUE(WaitFor([&] { return statuses.back() == Disconnected; }));
    WaitFor([] { return false; }, 0.1);
    EXPECT_EQ(events, 0);
}

TEST_F(ConnectionTest, ConnectionSurvivesABlockedMainThread)
{
    const int timeout = std::exchange(ReliableUdp::DisconnectTimeout, 1000);
    LoopbackPeer quick;
    ASSERT_TRUE(engine.Connect(Config(quick.Port())) && WaitFor([&] { return engine.IsConnected(); }));
    ReliableUdp::DisconnectTimeout = timeout;
    Ask("numbers");
    std::vector<int> numbers;
    EventObserver<NetworkEventReceived> onEvent;
    onEvent.Subscribe([&](NetworkEventReceived& event)
                      { numbers.push_back(static_cast<NumberEvent&>(*event.NetworkEvent).number.Value()); });
    ASSERT_TRUE(WaitFor([&] { return !numbers.empty(); }));
    const std::size_t before = numbers.size();
    std::this_thread::sleep_for(std::chrono::milliseconds(2500));
    Frame(0);
    EXPECT_GT(numbers.size(), before + 2); // everything received meanwhile, in order
    for (std::size_t i = 1; i < numbers.size(); ++i)
        EXPECT_EQ(numbers[i], numbers[i - 1] + 1);
    EXPECT_TRUE(engine.IsConnected());
    EXPECT_TRUE(Ended(*Ask("still here")));
}

TEST_F(ConnectionTest, DeferredOperationsAreSentWithTheNextOne)
{
    ASSERT_TRUE(Connect());
    const auto deferred = Echo("first");
    deferred->SetTemporaryIdentifier(1);
    deferred->IsDeffered = true;
    EXPECT_TRUE(engine.Send(*deferred));
    WaitFor([] { return false; }, 0.05);
    EXPECT_EQ(server.Requests(), 0);
    CarStateRequest car; // sequenced when it is sent alone
    car.SetTemporaryIdentifier(2);
    car.car.Set(1);
    EXPECT_TRUE(engine.Send(car));
    EXPECT_TRUE(WaitFor([&] { return server.Requests() == 1; })); // one datagram
}

TEST_F(ConnectionTest, DoesNotConnectWithoutInternet)
{
    engine.Init(RegisterAll, [] { return false; });
    EXPECT_FALSE(engine.Connect(Config(server.Port())));
    EXPECT_TRUE(statuses.empty());
    EXPECT_THROW(engine.Connect({"127.0.0.1", 1, ConnectionProtocol::Tcp}), std::out_of_range);
}
