#pragma once
// The words after the program's name, read into plain fields.
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class CommandLine
{
public:
    using Target = std::variant<bool*, int*, float*, std::string*>; // a flag is switched on, others take the next word
    void Add(std::string_view name, Target target) { options.push_back({name, target}); }

    // Empty when all is well, else what is wrong: "--secnods is no option".
    std::string Read(std::span<const char* const> words) const;

private:
    struct Option
    {
        std::string_view name;
        Target target;
    };
    std::vector<Option> options;
};
