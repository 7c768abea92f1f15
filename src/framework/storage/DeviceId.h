#pragma once
#include <string>
#include <string_view>

namespace Vek
{
// Identifies a player's data folder: 32 letters and digits, created once and stored in its preferences. The logins for
// all game servers are derived from it, so never show it, log it or send it.
class DeviceId
{
public:
    static std::string Value();
    // Returns the id for a game server. Each gets a different one, from which neither the device id nor the ids for
    // other servers can be derived. The address must be numeric: a host name could lead to another machine.
    static std::string For(std::string_view serverAddress);
    static bool InvalidUID(std::string_view uid); // returns true for values that don't identify a single device
    static std::string GenerateUID();

    static inline std::string PlatformUid; // replaces the generated id if set; no platform sets it
};
}
