#pragma once
#include "engine/core/Log.h"

namespace Dromvex::Network
{
// Version of the network protocol. Games and servers only play together if their versions are equal. Raise it whenever
// an older game or server would misread something: fields and codes of messages and actions, values in GameConfig.h, or
// a track whose road, checkpoints or barrels have moved. If no game server accepts the player, and the master server
// has another version, the game shows that as the reason. A master server can list game servers of several versions.
inline constexpr int Version = 1;

// Returns the connection key for this version. Servers of other versions have another key, and reject it.
inline std::string KeyOfVersion(const std::string& key)
{
    return Version == 1 ? key : Join(key, ' ', Version); // the first release sent only the key
}
}
