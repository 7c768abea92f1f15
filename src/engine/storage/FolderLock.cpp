#include "engine/storage/FolderLock.h"

#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>

bool LockFolder(const std::string& folder)
{
    if (folder.empty())
        return true;
    std::error_code ignored; // reported later, when the game writes to the folder
    std::filesystem::create_directories(folder, ignored);
    // Closed when the program ends.
    const int file = open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}
