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

static bool IsOthers(const fs::path& path)
{
    struct stat found;
    return stat(path.c_str(), &found) != 0 || found.st_uid != geteuid();
}

static bool IsShared(const fs::path& folder) // as the system's one for temporary files
{
    struct stat found;
    return stat(folder.c_str(), &found) == 0 && (found.st_mode & S_IWOTH);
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
    std::error_code none;
    while (there.has_relative_path() && eaccess(there.c_str(), F_OK) != 0)
    {
        // Its disk or cloud isn't there yet. A new life would replace the profile as soon as it is.
        if (fs::is_symlink(there, none))
            return "ls " + InQuotes((there.parent_path() / fs::read_symlink(there, none)).lexically_normal());
        there = there.parent_path();
    }
    const bool isFolder = fs::is_directory(there, none), isShared = IsShared(there);
    const auto isHarmless = [&](const fs::path& file) // a lock of others tells that the profile there is theirs
    { return isShared && IsOthers(file) && file.filename() != "lock"; };
    fs::path shut;
    if (!isFolder || IsShut(there, W_OK | X_OK))
        shut = there;
    else if (there == wanted)
        for (const auto& entry : fs::directory_iterator(there, none))
            if (entry.is_regular_file(none) && IsShut(entry.path(), R_OK) && !isHarmless(entry.path()))
                shut = entry.path();
    if (shut.empty())
        return "";

    // Nobody is told to take what may be others': only what lies in his home, or where a game has been.
    const char* home = std::getenv("HOME");
    const bool isHis = !isShared && ((home && there.native().starts_with(std::string(home) + "/")) ||
                                     fs::exists(there / "preferences.json", none));
    const bool isReadOnly = eaccess(there.c_str(), W_OK) != 0 && errno == EROFS; // the whole disk
    if (!isHis || !isFolder || isReadOnly)
        return "./play --data-dir DIR";
    return (IsOthers(shut) ? "sudo chown -R \"$USER\" " : "chmod -R u+rwX ") + InQuotes(there);
}
