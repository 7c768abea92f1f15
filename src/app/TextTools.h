#pragma once
#include <charconv>
#include <cstdio>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Replaces the placeholder in a text such as "Win races: {X}". {Y} is the placeholder for a second number, {0} for a
// name.
inline std::string WithNumber(std::string text, std::string_view number, std::string_view mark = "{X}")
{
    if (const std::size_t place = text.find(mark); place != std::string::npos)
        text.replace(place, mark.size(), number);
    return text;
}

// Splits a text at the separators. An empty text gives one empty part. The parts point into `text`, which must outlive
// them.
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

// Removes spaces, tabs and carriage returns at both ends.
inline std::string_view Trim(std::string_view text)
{
    const std::size_t from = text.find_first_not_of(" \t\r"), to = text.find_last_not_of(" \t\r");
    return from == std::string_view::npos ? std::string_view() : text.substr(from, to - from + 1);
}

// Formats with a fixed number of decimals and a decimal point: 1.50.
inline std::string WithDecimals(float value, int count)
{
    char text[32];
    std::snprintf(text, sizeof text, "%.*f", count, double(value));
    return text;
}

// Parses the whole text as a number; empty if it isn't one.
template <class T>
std::optional<T> ToNumber(std::string_view text)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return number;
}
