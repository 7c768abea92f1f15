// Whole rounds of real games against a real server process, over a bad line, in real time: ./test online
#include "BadLineProxy.h"
#include "Process.h"

#include <cstdio>
#include <cstring>
#include <gtest/gtest.h>
#include <sstream>

namespace
{
struct Point // where somebody's car is at a moment of the shared clock
{
    double time, x, z;
};
struct Game // what one of them wrote
{
    std::string places; // in order: the players and their laps
    std::map<int, std::vector<Point>> cars;
    int self = 0, jumps = 0; // of the others' cars
};

Game Read(const std::string& output)
{
    Game game;
    std::istringstream lines(output);
    for (std::string line; std::getline(lines, line);)
    {
        int place = 0, id = 0, laps = 0, isSelf = 0;
        Point point{};
        if (std::sscanf(line.c_str(), "place %d %d %d", &place, &id, &laps) == 3)
            game.places += std::to_string(id) + " with " + std::to_string(laps) + " laps, ";
        game.jumps += line.starts_with("jump ");
        if (std::sscanf(line.c_str(), "at %lf %d %lf %lf %d", &point.time, &id, &point.x, &point.z, &isSelf) == 5)
        {
            game.cars[id].push_back(point);
            if (isSelf)
                game.self = id;
        }
    }
    return game;
}

// Metres between the pictures that others have of a car and where its own driver sees it.
std::vector<double> Errors(const std::vector<Game>& games)
{
    std::vector<double> errors;
    for (const Game& owner : games)
        for (const Game& other : games)
        {
            const auto own = owner.cars.find(owner.self), copy = other.cars.find(owner.self);
            if (&owner == &other || own == owner.cars.end() || copy == other.cars.end())
                continue;
            for (const Point& seen : copy->second)
            {
                const auto next = std::lower_bound(own->second.begin(), own->second.end(), seen.time,
                                                   [](const Point& point, double time) { return point.time < time; });
                if (next == own->second.begin() || next == own->second.end() || next->time - next[-1].time > 250)
                    continue; // it was a wreck
                const double t = (seen.time - next[-1].time) / (next->time - next[-1].time);
                errors.push_back(std::hypot(next[-1].x + (next->x - next[-1].x) * t - seen.x,
                                            next[-1].z + (next->z - next[-1].z) * t - seen.z));
            }
        }
    std::sort(errors.begin(), errors.end());
    return errors;
}

// The first game may go before the end: it is the one that decides about the clock.
std::vector<Game> Play(int players, const BadLine& line, int firstLeavesAfter = 0)
{
    const int port = 20000 + getpid() % 10000 * 3;
    BadLineProxy proxy(port, line, port + 1);
    Process server({"build/dromvex_server", "--port", std::to_string(port), "--http-port", std::to_string(port + 2),
                    "--list", "127.0.0.1:" + std::to_string(port + 1), "--smallest", std::to_string(players)});
    std::this_thread::sleep_for(std::chrono::seconds(1));
    std::vector<std::unique_ptr<Process>> processes;
    for (int i = 0; i < players; ++i)
        processes.push_back(std::make_unique<Process>(
            std::vector<std::string>{"build/dromvex", "--headless", "--server", "127.0.0.1:" + std::to_string(port + 2),
                                     "--online", "race", "--seed", std::to_string(i + 1), "--seconds",
                                     std::to_string(i == 0 && firstLeavesAfter ? firstLeavesAfter : 300)}));
    std::vector<Game> games;
    for (const auto& process : processes)
        games.push_back(Read(process->Wait()));
    server.End();
    return games;
}

void Compare(const std::vector<Game>& games)
{
    for (const Game& game : games)
        EXPECT_EQ(game.places, games.back().places);
    EXPECT_FALSE(games.back().places.empty());
    const std::vector<double> errors = Errors(games);
    ASSERT_GT(errors.size(), 500u);
    const auto within = [&](double metres)
    {
        return 100. * double(std::upper_bound(errors.begin(), errors.end(), metres) - errors.begin()) /
               double(errors.size());
    };
    int jumps = 0;
    for (const Game& game : games)
        jumps += game.jumps;
    const double jumpsAMinute = jumps / (double(errors.size()) / 600); // ten pictures a second
    std::fprintf(stderr,
                 "%zu games: %s\n   of %zu pictures %.1f %% within 1 m, %.1f %% within 1.5 m; a car jumps %.1f times a "
                 "minute\n",
                 games.size(), games.back().places.c_str(), errors.size(), within(1), within(1.5), jumpsAMinute);
    EXPECT_GE(within(1.5), 90);
    EXPECT_LE(jumpsAMinute, 1);
}
}

TEST(DISABLED_OnlineRounds, TwoRaceOverABadLine)
{
    Compare(Play(2, BadLine::Bad()));
}

TEST(DISABLED_OnlineRounds, ThreeRaceOverABadLine)
{
    Compare(Play(3, BadLine::Bad()));
}

TEST(DISABLED_OnlineRounds, SixRaceOverABadLine)
{
    Compare(Play(6, BadLine::Bad()));
}

TEST(DISABLED_OnlineRounds, TheOthersGoOnWhenTheMasterLeaves)
{
    std::vector<Game> games = Play(3, BadLine::Usual(), 45);
    games.erase(games.begin());
    Compare(games);
}
