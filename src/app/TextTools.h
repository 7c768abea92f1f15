#pragma once
#include <charconv>
#include <cstdio>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// "Win races: {X}" with the number in its place. A second one stands at {Y}, a name at {0}.
inline std::string WithNumber(std::string text, std::string_view number, std::string_view mark = "{X}")
{
    if (const std::size_t place = text.find(mark); place != std::string::npos)
        text.replace(place, mark.size(), number);
    return text;
}

// The pieces between the separators; an empty text is one empty piece. They lie in the text, which must outlive them.
inline std::vector<std::string_view> Split(std::string_view text, char separator)
{
    std::vector<std::string_view> parts;
    for (;;)
    {
        const std::size_t end = text.find(separator);
        parts.push_back(text.substr(0, end));
        if (end == std::string_view::npos)
            return parts;
        text.remove_prefix(end + 1);
    }
}

inline std::string_view Trim(std::string_view text) // of blanks and line ends on both sides
{
    const std::size_t from = text.find_first_not_of(" \t\r"), to = text.find_last_not_of(" \t\r");
    return from == std::string_view::npos ? std::string_view() : text.substr(from, to - from + 1);
}

inline std::string WithDecimals(float value, int count) // always so many, with a point: 1.50
{
    char text[32];
    std::snprintf(text, sizeof text, "%.*f", count, double(value));
    return text;
}

// The whole text as a number, or none.
template <class T>
std::optional<T> ToNumber(std::string_view text)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return number;
}
