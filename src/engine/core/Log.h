#pragma once
#include <charconv>
#include <functional>
#include <string>
#include <string_view>

// Concatenates strings, numbers and flags: Join("lap ", lap, " of ", laps).
inline void Append(std::string& to, std::string_view text)
{
    to += text;
}
inline void Append(std::string& to, char c)
{
    to += c;
}
template <class T>
    requires std::is_same_v<T, bool> // a plain bool parameter would accept string literals, too
void Append(std::string& to, T flag)
{
    to += flag ? "true" : "false";
}
template <class T>
    requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>)
void Append(std::string& to, T number)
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
int LoggedErrors();                                              // since the start; headless runs fail if there are any
using LogSink = std::function<void(LogLevel, std::string_view)>; // receives every line as well
LogSink SetLogSink(LogSink sink);                                // returns the previous one
bool IsInfoRead();                                               // false without a sink: info lines go nowhere else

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
