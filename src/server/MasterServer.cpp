#include "server/MasterServer.h"

#include "framework/network/Httplib.h"

#include <charconv>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace Dromvex::Server
{
std::vector<Address> ReadAddresses(const std::string& list)
{
    std::vector<Address> addresses;
    for (std::size_t from = 0; from < list.size();)
    {
        const std::size_t end = std::min(list.find(',', from), list.size());
        const std::string one = list.substr(from, end - from);
        const std::size_t colon = one.rfind(':');
        int port = 0;
        if (colon != std::string::npos)
            std::from_chars(one.data() + colon + 1, one.data() + one.size(), port);
        if (colon == 0 || port < 1 || port > 65535)
            throw std::invalid_argument("no address with a port: " + one);
        addresses.push_back({one.substr(0, colon), port});
        from = end + 1;
    }
    return addresses;
}

MasterServer::MasterServer(const std::string& address, int port, std::vector<Address> servers)
    : _http(std::make_unique<httplib::Server>()), _servers(std::move(servers))
{
    constexpr int patience = 5; // seconds for a request
    _http->set_read_timeout(patience);
    _http->set_write_timeout(patience);
    _http->set_payload_max_length(0);
    _http->set_socket_options( // or a second one on the same port would get half of the players
        [](socket_t socket)
        {
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });
    _http->Get(".*", [this](const httplib::Request& request, httplib::Response& response)
               { response.set_content(Reply(request.local_addr), "application/json"); });
    _port = port ? (_http->bind_to_port(address, port) ? port : -1) : _http->bind_to_any_port(address);
    if (_port < 0)
        throw std::runtime_error("HTTP port " + std::to_string(port) + " is taken");
    _thread = std::thread([this] { _http->listen_after_bind(); });
}

MasterServer::~MasterServer()
{
    while (!_http->is_running()) // it cannot be stopped before
        std::this_thread::yield();
    _http->stop();
    _thread.join();
}

std::string MasterServer::Reply(const std::string& ownAddress) const
{
    nlohmann::json servers = nlohmann::json::array();
    if (!_isClosed)
        for (const Address& server : _servers)
        {
            const std::string& host = server.host.empty() ? ownAddress : server.host;
            servers.push_back({{"Ip", host},
                               {"PortUdp", server.port},
                               {"PortTcp", 0},
                               {"Domain", host},
                               {"Name", host},
                               {"PingResult", 0},
                               {"PingTime", 0}});
        }
    const nlohmann::json reply{
        {"data", {{"GameServers", servers}, {"TemporaryMaintenance", _isClosed.load()}, {"Protocol", 1}}}};
    return reply.dump();
}
}
