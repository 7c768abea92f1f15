#include "engine/storage/FolderLock.h"

#include "engine/storage/Files.h"
#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>

bool LockPrivateFolder()
{
    const int file = open(Files::Private("lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600); // closed by the system
    return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}
