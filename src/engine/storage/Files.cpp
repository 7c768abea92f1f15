#include "engine/storage/Files.h"

#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace fs = std::filesystem;

// --- folders

static fs::path FindAssets()
{
    std::error_code ignored;
    for (fs::path folder = fs::read_symlink("/proc/self/exe", ignored).parent_path(); !folder.empty();
         folder = folder.parent_path())
    {
        if (fs::is_directory(folder / "data", ignored))
            return folder / "data";
        if (folder == folder.root_path())
            break;
    }
    LogError("the folder data is missing beside the program");
    return "data";
}

std::string Files::Asset(std::string_view path)
{
    static const fs::path assets = FindAssets();
    return assets / path;
}

std::vector<std::string> Files::Assets(std::string_view folder, std::string_view ending)
{
    std::vector<std::string> found;
    std::error_code missing;
    for (const auto& entry : fs::recursive_directory_iterator(Asset(folder), missing))
        if (entry.path().native().ends_with(ending))
            found.push_back(entry.path().lexically_relative(Asset("")));
    std::sort(found.begin(), found.end());
    return found;
}

struct PrivateFolder
{
    fs::path path;
    bool passing = false; // nothing in it outlives the program

    ~PrivateFolder() { Leave(); }
    void Leave()
    {
        std::error_code ignored;
        if (passing)
            fs::remove_all(path, ignored);
    }
};
static PrivateFolder mine;

void Files::SetPrivateFolder(const std::string& folder)
{
    mine.Leave();
    mine.passing = folder.empty();
    mine.path = folder;
    if (mine.passing)
    {
        std::string name = fs::temp_directory_path() / "dromvex-XXXXXX";
        if (!mkdtemp(name.data()))
            LogError("no folder can be made in ", fs::temp_directory_path().native());
        mine.path = name;
    }
    std::error_code failed;
    fs::create_directories(mine.path, failed);
    if (failed)
        LogError(mine.path.native(), " can't be made: ", failed.message());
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

static bool WriteThrough(const std::string& path, const std::string& bytes)
{
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0)
        return false;
    std::size_t done = 0;
    while (done < bytes.size())
    {
        const ssize_t written = write(file, bytes.data() + done, bytes.size() - done);
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            break;
        done += std::size_t(written);
    }
    const bool good = done == bytes.size() && (mine.passing || fsync(file) == 0);
    return close(file) == 0 && good;
}

bool Files::Write(std::span<const Content> files)
{
    for (const Content& file : files)
        if (!WriteThrough(file.path + ".new", file.bytes))
        {
            LogError(file.path, " can't be written: ", std::strerror(errno));
            for (const Content& other : files)
                unlink((other.path + ".new").c_str());
            return false;
        }
    for (const Content& file : files)
    {
        const std::string old = file.path + ".old";
        unlink(old.c_str());
        link(file.path.c_str(), old.c_str()); // fails for the first one, which has nothing before it
        if (rename((file.path + ".new").c_str(), file.path.c_str()) != 0)
        {
            LogError(file.path, " can't be replaced: ", std::strerror(errno));
            return false;
        }
    }
    return true;
}

bool Files::Write(const std::string& path, std::string bytes)
{
    const Content file{path, std::move(bytes)};
    return Write({&file, 1});
}

bool Files::Load(const std::string& path, const std::function<bool(const std::string&)>& take)
{
    const std::optional<std::string> bytes = Read(path);
    if (bytes && take(*bytes))
        return true;
    if (bytes)
    {
        LogWarning(path, " can't be read; it is kept as ", path, ".broken");
        rename(path.c_str(), (path + ".broken").c_str());
    }
    const std::optional<std::string> before = Read(path + ".old");
    return before && take(*before);
}
