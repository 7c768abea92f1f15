// Whole rounds between real game and server processes over lossy connections, in real time: ./test online
// With ONLINE_LOGS=FOLDER the output of each game is stored there.
#include "engine/core/Log.h"
#include "LossyLinkProxy.h"
#include "Process.h"
#include "Story.h"

#include <atomic>
#include <cstdio>
#include <fstream>
#include <future>
#include <gtest/gtest.h>
#include <sstream>

namespace
{
struct Point // state of a car at a time of the shared clock
{
    double time, x, z, health;
};
struct Game // parsed output of one game
{
    std::string results;
    int paid = 0, place = 0; // finishing positions: the one that was rewarded, and the one in the results
    Facts facts;
    std::map<int, std::vector<Point>> cars;
    int self = 0;
    std::vector<double> jumps; // times at which remote cars jumped
    std::vector<double> late;  // times at which the machine was too busy, or the connection interrupted

    bool IsOnTime(double time) const // the effects of a delay stay visible for a moment
    {
        constexpr double before = 200, after = 700;
        const auto next = std::lower_bound(late.begin(), late.end(), time - after);
        return next == late.end() || *next > time + before;
    }
};

Game Read(const std::string& output)
{
    Game game;
    std::istringstream lines(output);
    for (std::string line; std::getline(lines, line);)
    {
        int id = 0, isSelf = 0;
        Point point{};
        Fact fact;
        char name[64], word[64];
        if (std::sscanf(line.c_str(), "fact %lf %63s %63s %lf %lf", &fact.time, name, word, &fact.x, &fact.z) == 5)
            fact.word = word, game.facts[name].push_back(fact);
        if (int place = 0; std::sscanf(line.c_str(), "place %d player %d", &place, &id) == 2)
        {
            game.results += "   " + line + "\n";
            if (id == game.self)
                game.place = place;
        }
        std::sscanf(line.c_str(), "paid %d", &game.paid);
        if (std::sscanf(line.c_str(), "jump %lf", &point.time) == 1)
            game.jumps.push_back(point.time);
        if (std::sscanf(line.c_str(), "late %lf", &point.time) == 1)
            game.late.push_back(point.time);
        if (std::sscanf(line.c_str(), "at %lf %d %lf %lf %d %lf", &point.time, &id, &point.x, &point.z, &isSelf,
                        &point.health) != 6)
            continue;
        game.cars[id].push_back(point);
        if (isSelf)
            game.self = id;
    }
    return game;
}

bool AreOnTime(const std::vector<Game>& games, double time)
{
    return std::ranges::all_of(games, [=](const Game& game) { return game.IsOnTime(time); });
}

struct Comparison // of cars as remote clients see them with what their own drivers see
{
    std::vector<double> errors; // metres
    int healthDiffers = 0, jumps = 0, missed = 0;

