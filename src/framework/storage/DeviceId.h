#pragma once
#include <string>
#include <string_view>

namespace Vek
{
// Names this installation: 32 letters and digits, made once and kept in the preferences. It is the player's only login:
// never show it, log it or send it.
class DeviceId
{
public:
    static std::string Value();
    // What a game server knows it by. Each learns another one, of which nobody can make the id or that of another
    // server. The address is the number that datagrams go to: a name could lead to somebody else's machine.
    static std::string For(std::string_view serverAddress);
    static bool InvalidUID(std::string_view uid); // known not to name one device
    static std::string GenerateUID();

    static inline std::string PlatformUid; // what a platform calls the device, where it has a name for it
};
}
