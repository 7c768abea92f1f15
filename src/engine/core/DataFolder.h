#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What ships with the game, by path below data/: "levels/desert-1.json".
std::string DataPath(std::string_view path);
std::optional<std::string> ReadData(std::string_view path);                          // none when missing
std::vector<std::string> ListData(std::string_view folder, std::string_view ending); // paths below data/, sorted

// For tests: a file that is read as if it were there, until it is taken back with none.
void PretendData(std::string_view path, std::optional<std::string> text);
