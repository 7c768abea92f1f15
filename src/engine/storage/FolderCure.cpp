#include "engine/storage/FolderCure.h"

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

static bool IsShut(const fs::path& path, int way) // another game may just have replaced it: that is no harm
{
    return eaccess(path.c_str(), way) != 0 && errno != ENOENT;
}

static std::string InQuotes(const std::string& path) // for a shell
{
    std::string quoted = "'";
    for (const char letter : path)
        letter == '\'' ? quoted += "'\\''" : quoted += letter;
    return quoted + "'";
}

std::string FolderCure(const std::string& folder)
{
    fs::path wanted = fs::absolute(folder).lexically_normal();
    if (!wanted.has_filename()) // it was written with a slash at the end
        wanted = wanted.parent_path();
    fs::path there = wanted; // or the one in which it would be made
    while (there.has_relative_path() && eaccess(there.c_str(), F_OK) != 0)
        there = there.parent_path();

    std::error_code none;
    const bool isFolder = fs::is_directory(there, none);
    fs::path shut;
    if (!isFolder || IsShut(there, W_OK | X_OK))
        shut = there;
    else if (there == wanted)
        for (const auto& entry : fs::directory_iterator(there, none))
            if (entry.is_regular_file(none) && IsShut(entry.path(), R_OK))
                shut = entry.path();
    if (shut.empty())
        return "";

    // Nobody is told to take what may be others': only what lies in his home, or where a game has been.
    const char* home = std::getenv("HOME");
    const bool isHis =
        (home && there.native().starts_with(std::string(home) + "/")) || fs::exists(there / "preferences.json", none);
    const bool isReadOnly = eaccess(there.c_str(), W_OK) != 0 && errno == EROFS; // the whole disk
    if (!isHis || !isFolder || isReadOnly)
        return "./play --data-dir DIR";
    struct stat found;
    const bool isOwner = stat(shut.c_str(), &found) == 0 && found.st_uid == geteuid();
    return (isOwner ? "chmod -R u+rwX " : "sudo chown -R \"$USER\" ") + InQuotes(there);
}
