#include "framework/network/Httplib.h"

#include "../FrameworkTest.h"
#include "framework/network/NetworkClient.h"
#include "framework/timing/YieldInstructions.h"
#include "spare/WebServerRequest.h"

#include <nlohmann/json.hpp>
#include <thread>

using namespace Vek;
using namespace Vek::Client;
using namespace Vek::Network::MasterServer;
using testing::Contains;
using testing::ElementsAre;

namespace
{
struct ServerList : IResponseData
{
    std::vector<std::string> addresses;
    void Read(const nlohmann::json& data) override
    {
        for (const nlohmann::json& server : data.at("GameServers"))
            addresses.push_back(server.at("Ip").get<std::string>() + ":" +
                                std::to_string(server.at("PortUdp").get<int>()));
    }
};
}

// Runs a master server on this machine.
class WebTest : public FrameworkTest
{
protected:
    static constexpr const char* List =
        R"({"data":{"GameServers":[{"Ip":"127.0.0.1","PortUdp":5055,"Name":"Local"}]}})";

    WebTest()
    {
        TimeInfo::SetRealClock(nullptr);
        GlobalContext::Instance().Add<WebManager>();
        const auto serve = [this](const char* path, int status, std::string reply)
        {
            server.Get(path, [status, reply](const httplib::Request&, httplib::Response& response)
                       { response.status = status, response.set_content(reply, "application/json"); });
        };
        serve("/settings", 200, List);
        serve("/maintenance", 503, List);
        serve("/empty", 200, "");
        serve("/nothing", 200, R"({"error":1})");
        serve("/other", 200, R"({"data":{"GameServers":[{"Ip":5}]}})");
        serve("/text", 200, R"({"data":"AAAA"})");
        serve("/rubbish", 200, "<html>");
        serve("/ciphered", 200, nlohmann::json{{"data", XOR("key").Encrypt(R"({"GameServers":[]})")}}.dump());
        server.Get("/deep",
                   [](const httplib::Request&, httplib::Response& response)
                   {
                       constexpr int lists = 1'000'000; // nested
                       const std::string data = std::string(lists, '[') + std::string(lists, ']');
                       response.set_content(R"({"data":)" + data + "}", "application/json");
                   });
        server.Get("/huge", [](const httplib::Request&, httplib::Response& response)
                   { response.set_content(std::string(1 << 25, ' ') + List, "application/json"); });
        server.Get("/slow",
                   [this](const httplib::Request&, httplib::Response&)
                   {
                       while (!ended)
                           std::this_thread::sleep_for(std::chrono::milliseconds(5));
                   });
        server.Post("/post",
                    [this](const httplib::Request& request, httplib::Response& response)
                    {
                        posted = request.get_param_value("data");
                        response.set_content(R"({"result":"taken"})", "application/json");
                    });
        port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running())
            std::this_thread::yield();
    }
    ~WebTest() override
    {
        ended = true;
        server.stop();
        thread.join();
    }
    std::string Url(const char* path) const { return Join("http://127.0.0.1:", port, path); }
    // The same server under a host name that the game doesn't recognise as this machine.
    std::string ForeignUrl(const char* path) const { return Join("http://127.1:", port, path); }
    template <class Condition>
    static bool WaitFor(Condition condition, float frameTime = 0.001f)
    {
        const double end = TimeInfo::RealSeconds() + 60;
        while (!condition() && TimeInfo::RealSeconds() < end)
        {
            Frame(0, frameTime);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    // Returns the addresses of the list that the game receives, or "failed".
    std::vector<std::string> Load(const char* path, const char* key = "", float frameTime = 0.001f)
    {
        INetworkRequest request;
        request.Url = Url(path);
        request.EncryptionKey = key;
        std::optional<std::vector<std::string>> result;
        std::make_shared<NetworkClient>(std::make_shared<WebClient>())
            ->Load<ServerList>(request, [&](bool success, ServerList& list)
                               { result = success ? list.addresses : std::vector<std::string>{"failed"}; });
        EXPECT_TRUE(WaitFor([&] { return result.has_value(); }, frameTime));
        return result.value_or(std::vector<std::string>{"no answer"});
    }

    httplib::Server server;
    std::thread thread;
    std::atomic<bool> ended = false;
    int port = 0;
    std::string posted;
};

TEST_F(WebTest, ServerListIsLoadedFromTheMasterServer)
{
    EXPECT_THAT(Load("/settings"), ElementsAre("127.0.0.1:5055"));
    EXPECT_THAT(lines, Contains("Requesting (get) url = " + Url("/settings")));
    EXPECT_THAT(lines, Contains(std::string("result=") + List));
    EXPECT_THAT(Load("/maintenance"), ElementsAre("127.0.0.1:5055")); // the reply is used whatever its status code
    EXPECT_THAT(Load("/ciphered", "key"), ElementsAre());
    EXPECT_TRUE(errors.empty());
}

TEST_F(WebTest, InvalidServerListsAreRejected)
{
    EXPECT_THAT(Load("/nothing"), ElementsAre("failed"));
    EXPECT_THAT(errors, ElementsAre("data property not found"));
    for (const char* path : {"/empty", "/other", "/text", "/rubbish", "/missing", "/deep", "/huge"})
        EXPECT_THAT(Load(path), ElementsAre("failed")) << path;
    EXPECT_THAT(Load("/slow", "", 2), ElementsAre("failed")); // frames of two seconds: the request times out
}

TEST_F(WebTest, WrapsPostDataInAnEnvelope)
{
    INetworkRequest request;
    request.RequestType = RequestType::POST;
    request.Url = Url("/post");
    request.PostData = R"({"a":2})";
    bool done = false;
    std::make_shared<NetworkClient>(std::make_shared<WebClient>())
        ->Load<ServerList>(request, [&](bool, ServerList&) { done = true; });
    EXPECT_TRUE(WaitFor([&] { return done; }));
    EXPECT_EQ(posted, R"({"Data":{"a":2}})");
}

TEST_F(WebTest, RemoteHostsRequireHttps)
{
    const std::string urls[] = {ForeignUrl("/settings"), "http://localhost.example.com/", "ftp://127.0.0.1/",
                                "settings"};
    for (const std::string& url : urls)
    {
        const HttpRequest request(url);
        EXPECT_TRUE(request.IsDone()) << url;
        EXPECT_FALSE(request.Text());
    }
    HttpRequest::AllowPlainHttpFor(ForeignUrl("")); // except for the server that the player has entered
    const HttpRequest request(ForeignUrl("/settings"));
    EXPECT_TRUE(WaitFor([&] { return request.IsDone(); }));
    EXPECT_EQ(request.Text(), List);
    EXPECT_TRUE(HttpRequest("http://127.1/settings").IsDone()); // another port counts as another server
    HttpRequest::AllowPlainHttpFor("");
}

TEST_F(WebTest, RedirectsAreFollowedOnlyToAllowedHosts)
{
    const std::map<std::string, std::string> places = {
        {"/moved", "/twice"}, {"/twice", Url("/settings")}, {"/circle", "/circle"}, {"/away", ForeignUrl("/settings")}};
    for (const auto& [path, place] : places)
        server.Get(path,
                   [place](const httplib::Request&, httplib::Response& response) { response.set_redirect(place); });
    EXPECT_THAT(Load("/moved"), ElementsAre("127.0.0.1:5055"));
    EXPECT_THAT(Load("/circle"), ElementsAre("failed"));
    EXPECT_THAT(Load("/away"), ElementsAre("failed"));
}

TEST_F(WebTest, RequestsReportTheirOutcomeOnce)
{
    std::string log;
    const auto make = [&]
    {
        const auto request = std::make_shared<WebServerRequest>(std::make_shared<WebClient>());
        request->OnComplete = [&](const std::string& result) { log += result; };
        request->OnFail = [&] { log += "failed"; };
        request->OnExit = [&] { log += '.'; };
        request->ErrorHandler = [&](const std::string& report) { Log::Error(report); };
        return request;
    };
    make()->SendPost(Url("/post"), "{}", "result");
    EXPECT_TRUE(WaitFor([&] { return log == "taken."; })) << log;
    make()->SendGet(Url("/nothing"), "result");
    EXPECT_TRUE(WaitFor([&] { return log == "taken.failed."; })) << log;
    EXPECT_THAT(errors.back(), testing::HasSubstr("\npostData = NULL\n responseData = {\"error\":1}"));
}

static Enumerator WaitForReply(std::string url, std::string* reply)
{
    const HttpRequest request(url);
    co_yield YieldWaitForWWW(request);
    *reply = request.Text().value_or("none");
}

TEST_F(WebTest, CoroutinesCanAwaitARequest)
{
    std::string reply;
    TimingManager::Instance().StartCoroutine(WaitForReply(Url("/nothing"), &reply));
    EXPECT_TRUE(WaitFor([&] { return !reply.empty(); }));
    EXPECT_EQ(reply, R"({"error":1})");
}

TEST_F(WebTest, AbandonedRequestsDoNotBlockTheGame)
{
    sockaddr_in address{};
    address.sin_family = AF_INET, address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const place = reinterpret_cast<sockaddr*>(&address);
    const int full = socket(AF_INET, SOCK_STREAM, 0), first = socket(AF_INET, SOCK_STREAM, 0);
    ASSERT_EQ(bind(full, place, size) + listen(full, 0) + getsockname(full, place, &size), 0);
    ASSERT_EQ(connect(first, place, size), 0); // fills the queue: further connections get no answer

    const double start = TimeInfo::RealSeconds();
    {
        const HttpRequest request(Join("http://127.0.0.1:", ntohs(address.sin_port)));
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        EXPECT_FALSE(request.IsDone());
    }
    EXPECT_LT(TimeInfo::RealSeconds() - start, 5);
    close(first), close(full);
}
