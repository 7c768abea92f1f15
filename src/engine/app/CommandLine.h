#pragma once
// Parses command line options into variables.
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class CommandLine
{
public:
    // A bool is set to true, the others take the next word or what follows "=".
    using Target = std::variant<bool*, int*, float*, std::string*>;
    void Add(std::string_view name, Target target) { options.push_back({name, target}); }

    // Returns an empty string, or what is wrong: "unknown option --secnods".
    std::string Read(std::span<const char* const> words) const;

private:
    struct Option
    {
        std::string_view name;
        Target target;
    };
    std::vector<Option> options;
};
