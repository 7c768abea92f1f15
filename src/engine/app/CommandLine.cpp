#include "engine/app/CommandLine.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cstdlib>
#include <regex>

template <class Number>
static bool ReadNumber(std::string_view word, Number& number)
{
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    return error == std::errc() && end == word.data() + word.size();
}

// Splits "--server=HOST" in two. Phones and chat programs often turn "--" into a long dash: accept that, too.
static std::vector<std::string> Split(std::span<const char* const> words)
{
    static const std::regex option("(?:-|–|—)+([a-z][^=]*)(=(.*))?");
    std::vector<std::string> split;
    for (const char* word : words)
        if (std::cmatch parts; std::regex_match(word, parts, option))
        {
            split.push_back("--" + parts.str(1));
            if (!parts[2].matched)
                continue;
            std::string value = parts[3];
            // Shells don't expand "~" after "=".
            if (const char* home = std::getenv("HOME"); home && value.starts_with("~/"))
                value.replace(0, 1, home);
            split.push_back(value);
        }
        else
            split.push_back(word);
    return split;
}

std::string CommandLine::Read(std::span<const char* const> typed) const
{
    const std::vector<std::string> words = Split(typed);
    for (std::size_t i = 0; i < words.size(); ++i)
    {
        const std::string_view word = words[i];
        const auto option =
            std::find_if(options.begin(), options.end(), [&](const Option& o) { return o.name == word; });
        if (option == options.end())
            return Join("unknown option ", word);
        if (bool* const* flag = std::get_if<bool*>(&option->target))
        {
            **flag = true;
            continue;
        }
        if (++i == words.size())
            return Join(word, " needs a value");
        const std::string_view value = words[i];
        bool good = true;
        if (int* const* whole = std::get_if<int*>(&option->target))
            good = ReadNumber(value, **whole);
        else if (float* const* number = std::get_if<float*>(&option->target))
            good = ReadNumber(value, **number);
        else
            *std::get<std::string*>(option->target) = value;
        if (!good)
            return Join(word, " needs a number, not ", value);
    }
    return {};
}
