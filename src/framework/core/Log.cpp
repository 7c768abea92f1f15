#include "framework/core/Log.h"

#include "engine/core/Log.h"
#include "framework/core/RateLimit.h"

#include <algorithm>
#include <backtrace.h>
#include <chrono>
#include <climits>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <memory>
#include <poll.h>
#include <unistd.h>

namespace Vek
{
static bool forceEngineLog = false, _flagPrintPrefix = false, _flagPrintTimestamp = false, printDate = false;
static std::unique_ptr<LogWriter> _writer;

void LogWriter::Write(std::string_view text)
{
    const std::lock_guard guard(_sync);
    std::ofstream(_logFilePath, std::ios::app) << text << '\n';
}

static std::string_view Label(Log::Type type)
{
    switch (type)
    {
    case Log::Type::Client:
        return "<color=green>Client:</color> ";
    case Log::Type::Server:
        return "<color=blue>Server:</color> ";
    case Log::Type::Important:
        return "<color=yellow>Important:</color> ";
    case Log::Type::Test:
        return "<color=gray>Test:</color> ";
    case Log::Type::EngineConsole:
        return "<color=green>Engine:</color> ";
    default:
        return "";
    }
}

static std::string Stamped(std::string_view message)
{
    std::string line = _flagPrintTimestamp ? Log::TimeString() : "";
    line += message;
    if (_writer)
        _writer->Write(line);
    return line;
}

// Limits the errors on standard output. Otherwise a client that sends garbage could fill the server's disk.
static bool IsErrorAllowed()
{
    using namespace std::chrono;
    static std::mutex lock;
    static RateLimit limit(/*perSecond*/ 1, /*burst*/ 100);
    const std::lock_guard guard(lock);
    return limit.Use(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}

// Writes without waiting, because a server that waits would stop all rounds. If nobody reads the output (full pipe,
// paused terminal), the rest is lost.
static void WriteOut(std::string_view text)
{
    pollfd output{STDOUT_FILENO, POLLOUT, 0};
    while (!text.empty() && poll(&output, 1, 0) == 1 && output.revents == POLLOUT)
    {
        const std::string_view part = text.substr(0, PIPE_BUF); // a pipe has room for this much after poll()
        std::fwrite(part.data(), 1, part.size(), stdout);
        std::fflush(stdout);
        text.remove_prefix(part.size());
    }
}

static std::string DateString()
{
    const std::time_t now = std::time(nullptr);
    std::tm utc{};
    gmtime_r(&now, &utc);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S ", &utc);
    return text;
}

static void Print(std::string line, Log::Type type, LogLevel level)
{
    if (type == Log::Type::EngineConsole || forceEngineLog)
    {
        if (_flagPrintPrefix)
            line.insert(0, Label(type));
        WriteLog(level, line);
        return;
    }
    if (level == LogLevel::Error && !IsErrorAllowed())
        return;
    line.insert(0, level == LogLevel::Error ? "#ERROR: " : "");
    line.insert(0, printDate ? DateString() : "");
    line += '\n';
    WriteOut(line);
}

// Lists the callers of Log::Error, innermost first. Without debug info, file names are empty and lines are 0. Must not
// be inlined, because it skips two stack frames: its own and that of Log::Error.
[[gnu::noinline]] static std::string CallStack()
{
    static backtrace_state* const state = backtrace_create_state(nullptr, 1, nullptr, nullptr);
    std::string text;
    const auto add = [](void* to, std::uintptr_t, const char* file, int line, const char*)
    {
        *static_cast<std::string*>(to) += Join("\n    ", file ? file : "", ":", line);
        return 0;
    };
    backtrace_full(state, 2, add, nullptr, &text);
    return text + "\n";
}

void Log::Info(std::string_view message, Type type)
{
    Print(Stamped(message), type, LogLevel::Info);
}

void Log::Error(std::string_view message, Type type, bool stacktrace)
{
    std::string line = Stamped(message);
    if (stacktrace)
        line += CallStack();
    Print(std::move(line), type, LogLevel::Error);
}

void Log::Error(const std::exception_ptr& error)
{
    try
    {
        std::rethrow_exception(error);
    }
    catch (const std::exception& known)
    {
        Error(known.what());
        if (const auto* outer = dynamic_cast<const std::nested_exception*>(&known); outer && outer->nested_ptr())
            Error(outer->nested_ptr());
    }
    catch (...)
    {
        Error("an exception of unknown type");
    }
}

void Log::Assert(bool condition, std::string_view message, Type type)
{
    if (!condition)
        Error(message, type);
}

void Log::SetForceEngineLog(bool on)
{
    forceEngineLog = on;
}

void Log::SetPrintPrefix(bool on)
{
    _flagPrintPrefix = on;
}

void Log::SetPrintTimestamp(bool on)
{
    _flagPrintTimestamp = on;
}

void Log::SetPrintDate(bool on)
{
    printDate = on;
}

void Log::SetLogFile(std::string path)
{
    _writer = path.empty() ? nullptr : std::make_unique<LogWriter>(std::move(path));
}

std::string Log::TimeString()
{
    const auto now = std::chrono::system_clock::now();
    const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count();
    const std::time_t seconds = std::time_t(milliseconds / 1000);
    std::tm utc{};
    gmtime_r(&seconds, &utc);
    char text[32];
    std::snprintf(text, sizeof text, "[%02d:%02d:%02d.%03d] ", utc.tm_hour, utc.tm_min, utc.tm_sec,
                  int(milliseconds % 1000));
    return text;
}
}
