#include "server/MasterServer.h"

#include "protocol/Version.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cctype>
#include <cerrno>
#include <charconv>
#include <cstring>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <unistd.h>
#include <utility>

namespace Dromvex::Server
{
std::vector<Address> ReadAddresses(const std::string& list)
{
    std::vector<Address> addresses;
    for (std::size_t from = 0; from < list.size();)
    {
        const std::size_t end = std::min(list.find(',', from), list.size());
        const std::string one = list.substr(from, end - from);
        // Rejects IPv6 addresses, which have several colons: games can't use them.
        const std::size_t colon = one.find(':');
        const char* const last = one.data() + one.size();
        int port = 0;
        if (colon == 0 || colon == std::string::npos || std::from_chars(&one[colon + 1], last, port).ptr != last ||
            port < 1 || port > 65535)
            throw std::invalid_argument("--list needs addresses with a port, not " + one);
        addresses.push_back({one.substr(0, colon), port});
        from = end + 1;
    }
    return addresses;
}

static sockaddr_in Local(const std::string& address, int port)
{
    sockaddr_in local{};
    local.sin_family = AF_INET;
    local.sin_port = htons(std::uint16_t(port));
    const addrinfo hints{.ai_family = AF_INET};
    addrinfo* found = nullptr;
    if (getaddrinfo(address.c_str(), nullptr, &hints, &found) != 0)
        throw std::runtime_error("unknown address: " + address);
    local.sin_addr = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr;
    freeaddrinfo(found);
    return local;
}

static sockaddr_in OwnEnd(int socket)
{
    sockaddr_in own{};
    socklen_t size = sizeof own;
    getsockname(socket, reinterpret_cast<sockaddr*>(&own), &size);
    return own;
}

MasterServer::MasterServer(const std::string& address, int port, std::vector<Address> servers)
    : _servers(std::move(servers))
{
    const sockaddr_in local = Local(address, port);
    _socket = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int yes = 1;
    setsockopt(_socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes); // allows a quick restart of the server
    if (bind(_socket, reinterpret_cast<const sockaddr*>(&local), sizeof local) != 0 || listen(_socket, SOMAXCONN) != 0)
    {
        const std::string why = std::strerror(errno);
        close(_socket);
        throw std::runtime_error("HTTP port " + std::to_string(port) + ": " + why);
    }
    _port = ntohs(OwnEnd(_socket).sin_port);
    _thread = std::thread([this] { Serve(); });
}

std::vector<std::string> MasterServer::AddressesForFriends() const
{
    std::vector<std::string> addresses;
    const in_addr_t listens = OwnEnd(_socket).sin_addr.s_addr;
    ifaddrs* all = nullptr;
    getifaddrs(&all);
    for (const ifaddrs* one = all; one; one = one->ifa_next)
    {
        if (!one->ifa_addr || one->ifa_addr->sa_family != AF_INET)
            continue;
        const in_addr own = reinterpret_cast<const sockaddr_in*>(one->ifa_addr)->sin_addr;
        const bool isInUse = one->ifa_flags & IFF_RUNNING && !(one->ifa_flags & IFF_LOOPBACK); // connected to a network
        if (isInUse && (listens == INADDR_ANY || listens == own.s_addr))
            addresses.push_back(inet_ntoa(own));
    }
    freeifaddrs(all);
    return addresses;
}

MasterServer::~MasterServer()
{
    _isStopping = true;
    _thread.join();
    for (const Caller& caller : _callers)
        close(caller.socket);
    close(_socket);
}

void MasterServer::Serve()
{
    constexpr auto pause = std::chrono::milliseconds(10); // limits the load, however much clients send
    for (; !_isStopping; std::this_thread::sleep_for(pause))
    {
        AcceptClients();
        std::erase_if(_callers, [this](Caller& caller) { return IsDone(caller); });
    }
}

void MasterServer::AcceptClients()
{
    // Connections at the same time. When all are in use, the oldest one from the new client's address is closed, or
    // else the oldest of all. Otherwise a single machine could keep out everybody else.
    constexpr std::size_t most = 500;
    sockaddr_in from{};
    socklen_t size = sizeof from;
    for (int socket;
         (socket = accept4(_socket, reinterpret_cast<sockaddr*>(&from), &size, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;)
    {
        if (_callers.size() == most)
        {
            const auto same = std::ranges::find(_callers, from.sin_addr.s_addr, &Caller::address);
            const auto oldest = same == _callers.end() ? _callers.begin() : same;
            close(oldest->socket);
            _callers.erase(oldest);
        }
        _callers.push_back({socket, from.sin_addr.s_addr, std::chrono::steady_clock::now(), {}});
    }
}

// Returns the address from which game servers on this machine answer the client. With cable and Wi-Fi in the same
// network, it can differ from the one that the client used, and games ignore answers from other addresses.
static std::string AnswersFrom(sockaddr_in listens, std::uint32_t caller)
{
    const int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0); // only selects the route, sends nothing
    const sockaddr_in to{.sin_family = AF_INET, .sin_port = listens.sin_port, .sin_addr = {caller}};
    listens.sin_port = 0;
    bind(probe, reinterpret_cast<const sockaddr*>(&listens), sizeof listens);
    connect(probe, reinterpret_cast<const sockaddr*>(&to), sizeof to);
    const sockaddr_in from = OwnEnd(probe);
    close(probe);
    return inet_ntoa(from.sin_addr);
}

// Returns true for private addresses such as 192.168.1.5, and for loopback addresses.
static bool IsPrivate(std::uint32_t address)
{
    const std::uint32_t bits = ntohl(address);
    return bits >> 24 == 10 || bits >> 24 == 127 || bits >> 20 == 0xAC1 || bits >> 16 == 0xC0A8;
}

// Returns the address or name that the client used for this machine, or an empty string if the request doesn't contain
// it. If this machine is behind a router, it can be the router's.
static std::string AddressIn(const std::string& request)
{
    static constexpr std::string_view header = "\r\nhost:";
    const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == b; };
    const auto isOfName = [](unsigned char c) { return std::isalnum(c) || c == '.' || c == '-' || c == '_'; };
    const auto line = std::search(request.begin(), request.end(), header.begin(), header.end(), isSame);
    if (line == request.end())
        return "";
    const auto from = std::find_if(line + header.size(), request.end(), [](char c) { return c != ' '; });
    return {from, std::find_if_not(from, request.end(), isOfName)};
}

bool MasterServer::IsDone(Caller& caller)
{
    constexpr std::size_t longest = 4096;
    constexpr auto patience = std::chrono::seconds(2); // for the whole request
    char part[longest];
    const ssize_t got = recv(caller.socket, part, sizeof part, 0);
    caller.request.append(part, std::size_t(std::max<ssize_t>(got, 0)));
    const bool isAsked = caller.request.find("\r\n\r\n") != std::string::npos;
    const bool isOver = got == 0 || (got < 0 && errno != EAGAIN && errno != EINTR) || caller.request.size() > longest ||
                        std::chrono::steady_clock::now() - caller.since > patience;
    if (!isAsked && !isOver)
        return false;
    if (isAsked)
    {
        const std::string body = Reply(caller);
        const std::string reply = "HTTP/1.1 200 OK\r\nContent-Type: application/json\r\nConnection: close\r\n"
                                  "Content-Length: " +
                                  std::to_string(body.size()) + "\r\n\r\n" + body;
        send(caller.socket, reply.data(), reply.size(), MSG_NOSIGNAL); // fits into the empty send buffer
    }
    close(caller.socket);
    return true;
}

// Returns the addresses at which the client may reach game servers on this machine. Games try all of them.
std::vector<std::string> MasterServer::OwnAddressesFor(const Caller& caller) const
{
    const std::string used = AddressIn(caller.request), answers = AnswersFrom(OwnEnd(_socket), caller.address);
    if (used.empty() || used == inet_ntoa(OwnEnd(caller.socket).sin_addr))
        return {answers};
    // The client used a name, or the address of a router. In the same network, a name can lead to the wrong address.
    return IsPrivate(caller.address) ? std::vector{used, answers} : std::vector{used};
}

std::string MasterServer::Reply(const Caller& caller) const
{
    nlohmann::json servers = nlohmann::json::array();
    if (!_isClosed)
        for (const Address& server : _servers)
            for (const std::string& host : server.host.empty() ? OwnAddressesFor(caller) : std::vector{server.host})
                servers.push_back({{"Ip", host},
                                   {"PortUdp", server.port},
                                   {"PortTcp", 0},
                                   {"Domain", host},
                                   {"Name", host},
                                   {"PingResult", 0},
                                   {"PingTime", 0}});
    const nlohmann::json reply{
        {"data",
         {{"GameServers", servers}, {"TemporaryMaintenance", _isClosed.load()}, {"Protocol", Network::Version}}}};
    return reply.dump();
}
}
