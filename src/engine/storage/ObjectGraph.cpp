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

std::optional<std::string_view> OpenSeal(std::string_view file)
{
    std::uint64_t sum;
    if (file.size() < sizeof sum)
        return {};
    std::memcpy(&sum, file.end() - sizeof sum, sizeof sum);
    file.remove_suffix(sizeof sum);
    return CheckSum(file) == sum ? std::optional(file) : std::nullopt;
}
