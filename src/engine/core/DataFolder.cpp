#include "engine/core/DataFolder.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>

namespace files = std::filesystem;

static const files::path& Folder() // the nearest data/ in or above the program's folder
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

static std::map<std::string, std::string, std::less<>> overrides;

void OverrideData(std::string_view path, std::optional<std::string> text)
{
    if (text)
        overrides[std::string(path)] = std::move(*text);
    else
        overrides.erase(std::string(path));
}

std::string DataPath(std::string_view path)
{
    return (Folder() / path).string();
}

std::optional<std::string> ReadData(std::string_view path)
{
    if (const auto found = overrides.find(path); found != overrides.end())
        return found->second;
    const files::path file = Folder() / path;
    std::ifstream in(file, std::ios::binary);
    if (!in || files::is_directory(file))
        return std::nullopt;
    std::string bytes(std::size_t(files::file_size(file)), '\0');
    in.read(bytes.data(), std::streamsize(bytes.size()));
    bytes.resize(std::size_t(in.gcount()));
    return bytes;
}

std::vector<std::string> ListData(std::string_view folder, std::string_view ending)
{
    std::vector<std::string> found;
    std::error_code error;
    for (files::recursive_directory_iterator at(Folder() / folder, error), end; !error && at != end;
         at.increment(error))
        if (at->is_regular_file() && at->path().native().ends_with(ending))
            found.push_back(at->path().lexically_relative(Folder()).string());
    for (const auto& [path, text] : overrides)
        if (path.starts_with(folder) && path.ends_with(ending))
            found.push_back(path);
    std::sort(found.begin(), found.end());
    return found;
}
