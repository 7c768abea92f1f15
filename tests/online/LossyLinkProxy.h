#pragma once
// Forwards datagrams between players and a game server on this machine, with the delay and loss of a LossyLink:
//   LossyLinkProxy proxy(serverPort, LossyLink::Bad());    players connect to proxy.Port()
// Each player gets a separate connection. Interruptions affect both directions at once.
#include "LossyLink.h"
#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <fcntl.h>
#include <map>
#include <memory>
#include <poll.h>
#include <stdexcept>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

class LossyLinkProxy
{
public:
    LossyLinkProxy(int serverPort, const LossyLink& line, int port = 0) : line(line), server(Address(serverPort))
    {
        front = Open(port);
        socklen_t size = sizeof own;
        getsockname(front, reinterpret_cast<sockaddr*>(&own), &size);
        worker = std::thread([this] { Run(); });
    }
    ~LossyLinkProxy()
    {
        stops = true;
        worker.join();
        close(front);
        for (const auto& [port, player] : players)
            close(player->socket);
    }
    LossyLinkProxy(const LossyLinkProxy&) = delete;
    int Port() const { return ntohs(own.sin_port); }
    std::size_t Largest() const { return largest; } // size of the largest datagram so far, in bytes

private:
    struct Player
    {
        sockaddr_in address;
        int socket;
        LossyLink up, down;
        std::uint32_t sent = 0, received = 0;
    };
    struct Datagram
    {
        Player* player;
        bool isUp;
        std::string data;
    };

    static sockaddr_in Address(int port)
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(std::uint16_t(port));
        return address;
    }
    static int Open(int port)
    {
        const int made = socket(AF_INET, SOCK_DGRAM, 0);
        const sockaddr_in address = Address(port);
        if (made < 0 || bind(made, reinterpret_cast<const sockaddr*>(&address), sizeof address) < 0)
            throw std::runtime_error("no port for the proxy");
        fcntl(made, F_SETFL, O_NONBLOCK);
        return made;
    }
    static double Now()
    {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    Player& Of(const sockaddr_in& address)
    {
        std::unique_ptr<Player>& player = players[address.sin_port];
        if (!player)
        {
            const auto seed = line.seed * 1000 + std::uint32_t(players.size());
            player = std::make_unique<Player>(Player{address, Open(0), line.Seeded(seed), line.Seeded(seed)});
        }
        return *player;
    }
    void Take(Player& player, bool isUp, std::string data)
    {
        largest = std::max(largest.load(), data.size());
        // Both directions share a seed, so that interruptions coincide. Even and odd numbers make losses differ.
        const std::uint32_t number = isUp ? player.sent++ * 2 : player.received++ * 2 + 1;
        if (const auto at = (isUp ? player.up : player.down).Arrives(Now() - began, number))
            waiting.emplace(*at, Datagram{&player, isUp, std::move(data)});
    }
    void Run()
    {
        std::vector<char> buffer(65536);
        while (!stops)
        {
            std::vector<pollfd> sockets{{front, POLLIN, 0}};
            for (const auto& [port, player] : players)
                sockets.push_back({player->socket, POLLIN, 0});
            poll(sockets.data(), sockets.size(), 1);
            sockaddr_in from{};
            socklen_t size = sizeof from;
            for (ssize_t got; (got = recvfrom(front, buffer.data(), buffer.size(), 0,
                                              reinterpret_cast<sockaddr*>(&from), &size)) >= 0;)
                Take(Of(from), true, {buffer.data(), std::size_t(got)});
            for (const auto& [port, player] : players)
                for (ssize_t got; (got = recv(player->socket, buffer.data(), buffer.size(), 0)) >= 0;)
                    Take(*player, false, {buffer.data(), std::size_t(got)});
            for (; !waiting.empty() && waiting.begin()->first <= Now() - began; waiting.erase(waiting.begin()))
            {
                const auto& [player, isUp, data] = waiting.begin()->second;
                const sockaddr_in& to = isUp ? server : player->address;
                sendto(isUp ? player->socket : front, data.data(), data.size(), 0,
                       reinterpret_cast<const sockaddr*>(&to), sizeof to);
            }
        }
    }

    const LossyLink line;
    const sockaddr_in server;
    const double began = Now();
    sockaddr_in own{};
    int front = -1;
    std::map<std::uint16_t, std::unique_ptr<Player>> players; // by their ports
    std::multimap<double, Datagram> waiting;                  // by arrival
    std::atomic<bool> stops = false;
    std::atomic<std::size_t> largest = 0;
    std::thread worker;
};
