#pragma once
#include <charconv>
#include <functional>
#include <string>
#include <string_view>

// Joins texts, numbers and flags: Join("lap ", lap, " of ", laps).
inline void Append(std::string& to, std::string_view text)
{
    to += text;
}
inline void Append(std::string& to, char c)
{
    to += c;
}
template <class T>
requires std::is_same_v<T, bool> // a plain parameter of type bool would also take every text in quotes
void Append(std::string& to, T flag)
{
    to += flag ? "true" : "false";
}
template <class T>
requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) void Append(std::string& to, T number)
{
    char text[32];
    to.append(text, std::to_chars(text, text + sizeof text, number).ptr);
}
template <class... Parts>
std::string Join(const Parts&... parts)
{
    std::string text;
    (Append(text, parts), ...);
    return text;
}

enum class LogLevel
{
    Info,
    Warning,
    Error
};

void WriteLog(LogLevel level, std::string_view line);
int LoggedErrors();                                              // since the start; tests and CI ask for 0
using LogSink = std::function<void(LogLevel, std::string_view)>; // also hears each line; none by default
LogSink SetLogSink(LogSink sink);                                // gives back the one before
bool IsInfoRead();                                               // only a sink hears it

template <class... Parts>
void LogInfo(const Parts&... parts)
{
    if (IsInfoRead())
        WriteLog(LogLevel::Info, Join(parts...));
}
template <class... Parts>
void LogWarning(const Parts&... parts)
{
    WriteLog(LogLevel::Warning, Join(parts...));
}
template <class... Parts>
void LogError(const Parts&... parts)
{
    WriteLog(LogLevel::Error, Join(parts...));
}
