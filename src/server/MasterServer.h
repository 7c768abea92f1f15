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
    std::string host; // empty: the one at which the master itself was reached
    int port = 0;
};
std::vector<Address> ReadAddresses(const std::string& list); // "eu.example.org:5055,10.0.0.7:5055"; throws

// Tells every game, over HTTP, which game servers there are. Each game takes the nearest. Whatever is asked, the answer
// is the same, so one thread has time for all, and nobody holds up the others.
class MasterServer
{
public:
    MasterServer(const std::string& address, int port, std::vector<Address> servers); // throws when the port is taken
    ~MasterServer();
    int Port() const { return _port; }
    std::vector<std::string> AddressesForFriends() const; // none: only this machine gets in
    void Close() { _isClosed = true; }                    // hands out no server any more

private:
    struct Caller
    {
        int socket;
        std::uint32_t address; // where he comes from
        std::chrono::steady_clock::time_point since;
        std::string request; // what has come of it
    };
    void Serve();
    void Welcome();
    bool IsDone(Caller& caller); // he has his answer, is gone, or took too long
    std::string Reply(const std::string& ownAddress) const;

    std::vector<Address> _servers;
    std::atomic<bool> _isClosed = false, _ends = false;
    int _socket = -1, _port = 0;
    std::deque<Caller> _callers; // the one who waits longest first
    std::thread _thread;
};
}
