#pragma once
// What the game keeps: one private folder of the player. What it ships with is read by engine/core/DataFolder.h.
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Files
{
public:
    static std::string Private(std::string_view name); // of the player's own folder

    // Where the player's files are; empty: a new folder that goes when the program ends.
    static void SetPrivateFolder(const std::string& folder);

    static std::optional<std::string> Read(const std::string& path); // none when it is missing

    struct Content
    {
        std::string path, bytes;
    };
    // All of them or, after a crash or on a full disk, the old ones: no file is ever half written.
    // The one before stays beside it as NAME.old.
    static bool Write(std::span<const Content> files);
    static bool Write(const std::string& path, std::string bytes);

    static void Remove(const std::string& path); // with the one before

    // Gives what is stored to `take`. If that refuses it, the file is kept as NAME.broken and NAME.old is tried.
    // False when nothing was taken.
    static bool Load(const std::string& path, const std::function<bool(const std::string&)>& take);
};
