#pragma once
#include <string>

// Checks whether the game can use the files in the player's folder. After a run with sudo, for example, it can't.
// Returns a command that helps the player, or an empty string if all is well.
std::string FindFolderFix(const std::string& folder);
