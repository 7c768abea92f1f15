#include "engine/storage/ObjectGraph.h"

#include <cstring>

static std::uint64_t CheckSum(std::string_view bytes)
{
    std::uint64_t sum = 14695981039346656037u;
    for (const char byte : bytes)
        sum = (sum ^ std::uint8_t(byte)) * 1099511628211u;
    return sum;
}

std::string SealGraph(std::string graph)
{
    const std::uint64_t sum = CheckSum(graph);
    graph.append(reinterpret_cast<const char*>(&sum), sizeof sum);
    return graph;
}

std::string_view OpenSeal(std::string_view file)
{
    std::uint64_t sum;
    if (file.size() < sizeof sum)
        return file;
    const std::string_view graph = file.substr(0, file.size() - sizeof sum);
    std::memcpy(&sum, graph.end(), sizeof sum);
    return CheckSum(graph) == sum ? graph : file;
}
