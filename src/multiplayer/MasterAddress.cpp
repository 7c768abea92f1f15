#include "multiplayer/MasterAddress.h"

#include <regex>

namespace Dromvex::Client
{
std::string MasterAt(const std::string& typed)
{
    // Quotes, dashes and invisible spaces from a chat or a sentence. Typographic ones take two or three bytes.
    static const std::regex added("[\\s\"'`*<>()]|\xC2.|\xE2\x80.|\xE2\x81.");
    static const std::regex form(R"((?:.*?(https?)[:/]+)?(\[.*\]|[^:/?#]*[^:/?#.,;!])(:\d+)?([/?#].*?)?[:/?.,;!]*)",
                                 std::regex::icase);
    const std::string text = std::regex_replace(typed, added, "");
    std::smatch parts;
    if (!std::regex_match(text, parts, form))
        return "http://" + text;
    const std::string host = parts[2], port = parts[3], path = parts[4];
    // An IPv4 address always gets http, even if the player typed https: it belongs to a ./serve without a web proxy
    // and without a certificate.
    if (parts.length(1) == 5 && host.find_first_not_of("0123456789.") != std::string::npos)
        return "https://" + host + port + path;
    // 5055 is the port of the game server. Players may type it instead of 8055, the port of the master server.
    const bool isGames = port.empty() || port == ":5055";
    return "http://" + (host == "0.0.0.0" ? "127.0.0.1" : host) + (isGames ? ":8055" : port) + path;
}

std::string HostAndPort(const std::string& master)
{
    constexpr std::size_t scheme = 7; // length of "http://"; "https://" stays
    const std::size_t from = master.starts_with("http://") ? scheme : 0;
    return master.substr(from, master.find('/', scheme + 1) - from);
}
}
