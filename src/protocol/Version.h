#pragma once
#include "engine/core/Log.h"

namespace Dromvex::Network
{
// Games and servers play together when they have the same one. It is raised whenever an older one would take something
// for what it isn't: fields and codes of messages and actions, values of GameConfig.h, a track whose road, checkpoints
// or barrels are elsewhere. Whoever has another one reads that somebody needs to update; where a master server lists
// game servers of both, each game finds its own.
inline constexpr int Version = 1;

// What a game says first. Who has another version is turned away as with another key, by older servers, too.
inline std::string KeyOfVersion(const std::string& key)
{
    return Version == 1 ? key : Join(key, ' ', Version); // the first ones said the key alone
}
}
