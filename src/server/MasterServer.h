#pragma once
#include <atomic>
#include <chrono>
#include <deque>
#include <string>
#include <thread>
#include <vector>

namespace Dromvex::Server
{
struct Address
{
    std::string host; // empty: this machine
    int port = 0;
};
std::vector<Address> ReadAddresses(const std::string& list); // "eu.example.org:5055,10.0.0.7:5055"; throws on errors

// HTTP server that lists the game servers; each game picks the one that responds fastest. Whatever a client requests,
// it gets this list. A single thread serves all clients without blocking, so a slow one doesn't hold up the others.
class MasterServer
{
public:
    MasterServer(const std::string& address, int port, std::vector<Address> servers); // throws if the port is in use
    ~MasterServer();
    int Port() const { return _port; }
    std::vector<std::string> AddressesForFriends() const; // empty if only this machine can connect
    void Close() { _isClosed = true; }                    // stops listing game servers

private:
    struct Caller
    {
        int socket;
        std::uint32_t address; // IPv4 address of the client
        std::chrono::steady_clock::time_point since;
        std::string request; // received so far
    };
    void Serve();
    void AcceptClients();
    bool IsDone(Caller& caller); // answered, disconnected, timed out, or the request is too long
    std::vector<std::string> OwnAddressesFor(const Caller& caller) const;
    std::string Reply(const Caller& caller) const;

    std::vector<Address> _servers;
    std::atomic<bool> _isClosed = false, _isStopping = false;
    int _socket = -1, _port = 0;
    std::deque<Caller> _callers; // oldest first
    std::thread _thread;
};
}
