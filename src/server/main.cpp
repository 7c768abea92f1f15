#include "engine/app/CommandLine.h"
#include "engine/core/Log.h"
#include "framework/core/Log.h"
#include "framework/core/TimeInfo.h"
#include "protocol/Version.h"
#include "server/GameServer.h"
#include "server/MasterServer.h"

#include <chrono>
#include <csignal>
#include <fstream>
#include <iostream>
#include <span>
#include <utility>

using namespace Dromvex::Server;

static volatile std::sig_atomic_t stopSignals = 0; // number received; the second one ends the server at once

struct Options
{
    Settings settings;
    int httpPort = 8055;
    std::string list, keyFile;
    bool hasMaster = true, hasGame = true;
};

static Options Read(std::span<const char* const> arguments)
{
    Options read;
    Settings& settings = read.settings;
    bool noMaster = false, onlyMaster = false;
    const struct
    {
        const char* name;
        int *value, from, to;
    } numbers[] = {{"--port", &settings.port, 0, 65535},        {"--http-port", &read.httpPort, 0, 65535},
                   {"--players", &settings.players, 2, 4000},   {"--smallest", &settings.smallestGroup, 2, 6},
                   {"--largest", &settings.largestGroup, 2, 6}, {"--vote-seconds", &settings.voteSeconds, 1, 600}};
    CommandLine line;
    line.Add("--address", &settings.address);
    line.Add("--key-file", &read.keyFile);
    line.Add("--list", &read.list);
    line.Add("--no-master", &noMaster);
    line.Add("--only-master", &onlyMaster);
    for (const auto& number : numbers)
        line.Add(number.name, number.value);
    if (const std::string wrong = line.Read(arguments); !wrong.empty())
        throw std::invalid_argument(wrong + "; see ./serve --help");
    for (const auto& [name, value, from, to] : numbers)
        if (*value < from || *value > to)
            throw std::invalid_argument(Join(name, " needs a number from ", from, " to ", to, ", not ", *value));
    read.hasMaster = !noMaster, read.hasGame = !onlyMaster;
    if (read.httpPort == Settings().port)
        throw std::invalid_argument(
            Join("--http-port can't be ", read.httpPort, ": games take that port for the game server's"));
    if (settings.smallestGroup > settings.largestGroup)
        throw std::invalid_argument("--smallest can't be greater than --largest");
    if (!read.hasGame && (!read.hasMaster || read.list.empty()))
        throw std::invalid_argument("--only-master needs a --list and can't be combined with --no-master");
    return read;
}

static std::string ReadKeyFile(const std::string& path)
{
    std::ifstream file(path);
    std::string key;
    if (!(file >> key))
        throw std::runtime_error("there is no key in " + path);
    return key;
}

// Logs the number of players and rounds, for statistics: at most once a minute, and only when it has changed.
static void LogPlayers(const GameServer& game)
{
    constexpr double period = 60; // seconds
    static double next = 0;
    static std::pair last(0, 0);
    const std::pair now(game.Players(), game.Rooms());
    if (now == last || Vek::TimeInfo::RealSeconds() < next)
        return;
    last = now;
    next = Vek::TimeInfo::RealSeconds() + period;
    Vek::Log::Info(Join("players=", now.first, " rounds=", now.second));
}

static void LogHowToJoin(const MasterServer& master)
{
    const std::vector<std::string> addresses = master.AddressesForFriends();
    for (const std::string& address : addresses)
        Vek::Log::Info(Join(&address == &addresses[0] ? "friends can join with --server " : "or with --server ",
                            address, ":", master.Port()));
    Vek::Log::Info(addresses.empty() ? "only this machine can connect; ./serve --help explains how to let friends join"
                                     : "for friends outside your network, see ./serve --help");
}

static void Run(Options options)
{
    Dromvex::Network::RegisterMessages();
    Settings& settings = options.settings;
    std::unique_ptr<GameServer> game;
    if (options.hasGame)
    {
        settings.key = Dromvex::Network::KeyOfVersion(
            options.keyFile.empty() ? ReadKey("data/tables/NetworkSettings.json") : ReadKeyFile(options.keyFile));
        settings.maps = ReadMaps("data");
        game = std::make_unique<GameServer>(settings);
        Vek::Log::Info(Join("game server on UDP ", settings.address, ":", game->Port()));
    }
    std::unique_ptr<MasterServer> master;
    if (options.hasMaster)
    {
        std::vector<Address> servers = ReadAddresses(options.list);
        if (servers.empty() && game)
            servers.push_back({"", game->Port()});
        master = std::make_unique<MasterServer>(settings.address, options.httpPort, servers);
        Vek::Log::Info(Join("master server on http://", settings.address, ":", master->Port()));
        LogHowToJoin(*master);
    }
    bool isFinishing = false;
    while (stopSignals < 2 && !(isFinishing && (!game || game->IsDone())))
    {
        if (game)
            game->Update(), LogPlayers(*game);
        std::this_thread::sleep_for(std::chrono::milliseconds(game ? 2 : 100));
        if (!stopSignals || std::exchange(isFinishing, true))
            continue;
        Vek::Log::Info(game ? Join("shutting down after the running rounds, rounds=", game->Rooms()) : "shutting down");
        if (game)
            game->Finish();
        if (master && options.list.empty())
            master->Close();
    }
}

int main(int count, char** arguments)
{
    for (const int signal : {SIGTERM, SIGINT})
        std::signal(signal, [](int) { stopSignals = stopSignals + 1; });
    Vek::Log::SetPrintDate(true);
    try
    {
        Run(Read({arguments + 1, std::size_t(count - 1)}));
        Vek::Log::Info("stopped");
        return 0;
    }
    catch (const std::exception& error)
    {
        std::cerr << "serve: " << error.what() << std::endl;
        return 2;
    }
}
