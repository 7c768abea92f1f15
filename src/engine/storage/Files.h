#pragma once
// The player's own files, all in one private folder. The game's read-only data is in engine/core/DataFolder.h.
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Files
{
public:
    static std::string Private(std::string_view name); // path of a file in the private folder

    // Sets the private folder. If `folder` is empty, creates a temporary one that is deleted after use.
    static void SetPrivateFolder(const std::string& folder);

    static std::optional<std::string> Read(const std::string& path); // nullopt if it can't be read

    struct Content
    {
        std::string path, bytes;
    };
    // Replaces all files or none, even after a crash or on a full disk. An earlier version stays as NAME.old.
    static bool Write(std::span<const Content> files);
    static bool Write(const std::string& path, std::string bytes);

    static void Remove(const std::string& path); // also removes NAME.old

    // Passes the file's content to `take`, which returns false if the content is damaged. A damaged file is renamed to
    // NAME.broken. If the file is damaged or missing, tries NAME.old. Returns false if neither was accepted.
    static bool Load(const std::string& path, const std::function<bool(const std::string&)>& take);
};
