#include "engine/storage/FolderCure.h"

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <regex>
#include <unistd.h>

namespace fs = std::filesystem;

static bool IsShut(const fs::path& path, int way) // another game may just have replaced it: that is no harm
{
    return eaccess(path.c_str(), way) != 0 && errno != ENOENT;
}

static std::string InQuotes(const fs::path& path) // for a shell
{
    return "'" + std::regex_replace(path.native(), std::regex("'"), "'\\''") + "'";
}

std::string FolderCure(const std::string& folder)
{
    const fs::path wanted = (fs::absolute(folder) / "").lexically_normal().parent_path();
    fs::path there = wanted; // or the one in which it would be made
    std::error_code none;
    while (there.has_relative_path() && eaccess(there.c_str(), F_OK) != 0)
    {
        // Its disk or cloud isn't there yet. A new life would replace the profile as soon as it is.
        if (fs::is_symlink(there, none))
            return "ls " + InQuotes((there.parent_path() / fs::read_symlink(there, none)).lexically_normal());
        there = there.parent_path();
    }
    bool isShut = IsShut(there, W_OK | X_OK);
    if (there == wanted)
        for (const auto& entry : fs::directory_iterator(there, none))
            isShut = isShut || (entry.is_regular_file(none) && IsShut(entry.path(), R_OK));
    if (!isShut)
        return "";
    const char* home = std::getenv("HOME");
    const bool isHis = home && there.native().starts_with(std::string(home) + "/"); // else it may be others'
    return isHis ? "sudo chown -R \"$USER\" " + InQuotes(there) : "./play --data-dir DIR";
}
