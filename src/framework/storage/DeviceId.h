#pragma once
#include <string>
#include <string_view>

namespace Vek
{
// Names this installation to the game server: 32 letters and digits, made once and kept in the preferences.
// It is the player's only login, and travels in the clear: never show it, and never log it.
class DeviceId
{
public:
    static std::string Value();
    static bool InvalidUID(std::string_view uid); // known not to name one device
    static std::string GenerateUID();

    static inline std::string PlatformUid; // what a platform calls the device, where it has a name for it
};
}
