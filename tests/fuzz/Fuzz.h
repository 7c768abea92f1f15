#pragma once
// A reader of outside data, fed with damaged input:
//   FUZZ(SaveFiles, [] { return std::vector{ValidFile()}; }) { Read(data); }
// The driver makes inputs from nothing and from the valid ones that the second argument gives. A target may throw what
// its callers catch; it must not crash, hang, or read past the end.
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
