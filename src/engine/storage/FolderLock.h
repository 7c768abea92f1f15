#pragma once
#include <string>

// Locks the player's folder until the program ends. Call this before using any file in it. False if another instance
// has the lock: both would overwrite each other's files. Empty: a new temporary folder, which needs no lock.
bool LockFolder(const std::string& folder);
