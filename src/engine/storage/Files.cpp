#include "engine/storage/Files.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

// --- folders

struct PrivateFolder
{
    fs::path path;
    bool isTemporary = false;          // deleted when the program ends or chooses another folder
    std::atomic<bool> hasLost = false; // the drive has lost data that it had accepted

    ~PrivateFolder() { Leave(); }
    void Leave()
    {
        std::error_code ignored;
        if (isTemporary)
            fs::remove_all(path, ignored);
    }
};
static PrivateFolder mine;
static void FinishWriting();

void Files::SetPrivateFolder(const std::string& folder)
{
    mine.Leave();
    mine.isTemporary = folder.empty();
    mine.hasLost = false;
    mine.path = folder;
    if (mine.isTemporary)
    {
        std::string name = fs::temp_directory_path() / "dromvex-XXXXXX";
        if (!mkdtemp(name.data()))
            LogError("can't create a folder in ", fs::temp_directory_path().native());
        mine.path = name;
    }
    std::error_code failed;
    fs::create_directories(mine.path, failed);
    if (failed)
        LogError(mine.path.native(), " can't be created: ", failed.message());
    FinishWriting();
}

std::string Files::Private(std::string_view name)
{
    if (mine.path.empty())
        SetPrivateFolder("");
    return mine.path / name;
}

// --- reading and writing

std::optional<std::string> Files::Read(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    std::string bytes;
    std::error_code missing;
    if (!file || !fs::is_regular_file(path, missing))
        return {};
    bytes.resize(fs::file_size(path, missing));
    file.read(bytes.data(), std::streamsize(bytes.size()));
    bytes.resize(std::size_t(file.gcount()));
    return bytes;
}

// Writes the file's data to the disk. Returns false if it was lost: network drives can accept data for which they have
// no space left, and report that only here.
static bool IsKept(int file)
{
    return fsync(file) == 0 || (errno != ENOSPC && errno != EDQUOT && errno != EIO);
}

// Written data survives a crash of the program, but a power cut only after fsync, which can take longer than a frame.
// So a worker thread calls fsync, and only for the latest files.
class Syncer
{
public:
    void Sync(const std::vector<int>& files)
    {
        const std::lock_guard guard(lock);
        for (Open& older : open)
            older.sync = false;
        for (const int file : files)
            Add({file, true});
    }
    bool IsAllKept() // whether the latest files are safe on the disk
    {
        const std::lock_guard guard(lock);
        return !isSyncing && !mine.hasLost && std::ranges::none_of(open, &Open::sync);
    }
    // Closing the last handle of a deleted file can wait for the disk, so the worker thread does that, too.
    void Close(int file)
    {
        const std::lock_guard guard(lock);
        Add({file, false});
    }
    ~Syncer()
    {
        if (!worker.joinable())
            return;
        {
            const std::lock_guard guard(lock);
            over = true;
        }
        more.notify_one();
        worker.join();
    }

private:
    static constexpr std::size_t Most = 100; // a process can only have about a thousand open files
    struct Open
    {
        int file;
        bool sync;
    };
    void Add(Open file)
    {
        open.push_back(file);
        if (open.size() > Most) // the worker thread can't keep up: close the oldest file here, even if that takes long
        {
            close(open.front().file);
            open.pop_front();
        }
        if (!worker.joinable())
            worker = std::thread([this] { Run(); });
        more.notify_one();
    }
    void Run()
    {
        std::unique_lock guard(lock);
        for (;;)
        {
            more.wait(guard, [this] { return over || !open.empty(); });
            if (open.empty())
                return;
            const std::deque<Open> files = std::exchange(open, {});
            isSyncing = std::ranges::any_of(files, &Open::sync);
            guard.unlock();
            for (const Open& each : files)
            {
                if (each.sync && !IsKept(each.file))
                    mine.hasLost = true;
                close(each.file);
            }
            guard.lock();
            isSyncing = false;
        }
    }
    std::mutex lock;
    std::condition_variable more;
    std::deque<Open> open;
    bool over = false, isSyncing = false;
    std::thread worker;
};
static Syncer& Behind()
{
    static Syncer syncer;
    return syncer;
}