    explicit Comparison(const std::vector<Game>& games)
    {
        for (const Game& owner : games)
            for (const Game& other : games)
                if (&owner != &other && owner.cars.contains(owner.self) && other.cars.contains(owner.self))
                    Add(owner, other);
        for (const Game& game : games)
            jumps += int(std::count_if(game.jumps.begin(), game.jumps.end(),
                                       [&](double time) { return AreOnTime(games, time); }));
        std::sort(errors.begin(), errors.end());
    }
    void Add(const Game& owner, const Game& other)
    {
        for (const Point& seen : other.cars.at(owner.self))
            if (owner.IsOnTime(seen.time) && other.IsOnTime(seen.time))
                Add(seen, owner.cars.at(owner.self));
            else
                ++missed;
    }
    void Add(const Point& seen, const std::vector<Point>& own)
    {
        const auto next = std::lower_bound(own.begin(), own.end(), seen.time,
                                           [](const Point& point, double time) { return point.time < time; });
        if (next == own.begin() || next == own.end() || next->time - next[-1].time > 250)
            return; // for example because the car was a wreck, or a goal was being celebrated
        const double t = (seen.time - next[-1].time) / (next->time - next[-1].time);
        errors.push_back(std::hypot(next[-1].x + (next->x - next[-1].x) * t - seen.x,
                                    next[-1].z + (next->z - next[-1].z) * t - seen.z));
        constexpr double late = 500; // ms that a hit may take to arrive
        bool isKnown = false;
        for (auto before = next; !isKnown && before >= own.begin() && seen.time - before->time < late; --before)
        {
            isKnown = std::abs(before->health - seen.health) < 0.2;
            if (before == own.begin())
                break;
        }
        healthDiffers += !isKnown;
    }
    double Within(double metres) const // percent
    {
        return 100. * double(std::upper_bound(errors.begin(), errors.end(), metres) - errors.begin()) /
               double(errors.size());
    }
};

// The first game may leave before the end. It is often the master of clock, ball and treasure. The last one may have a
// different connection: a master server of its own sends it to another proxy.
std::vector<Game> Play(const std::string& map, int players, const LossyLink& line, int firstLeavesAfter,
                       const LossyLink& lineOfLast)
{
    static std::atomic<int> rounds = 0;
    // Below 32768, where the range of ephemeral ports begins.
    const int round = rounds++, port = 20000 + getpid() % 100 * 120 + 5 * round;
    LossyLinkProxy proxy(port, line.Seeded(std::uint32_t(port)), port + 1);
    LossyLinkProxy proxyOfLast(port, lineOfLast.Seeded(std::uint32_t(port + 3)), port + 3);
    Process server({"build/dromvex_server", "--port", std::to_string(port), "--http-port", std::to_string(port + 2),
                    "--list", "127.0.0.1:" + std::to_string(port + 1), "--smallest", std::to_string(players)});
    Process masterOfLast({"build/dromvex_server", "--only-master", "--http-port", std::to_string(port + 4), "--list",
                          "127.0.0.1:" + std::to_string(port + 3)});
    std::this_thread::sleep_for(std::chrono::seconds(1));
    std::vector<std::unique_ptr<Process>> processes;
    for (int i = 0; i < players; ++i)
        processes.push_back(std::make_unique<Process>(std::vector<std::string>{
            "build/dromvex", "--headless", "--server", "127.0.0.1:" + std::to_string(port + (i == players - 1 ? 4 : 2)),
            "--online", map, "--seed", std::to_string(i + 1), "--seconds",
            std::to_string(i == 0 && firstLeavesAfter ? firstLeavesAfter : 600)}));
    std::vector<Game> games;
    for (const auto& process : processes)
    {
        games.push_back(Read(process->Wait()));
        if (const char* folder = std::getenv("ONLINE_LOGS"))
            std::ofstream(std::string(folder) + "/" + std::to_string(round) + "-" + map + "-" +
                          std::to_string(players) + "-" + std::to_string(games.size()))
                << process->Wait();
    }
    server.End();
    masterOfLast.End();
    if (firstLeavesAfter)
        games.erase(games.begin());
    return games;
}

// Players notice differences that last longer than these limits.
void CompareStories(const std::string& what, const std::vector<Game>& games)
{
    constexpr double share = 0.3; // percent
    Story story;
    for (const Game& one : games)
        for (const Game& other : games)
            if (&one < &other)
                story.Compare(one.facts, other.facts,
                              [&](double time) { return one.IsOnTime(time) && other.IsOnTime(time); });
    EXPECT_TRUE(story.kinds.contains("play")) << what << ": the games have logged no facts";
    Agreement all;
    for (const auto& [kind, agreement] : story.kinds)
    {
        // The lifetime of dropped objects begins when their owner has driven away, which each client sees at a
        // different time.
        const double longest = kind == "mine" || kind == "puddle" ? 5 : 2; // seconds
        EXPECT_LE(agreement.longest, longest) << what << ": " << agreement.about;
        const double inAll = std::max(longest, agreement.watched * share /
                                                   100); // with only a few mines, one of them may differ for that long
        EXPECT_LE(agreement.differed, inAll) << what << ": " << kind;
        all.watched += agreement.watched, all.differed += agreement.differed;
        if (agreement.longest > all.longest)
            all.longest = agreement.longest, all.about = agreement.about;
    }
    std::fprintf(stderr, "   the games agree in %.2f %%; for %.1f s %s\n", 100 - all.Share(), all.longest,
                 all.about.c_str());
}

void Compare(const std::string& what, const std::vector<Game>& games, const LossyLink& line)
{
    for (const Game& game : games)
    {
        EXPECT_EQ(game.results, games.back().results) << what;
        EXPECT_EQ(game.paid, game.place) << what << ": player " << game.self << " was rewarded for another position";
    }
    EXPECT_FALSE(games.back().results.empty()) << what;
    const Comparison seen(games);
    ASSERT_GT(seen.errors.size(), 500u) << what << ": the machine is too busy for a comparison";
    const double minutes = double(seen.errors.size()) / 600; // ten samples per second
    const double healthAgrees = 100 - 100. * seen.healthDiffers / double(seen.errors.size());
    std::fprintf(
        stderr,
        "%s, %zu games:\n%s   %.1f %% of the samples within 1 m, %.1f %% within 1.5 m; a car jumps %.1f times "
        "a minute; health agrees in %.1f %%; %.0f %% not counted: a machine was busy, or a connection interrupted\n",
        what.c_str(), games.size(), games.back().results.c_str(), seen.Within(1), seen.Within(1.5),
        seen.jumps / minutes, healthAgrees, 100. * seen.missed / double(seen.errors.size() + std::size_t(seen.missed)));
    CompareStories(what, games);
    const bool isBad = line.loss > 0.03;
    EXPECT_GE(seen.Within(isBad ? 1.5 : 1), 96) << what;
    EXPECT_LE(seen.jumps / minutes, 1) << what;
    EXPECT_GE(healthAgrees, 97) << what;
}

}

