#pragma once
#include "framework/storage/BaseSettings.h"

namespace Dromvex::Client
{
// Server addresses for online play.
class NetworkSettings : public Vek::BaseSettings<NetworkSettings>
{
public:
    std::string MasterServerHost = "http://127.0.0.1:8055/settings"; // URL of the request
    std::string ConnectionKey; // 32 letters and digits; servers reject clients with another key
    std::string DevelopServerEndpoint = "127.0.0.1";
    int UdpPort = 5055, TcpPort = 0; // of the local and the development server; TcpPort is unused
    bool DevelopMode = false;        // use DevelopServerEndpoint instead of the master server's list
    bool LocalMode = false;          // use a server on this machine instead of those that the master server lists
    bool AutoPlay = false;
    bool Offline = false; // with DevelopMode: connect even if the master server doesn't respond
};
}
