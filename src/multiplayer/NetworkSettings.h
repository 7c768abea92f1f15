#pragma once
#include "framework/storage/BaseSettings.h"

namespace Dromvex::Client
{
// Where online play finds its servers.
class NetworkSettings : public Vek::BaseSettings<NetworkSettings>
{
public:
    std::string MasterServerHost = "http://127.0.0.1:8055/settings"; // whole address of the request
    std::string ConnectionKey; // 32 letters and digits; servers turn away whoever has another one
    std::string DevelopServerEndpoint = "127.0.0.1";
    int UdpPort = 5055, TcpPort = 0; // of the local and the develop server
    bool DevelopMode = false;        // the develop server instead of the master's list
    bool LocalMode = false;          // a server on this machine instead of the master's list
    bool AutoPlay = false;           // plays online rounds by itself
    bool Offline = false;            // goes on whatever the master answers
};
}
