#pragma once
#include <string>

// What to type when files of a player's folder are there but can't be opened, as after a game with sudo, or when
// nothing can be written to it. Empty: all is well. Ask before any of them is touched.
std::string FolderCure(const std::string& folder);
