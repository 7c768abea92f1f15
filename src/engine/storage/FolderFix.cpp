#include "engine/storage/FolderFix.h"

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <regex>
#include <unistd.h>

namespace fs = std::filesystem;

// A missing file is fine: another instance of the game might just have replaced it.
static bool IsShut(const fs::path& path, int way)
{
    return eaccess(path.c_str(), way) != 0 && errno != ENOENT;
}

static std::string InQuotes(const fs::path& path) // quoted for a shell
{
    return "'" + std::regex_replace(path.native(), std::regex("'"), "'\\''") + "'";
}

std::string FindFolderFix(const std::string& folder)
{
    const fs::path wanted = (fs::absolute(folder) / "").lexically_normal().parent_path();
    fs::path there = wanted; // the folder, or the nearest existing one above it
    std::error_code none;
    while (there.has_relative_path() && eaccess(there.c_str(), F_OK) != 0)
    {
        // The target of the link is missing, so its disk or cloud folder isn't mounted yet. A new profile would replace
        // the old one as soon as it is mounted.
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
    const bool isInHome = home && there.native().starts_with(std::string(home) + "/");
    // Outside of the home folder, the files can belong to another user, so don't suggest chown.
    return isInHome ? "sudo chown -R \"$USER\" " + InQuotes(there)
                    : program_invocation_name + std::string(" --data-dir DIR");
}
