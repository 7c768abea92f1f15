#include "multiplayer/NetworkSettings.h"

using Dromvex::Client::NetworkSettings;

DESCRIBE_RECORD(NetworkSettings, MasterServerHost, ConnectionKey, DevelopServerEndpoint, UdpPort, TcpPort, DevelopMode,
                LocalMode, AutoPlay, Offline);
