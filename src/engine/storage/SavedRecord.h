#pragma once
// One record in its own file with a checksum. If the file is missing or damaged, the previous version is loaded.
#include "engine/storage/ObjectGraph.h"
#include <functional>

bool SaveSealed(const std::string& path, std::string graph);
// `take` returns what is wrong with the graph, or an empty string.
bool LoadSealed(const std::string& path, const std::function<std::string(std::string_view)>& take);

template <class T>
bool SaveRecord(const std::string& path, const T& record)
{
    return SaveSealed(path, WriteGraph(record));
}
template <class T>
bool LoadRecord(const std::string& path, T& record) // returns false and keeps the old record if nothing can be read
{
    return LoadSealed(path,
                      [&](std::string_view graph)
                      {
                          T read;
                          std::string wrong = ReadGraph(graph, read);
                          if (wrong.empty())
                              record = std::move(read);
                          return wrong;
                      });
}
