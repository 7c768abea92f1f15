#pragma once
// One record in a sealed file of its own. When the file is missing or broken, the one before it is read.
#include "engine/storage/ObjectGraph.h"
#include <functional>

bool SaveSealed(const std::string& path, std::string graph);
// `take` gives what is wrong with a graph, nothing when it could be read.
bool LoadSealed(const std::string& path, const std::function<std::string(std::string_view)>& take);

template <class T>
bool SaveRecord(const std::string& path, const T& record)
{
    return SaveSealed(path, WriteGraph(record));
}
template <class T>
bool LoadRecord(const std::string& path, T& record) // false leaves the record as it is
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
