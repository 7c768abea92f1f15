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
#include <functional>
#include <iostream>
#include <map>
#include <utility>

using namespace Dromvex::Server;

static volatile std::sig_atomic_t wishesToEnd = 0; // how often

struct Words // of the command line
{
    Settings settings;
    int httpPort = 8055;
    std::string list, keyFile;
    bool hasMaster = true, hasGame = true;
};

static int Number(const std::string& text, int from, int to)
{
    std::size_t end = 0;
    const int value = std::stoi(text, &end);
    if (end != text.size() || value < from || value > to)
        throw std::out_of_range(text);
    return value;
}

static Words Read(const std::vector<std::string>& words)
{
    Words read;
    Settings& settings = read.settings;
    const std::map<std::string, std::function<void(const std::string&)>> options{
        {"--address", [&](auto& text) { settings.address = text; }},
        {"--port", [&](auto& text) { settings.port = Number(text, 0, 65535); }},
        {"--http-port", [&](auto& text) { read.httpPort = Number(text, 0, 65535); }},
        {"--key-file", [&](auto& text) { read.keyFile = text; }},
        {"--list", [&](auto& text) { read.list = text; }},
        {"--players", [&](auto& text) { settings.players = Number(text, 2, 4000); }},
        {"--smallest", [&](auto& text) { settings.smallestGroup = Number(text, 2, 6); }},
        {"--largest", [&](auto& text) { settings.largestGroup = Number(text, 2, 6); }},
        {"--vote-seconds", [&](auto& text) { settings.voteSeconds = Number(text, 1, 600); }}};
    for (std::size_t i = 0; i < words.size(); ++i)
    {
        const std::string& word = words[i];
        if (word == "--no-master")
            read.hasMaster = false;
        else if (word == "--only-master")
            read.hasGame = false;
        else if (const auto option = options.find(word); option == options.end())
            throw std::invalid_argument("no option " + word);
        else if (++i == words.size())
            throw std::invalid_argument(word + " needs a value");
        else
            try
            {
                option->second(words[i]);
            }
            catch (const std::exception&)
            {
                throw std::invalid_argument(word + " cannot be " + words[i]);
            }
    }
    if (settings.smallestGroup > settings.largestGroup)
        throw std::invalid_argument("--smallest is above --largest");
    if (!read.hasGame && (!read.hasMaster || read.list.empty()))
        throw std::invalid_argument("--only-master needs a --list, and no --no-master");
    return read;
}

static std::string ReadKeyFile(const std::string& path)
{
    std::ifstream file(path);
    std::string key;
    if (!(file >> key))
        throw std::runtime_error("no key in " + path);
    return key;
}

// How many play, for whoever draws a graph of it: once a minute at most, and nothing in an empty night.
static void TellPlayers(const GameServer& game)
{
    constexpr double period = 60; // seconds
    static double next = 0;
    static std::pair told(0, 0);
    const std::pair now(game.Players(), game.Rooms());
    if (now == told || Vek::TimeInfo::RealSeconds() < next)
        return;
    told = now;
    next = Vek::TimeInfo::RealSeconds() + period;
    Vek::Log::Info(Join("players=", now.first, " rounds=", now.second));
}

static void TellHowToJoin(const MasterServer& master)
{
    const std::vector<std::string> addresses = master.AddressesForFriends();
    for (const std::string& address : addresses)
        Vek::Log::Info(Join(&address == &addresses[0] ? "friends type: " : "or: ", "./play --server ", address, ":",
                            master.Port()));
    Vek::Log::Info(addresses.empty() ? "so far only this machine gets in: ./serve --help tells how friends do"
                                     : "beyond a router they type its address on the internet: see ./serve --help");
}

static void Run(Words words)
{
    Dromvex::Network::RegisterMessages();
    Settings& settings = words.settings;
    std::unique_ptr<GameServer> game;
    if (words.hasGame)
    {
        settings.key = Dromvex::Network::KeyOfVersion(
            words.keyFile.empty() ? ReadKey("data/tables/NetworkSettings.json") : ReadKeyFile(words.keyFile));
        settings.maps = ReadMaps("data");
        game = std::make_unique<GameServer>(settings);
        Vek::Log::Info(Join("game server on UDP ", settings.address, ":", game->Port()));
    }
    std::unique_ptr<MasterServer> master;
    if (words.hasMaster)
    {
        std::vector<Address> servers = ReadAddresses(words.list);
        if (servers.empty() && game)
            servers.push_back({"", game->Port()});
        master = std::make_unique<MasterServer>(settings.address, words.httpPort, servers);
        Vek::Log::Info(Join("master server on http://", settings.address, ":", master->Port()));
        TellHowToJoin(*master);
    }
    bool isFinishing = false;
    while (wishesToEnd < 2 && !(isFinishing && (!game || game->IsDone())))
    {
        if (game)
            game->Update(), TellPlayers(*game);
        std::this_thread::sleep_for(std::chrono::milliseconds(game ? 2 : 100));
        if (!wishesToEnd || std::exchange(isFinishing, true))
            continue;
        Vek::Log::Info(game ? Join("finishing, rounds=", game->Rooms()) : "finishing");
        if (game)
            game->Finish();
        if (master && words.list.empty())
            master->Close();
    }
}

int main(int count, char** words)
{
    for (const int signal : {SIGTERM, SIGINT})
        std::signal(signal, [](int) { wishesToEnd = wishesToEnd + 1; });
    Vek::Log::SetPrintDate(true);
    try
    {
        Run(Read(CommandLine::Split({words + 1, std::size_t(count - 1)})));
        Vek::Log::Info("ended");
        return 0;
    }
    catch (const std::exception& error)
    {
        std::cerr << "serve: " << error.what() << std::endl;
        return 2;
    }
}
