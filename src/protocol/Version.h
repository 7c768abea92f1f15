#pragma once
#include "engine/core/Log.h"

namespace Dromvex::Network
{
// Version of the network protocol. Games and servers only play together if theirs are equal. Raise it whenever an older
// game or server would misread something: fields and codes of messages and actions, values in GameConfig.h, or a track
// whose road, checkpoints or barrels have moved. Players with another version are told that an update is needed. A
// master server can list game servers of several versions, and each game finds a matching one.
inline constexpr int Version = 1;

// Returns the connection key of a game. It includes the version, so that even older servers reject another one.
inline std::string KeyOfVersion(const std::string& key)
{
    return Version == 1 ? key : Join(key, ' ', Version); // the first release sent only the key
}
}
