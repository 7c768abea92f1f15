#pragma once
// Feeds damaged input to code that reads external data:
//   FUZZ(SaveFiles, [] { return std::vector{ValidFile()}; }) { Read(data); }
// Inputs are random, or variations of the valid ones returned by the second argument. A target may throw exceptions
// that its callers catch; it must not crash, hang, or read out of bounds.
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

using FuzzInput = std::vector<std::uint8_t>;

struct FuzzTarget
{
    std::string_view name;
    void (*run)(std::span<const std::uint8_t> data);
    std::vector<FuzzInput> (*seeds)();
    static std::vector<FuzzTarget>& All()
    {
        static std::vector<FuzzTarget> all;
        return all;
    }
    static bool Add(FuzzTarget target)
    {
        All().push_back(target);
        return true;
    }
};

#define FUZZ(name, ...)                                                                                                \
    static void Fuzz##name(std::span<const std::uint8_t> data);                                                        \
    static const bool isAdded##name = FuzzTarget::Add({#name, Fuzz##name, __VA_ARGS__});                               \
    static void Fuzz##name(std::span<const std::uint8_t> data)
