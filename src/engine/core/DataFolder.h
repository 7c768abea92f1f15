#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The game's read-only data files. Paths are relative to data/: "levels/desert-1.json".
std::string DataPath(std::string_view path);
std::optional<std::string> ReadData(std::string_view path); // nullopt if missing
// Returns sorted paths relative to data/, including those in subfolders.
std::vector<std::string> ListData(std::string_view folder, std::string_view ending);

// For tests: replaces or adds a data file. Passing nullopt undoes it.
void OverrideData(std::string_view path, std::optional<std::string> text);