// All rounds run at once: each game needs only a small part of a core.
TEST(DISABLED_OnlineRounds, AllClientsSeeTheSameRound)
{
    struct Round
    {
        std::string map;
        int players;
        LossyLink line;
        int firstLeavesAfter = 0; // seconds; 0: never
    };
    std::vector<Round> rounds{{"race", 4, LossyLink::Usual()}};
    for (const char* map : {"race", "Desert_Hunt_00", "Football_00", "Football_01_Hockey"})
        for (const int players : {2, 3, 6})
            rounds.push_back({map, players, LossyLink::Bad()});
    for (const char* map : {"race", "Desert_Hunt_00", "Football_00"})
        rounds.push_back({map, 4, LossyLink::Usual(), 50});

    std::vector<std::future<std::vector<Game>>> played;
    for (const auto& [map, players, line, leaves] : rounds)
        played.push_back(std::async(std::launch::async, Play, map, players, line, leaves, line));
    for (std::size_t i = 0; i < rounds.size(); ++i)
        Compare(rounds[i].map + (rounds[i].firstLeavesAfter ? " without the first" : ""), played[i].get(),
                rounds[i].line);
}

// One player's connection is interrupted for 3 s every 12 s, or for 4.5 s every 30 s, which is just below the timeout
// of 5 s. 20 % of that player's other datagrams are lost.
TEST(DISABLED_OnlineRounds, PlayersStayConnectedOverAnExtremelyLossyConnection)
{
    std::vector<std::pair<std::string, std::future<std::vector<Game>>>> played;
    for (const char* map : {"race", "Desert_Hunt_00", "Football_00", "Football_01_Hockey"})
        for (const LossyLink& awful : {LossyLink{0.1, 0.05, 0.2, 12, 3}, LossyLink{0.1, 0.05, 0.2, 30, 4.5}})
            played.emplace_back(Join(map, ", silent for ", awful.gap, " s"),
                                std::async(std::launch::async, Play, map, 3, LossyLink::Usual(), 0, awful));
    for (auto& [what, games] : played)
    {
        const std::vector<Game> all = games.get();
        std::fprintf(stderr, "%s:\n%s", what.c_str(), all.back().results.c_str());
        for (const Game& game : all)
        {
            EXPECT_EQ(std::ranges::count(game.results, '\n'), 3) << what;
            EXPECT_EQ(game.results, all.front().results) << what;
            EXPECT_EQ(game.paid, game.place)
                << what << ": player " << game.self << " was rewarded for another position";
        }
    }
}
