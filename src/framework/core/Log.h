#pragma once
#include <exception>
#include <mutex>
#include <string>
#include <string_view>

namespace Vek
{
// Appends lines to a file. Thread-safe.
class LogWriter
{
public:
    explicit LogWriter(std::string path) : _logFilePath(std::move(path)) {}
    void Write(std::string_view text);

private:
    std::mutex _sync;
    std::string _logFilePath;
};

// Log of the framework, the online game and the game server. It writes to standard output. In the game,
// MultiplayerApplication redirects it to the engine's console, and adds coloured labels for the types of lines.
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
    static void Error(const std::exception_ptr& error); // one line for the error and for each error nested in it
    static void Assert(bool condition, std::string_view message, Type type = Type::Default);

    static void SetForceEngineLog(bool on); // sends all lines to the engine's console
    static void SetPrintPrefix(bool on);    // a label for every type except Default; only on the engine's console
    static void SetPrintTimestamp(bool on);
    static void SetPrintDate(bool on);        // "2026-12-25 23:59:59 " in UTC before each line; only on standard output
    static void SetLogFile(std::string path); // also writes each line to this file; empty: no file

    static std::string TimeString(); // "[23:59:59.999] ", UTC
};
}
