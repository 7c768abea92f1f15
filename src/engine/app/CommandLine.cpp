#include "engine/app/CommandLine.h"

template <class Number>
static bool ReadNumber(std::string_view word, Number& number)
{
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    return error == std::errc() && end == word.data() + word.size();
}

std::string CommandLine::Read(std::span<const char* const> words) const
{
    for (std::size_t i = 0; i < words.size(); ++i)
    {
        const std::string_view word = words[i];
        const auto option =
            std::find_if(options.begin(), options.end(), [&](const Option& o) { return o.name == word; });
        if (option == options.end())
            return Join(word, " is no option");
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
