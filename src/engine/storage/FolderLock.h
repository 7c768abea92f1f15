#pragma once
#include <string>

// Keeps a player's folder for this program until it ends, before any file in it is touched. False when another one has
// it: each would undo what the other saves. Empty: a new folder, which nobody else knows.
bool LockFolder(const std::string& folder);
