// Load tests of a server process: ./test online
#include "Crowd.h"
#include "Process.h"

#include <fstream>
#include <gtest/gtest.h>
#include <random>

static constexpr const char* Key = "0123456789abcdefghijklmnopqrstuv";

struct OnlineLoad : testing::Test
{
    OnlineLoad()
    {
        Dromvex::Network::RegisterMessages();
        const std::string keyFile = testing::TempDir() + "online-key";
        std::ofstream(keyFile) << Key;
        server = std::make_unique<Process>(
            std::vector<std::string>{"build/dromvex_server", "--port", std::to_string(port), "--no-master",
                                     "--key-file", keyFile, "--vote-seconds", "1", "--players", "1100"});
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
    }
    ~OnlineLoad() override
    {
        server->End();
        server->End(); // the second signal ends the server immediately
    }
    double Seconds() const // CPU time used so far
    {
        std::ifstream file("/proc/" + std::to_string(server->Id()) + "/stat");
        std::string word;
        double ticks = 0;
        for (int i = 1; i <= 15 && file >> word; ++i)
            ticks += i >= 14 ? std::stod(word) : 0;
        return ticks / double(sysconf(_SC_CLK_TCK));
    }
    double Megabytes() const // peak memory usage so far
    {
        std::ifstream file("/proc/" + std::to_string(server->Id()) + "/status");
        for (std::string word; file >> word;)
            if (double kilobytes = 0; word == "VmHWM:" && file >> kilobytes)
                return kilobytes / 1024;
        return 0;
    }
    const int port = 20000 + getpid() % 4000 * 3;
    std::unique_ptr<Process> server;
};
using DISABLED_OnlineLoad = OnlineLoad;

TEST_F(DISABLED_OnlineLoad, ServerHandlesAThousandPlayers)
{
    Crowd crowd(port, 1000, Key);
    ASSERT_TRUE(crowd.Gather(60));
    const double before = Seconds();
    constexpr double time = 20;
    crowd.Play(time);
    const double cores = (Seconds() - before) / time;
    std::fprintf(stderr,
                 "1000 players: %.0f updates a second for each, 99 %% at most %.1f ms late; %.2f cores, %.0f MB\n",
                 double(crowd.Updates()) / 1000 / time, (crowd.Gap(0.99) - 0.033) * 1000, cores, Megabytes());
    EXPECT_LE(crowd.Gap(0.99), 0.043); // the remaining 1 % allows for stalls of the machine itself
    EXPECT_LE(cores, 1);
    EXPECT_LE(Megabytes(), 200);
    EXPECT_EQ(crowd.Lost(), 0);
}

TEST_F(DISABLED_OnlineLoad, ForgedDatagramsDoNotDisturbRounds)
{
    Crowd crowd(port, 6, Key);
    ASSERT_TRUE(crowd.Gather(60));
    std::atomic<bool> stops = false;
    std::atomic<int> sent = 0;
    std::thread flood(
        [&]
        {
            std::mt19937 dice(1);
            std::vector<int> sockets;
            sockaddr_in to{};
            to.sin_family = AF_INET, to.sin_port = htons(std::uint16_t(port)),
            to.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
            for (int i = 0; i < 200; ++i)
                sockets.push_back(socket(AF_INET, SOCK_DGRAM, 0));
            std::array<std::uint32_t, 16> data{};
            const auto began = std::chrono::steady_clock::now();
            while (!stops)
            {
                for (int i = 0; i < 60; ++i) // for each millisecond; half of them are connection requests
                {
                    for (std::uint32_t& word : data)
                        word = dice();
                    if (i % 2)
                        data[0] = 0xFF8F; // ENet's peer number for "not connected yet"
                    sendto(sockets[dice() % sockets.size()], data.data(), 12 + dice() % 52, 0,
                           reinterpret_cast<const sockaddr*>(&to), sizeof to);
                    ++sent;
                }
                std::this_thread::sleep_until(began + std::chrono::milliseconds(sent / 60));
            }
            for (const int one : sockets)
                close(one);
        });
    constexpr double time = 10;
    crowd.Play(time);
    stops = true;
    flood.join();
    std::fprintf(stderr, "%.0f forged datagrams a second: %.1f updates a second, 99 %% at most %.1f ms late\n",
                 sent / time, double(crowd.Updates()) / 6 / time, (crowd.Gap(0.99) - 0.033) * 1000);
    EXPECT_GE(double(crowd.Updates()) / 6 / time, 29);
    EXPECT_EQ(crowd.Lost(), 0);
}
