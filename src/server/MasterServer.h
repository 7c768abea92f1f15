#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <thread>
#include <vector>

namespace httplib
{
class Server;
}

namespace Dromvex::Server
{
struct Address
{
    std::string host; // empty: the one at which the master itself was reached
    int port = 0;
};
std::vector<Address> ReadAddresses(const std::string& list); // "eu.example.org:5055,10.0.0.7:5055"; throws

// Tells every game, over HTTP, which game servers there are. Each game takes the nearest.
class MasterServer
{
public:
    MasterServer(const std::string& address, int port, std::vector<Address> servers); // throws when the port is taken
    ~MasterServer();
    int Port() const { return _port; }
    void Close() { _isClosed = true; } // hands out no server any more

private:
    std::string Reply(const std::string& ownAddress) const;
    std::unique_ptr<httplib::Server> _http;
    std::vector<Address> _servers;
    std::atomic<bool> _isClosed = false;
    int _port = 0;
    std::thread _thread;
};
}
