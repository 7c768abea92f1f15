#include "framework/network/HttpRequest.h"

#include "engine/core/Log.h"
#include "framework/core/Log.h"
#include "framework/network/Httplib.h"

#include <atomic>
#include <thread>

namespace Vek::Client
{
static constexpr int TimeoutSeconds = 20; // for connecting, and for each read

struct HttpRequest::Exchange // shared with the worker thread
{
    std::optional<httplib::Client> client;
    std::optional<std::string> text;
    std::string error;
    bool isGood = false;
    std::atomic<bool> isDone = false;
};

struct Address
{
    std::string server; // with its scheme and port
    std::string path;
};

static Address Split(const std::string& url)
{
    const std::size_t scheme = url.find("://");
    const std::size_t path = url.find_first_of("/?#", scheme == std::string::npos ? 0 : scheme + 3);
    const std::string rest = path == std::string::npos ? "" : url.substr(path);
    return {url.substr(0, path), rest.starts_with('/') ? rest : "/" + rest};
}

static std::string plainHttpServer;

void HttpRequest::AllowPlainHttpFor(const std::string& url)
{
    plainHttpServer = Split(url).server;
}

static bool IsAllowed(const std::string& server)
{
    constexpr std::string_view plain = "http://";
    if (!server.starts_with(plain))
        return server.starts_with("https://");
    const std::string host = server.substr(plain.size());
    const std::string name = host.substr(0, host.starts_with('[') ? host.find(']') + 1 : host.find(':'));
    return name == "localhost" || name == "127.0.0.1" || name == "[::1]" || server == plainHttpServer;
}

// Returns the target of a redirect, or null. Spreadsheet services redirect downloads of published tables.
static std::optional<Address> RedirectTarget(const httplib::Result& reply, const Address& asked)
{
    if (!reply || reply->status < 300 || reply->status >= 400)
        return std::nullopt;
    const std::string location = reply->get_header_value("Location");
    const Address next = location.starts_with('/') ? Address{asked.server, location} : Split(location);
    const bool isSafe = next.server == asked.server || next.server.starts_with("https://");
    return isSafe ? std::optional(next) : std::nullopt;
}

static void SetTimeouts(httplib::Client& client)
{
    client.set_connection_timeout(TimeoutSeconds);
    client.set_read_timeout(TimeoutSeconds);
}

// Limits the size of the reply. A server could send endless data, or compressed data that doesn't fit into memory.
static httplib::Result Get(httplib::Client& client, const std::string& path)
{
    constexpr std::size_t limit = 1 << 24; // bytes
    std::string body;
    const auto add = [&](const char* part, std::size_t size) { return body.append(part, size).size() <= limit; };
    httplib::Result reply = client.Get(path, add);
    if (reply)
        reply->body = std::move(body);
    return reply;
}

HttpRequest::HttpRequest(const std::string& url, const std::optional<Form>& form)
    : _exchange(std::make_shared<Exchange>())
{
    const Address address = Split(url);
    if (!IsAllowed(address.server))
    {
        _exchange->error = "Other machines need https";
        Log::Error(_exchange->error + ": " + url);
        _exchange->isDone = true;
        return;
    }
    _exchange->client.emplace(address.server);
    // The master server only listens on IPv4. If the host name also has an IPv6 address, a firewall might drop all
    // requests to it.
    if (address.server == plainHttpServer)
        _exchange->client->set_address_family(AF_INET);
    SetTimeouts(*_exchange->client);
    const auto run = [exchange = _exchange, address, form]
    {
        constexpr int maxRedirects = 5;
        httplib::Result reply = form ? exchange->client->Post(address.path, httplib::Params(form->begin(), form->end()))
                                     : Get(*exchange->client, address.path);
        std::optional<Address> next = form ? std::nullopt : RedirectTarget(reply, address);
        for (int redirects = 0; next && redirects < maxRedirects; ++redirects)
        {
            httplib::Client client(next->server);
            SetTimeouts(client);
            reply = Get(client, next->path);
            next = RedirectTarget(reply, *next);
        }
        exchange->isGood = reply && reply->status >= 200 && reply->status < 300;
        if (!exchange->isGood)
            exchange->error = reply ? "Status " + std::to_string(reply->status) : httplib::to_string(reply.error());
        if (exchange->isGood || (reply && !reply->body.empty()))
            exchange->text = reply->body;
        exchange->isDone = true;
    };
    std::thread(run).detach();
}

HttpRequest::~HttpRequest()
{
    if (!IsDone()) // on another thread, because stop() waits until a connection attempt has succeeded or timed out
        std::thread([exchange = _exchange] { exchange->client->stop(); }).detach();
}

bool HttpRequest::IsDone() const
{
    return _exchange->isDone;
}

const std::optional<std::string>& HttpRequest::Text() const
{
    return _exchange->text;
}

bool HttpRequest::IsGood() const
{
    return IsDone() && _exchange->isGood;
}

const std::string& HttpRequest::Error() const
{
    return _exchange->error;
}
}
