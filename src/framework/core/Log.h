#pragma once
#include <exception>
#include <mutex>
#include <string>
#include <string_view>

namespace Vek
{
// Appends lines to a file; several threads may write.
class LogWriter
{
public:
    explicit LogWriter(std::string path) : _logFilePath(std::move(path)) {}
    void Write(std::string_view text);

private:
    std::mutex _sync;
    std::string _logFilePath;
};

// What the framework and the online game have to say. Lines go to the standard output, or, once the online game has
// started, to the engine's console, where a coloured label names their type.
class Log
{
public:
    enum class Type
    {
        Default = 0,
        Client = 1,
        Server = 2,
        Important = 4,
        Test = 8,
        EngineConsole = 16 // always goes to the engine's console
    };

    static void Info(std::string_view message, Type type = Type::Default);
    static void Test(std::string_view message) { Info(message, Type::Test); }
    static void Error(std::string_view message, Type type = Type::Default, bool stacktrace = false);
    static void Error(const std::exception_ptr& error); // a line for it and for each error nested in it
    static void Assert(bool condition, std::string_view message, Type type = Type::Default);

    static void SetForceEngineLog(bool on); // every line to the engine's console
    static void SetPrintPrefix(bool on);    // labels, on the engine's console only
    static void SetPrintTimestamp(bool on);
    static void SetPrintDate(bool on); // "2026-12-25 23:59:59 ", UTC, before all else; not on the engine's console
    static void SetLogFile(std::string path); // a copy of every line; empty: none

    static std::string TimeString(); // "[23:59:59.999] ", UTC
};
}
