#include "engine/core/DataFolder.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <map>

namespace files = std::filesystem;

static const files::path& Folder() // the nearest data/ at or above the program
{
    static const files::path folder = []
    {
        std::error_code error;
        for (files::path at = files::read_symlink("/proc/self/exe", error).parent_path(); at.has_relative_path();
             at = at.parent_path())
            if (files::is_directory(at / "data", error))
                return at / "data";
        return files::path("data");
    }();
    return folder;
}

static std::map<std::string, std::string, std::less<>> pretended;
static std::map<std::string, int, std::less<>> held; // open files: they stay when others take their names

void HoldData()
{
    for (const std::string& path : ListData("", ""))
        if (const int file = open(DataPath(path).c_str(), O_RDONLY | O_CLOEXEC); file >= 0)
            held.emplace(path, file);
}

void PretendData(std::string_view path, std::optional<std::string> text)
{
    if (text)
        pretended[std::string(path)] = std::move(*text);
    else
        pretended.erase(std::string(path));
}

std::string DataPath(std::string_view path)
{
    return (Folder() / path).string();
}

static std::optional<std::string> ReadFile(const files::path& path)
{
    std::ifstream in(path, std::ios::binary);
    if (!in || files::is_directory(path))
        return std::nullopt;
    std::string bytes(std::size_t(files::file_size(path)), '\0');
    in.read(bytes.data(), std::streamsize(bytes.size()));
    bytes.resize(std::size_t(in.gcount()));
    return bytes;
}

std::optional<std::string> ReadData(std::string_view path)
{
    if (const auto found = pretended.find(path); found != pretended.end())
        return found->second;
    if (const auto found = held.find(path); found != held.end())
        if (std::optional<std::string> bytes = ReadFile(Join("/proc/self/fd/", found->second)))
            return bytes;
    return ReadFile(Folder() / path); // also what another computer has replaced on a drive in the network
}

std::vector<std::string> ListData(std::string_view folder, std::string_view ending)
{
    std::vector<std::string> found;
    const auto add = [&](const auto& known)
    {
        for (const auto& [path, file] : known)
            if (path.starts_with(folder) && path.ends_with(ending))
                found.push_back(path);
    };
    add(held);
    std::error_code error;
    for (files::recursive_directory_iterator at(Folder() / folder, error), end; held.empty() && !error && at != end;
         at.increment(error))
        if (at->is_regular_file() && at->path().native().ends_with(ending))
            found.push_back(at->path().lexically_relative(Folder()).string());
    add(pretended);
    std::sort(found.begin(), found.end());
    return found;
}
