#pragma once
#include <string>

// Locks the player's folder until the program ends. Call this before using any file in it. Returns false if another
// instance has the lock, because the two instances would overwrite each other's files. An empty `folder` stands for a
// new temporary one, which needs no lock.
bool LockFolder(const std::string& folder);