// Writes NAME.new and returns the open file, or -1.
static int WriteNew(const std::string& path, const std::string& bytes)
{
    const int file = open((path + ".new").c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    for (std::size_t done = 0; file >= 0 && done < bytes.size();)
    {
        const ssize_t written = write(file, bytes.data() + done, bytes.size() - done);
        if (written > 0)
            done += std::size_t(written);
        else if (written == 0 || errno != EINTR)
        {
            close(file);
            return -1;
        }
    }
    return file;
}

static bool Replace(const std::string& path, bool isKept = true)
{
    // The current file becomes NAME.old. If the current file is missing because it was damaged, or isn't safe on the
    // disk yet, the existing NAME.old stays.
    const std::string old = path + ".old";
    if (isKept && access(path.c_str(), F_OK) == 0)
    {
        const int last = open(old.c_str(), O_RDONLY | O_CLOEXEC);
        unlink(old.c_str());
        if (last >= 0)
            Behind().Close(last);
        link(path.c_str(), old.c_str());
    }
    return rename((path + ".new").c_str(), path.c_str()) == 0;
}

// Path of a file that lists the new files of one Write call. As soon as this list exists, all of them will replace the
// old ones, if necessary at the next start.
static std::string Promise()
{
    return mine.path / "unfinished.txt";
}

static void FinishWriting()
{
    const std::optional<std::string> names = Files::Read(Promise());
    if (!names)
        return;
    for (std::size_t from = 0, to; (to = names->find('\n', from)) != std::string::npos; from = to + 1)
        if (const std::string path = mine.path / names->substr(from, to - from); fs::exists(path + ".new"))
            Replace(path);
    unlink(Promise().c_str());
}

bool Files::Write(std::span<const Content> files)
{
    std::vector<int> written;
    bool good = true;
    for (const Content& file : files)
    {
        written.push_back(good ? WriteNew(file.path, file.bytes) : -1);
        if (good && written.back() < 0)
            LogError(file.path, " can't be written: ", std::strerror(errno));
        good = good && written.back() >= 0;
    }
    // After the drive has lost data, the game waits until new data is safe.
    if (mine.hasLost && good && !std::ranges::all_of(written, IsKept))
    {
        LogError("written data was lost: ", std::strerror(errno));
        good = false;
    }
    if (good && files.size() > 1)
    {
        std::string names;
        for (const Content& file : files)
            names += fs::path(file.path).lexically_relative(mine.path).native() + '\n';
        written.push_back(WriteNew(Promise(), names));
        good = written.back() >= 0 && rename((Promise() + ".new").c_str(), Promise().c_str()) == 0;
    }
    if (!good)
        for (const Content& file : files)
            unlink((file.path + ".new").c_str());
    const bool isKept = Behind().IsAllKept();
    for (const Content& file : files)
        if (good && !Replace(file.path, isKept))
        {
            LogError(file.path, " can't be replaced: ", std::strerror(errno));
            good = false;
        }
    if (good && files.size() > 1)
        unlink(Promise().c_str());

    std::erase(written, -1);
    if (!mine.isTemporary)
        Behind().Sync(written);
    else
        for (const int file : written)
            Behind().Close(file);
    return good;
}

bool Files::Write(const std::string& path, std::string bytes)
{
    const Content file{path, std::move(bytes)};
    return Write({&file, 1});
}

void Files::Remove(const std::string& path)
{
    for (const char* kept : {"", ".old", ".new"})
        unlink((path + kept).c_str());
}

bool Files::Load(const std::string& path, const std::function<bool(const std::string&)>& take)
{
    const std::optional<std::string> bytes = Read(path);
    if (bytes && take(*bytes))
        return true;
    if (access(path.c_str(), F_OK) == 0) // exists, but is damaged, can't be opened or isn't a file
    {
        LogWarning(path, " can't be read; renaming it to ", path, ".broken");
        rename(path.c_str(), (path + ".broken").c_str());
    }
    const std::optional<std::string> before = Read(path + ".old");
    const bool good = before && take(*before);
    if (good)
        LogWarning("using the previous version");
    return good;
}
