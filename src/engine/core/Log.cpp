#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>

static std::atomic<int> errors;
static std::mutex lock; // worker threads log too
static LogSink sink;
static std::atomic<bool> hasSink;

void WriteLog(LogLevel level, std::string_view line)
{
    const std::lock_guard guard(lock);
    if (level == LogLevel::Error)
        ++errors;
    if (level != LogLevel::Info) // those are for whoever listens
        std::fprintf(stderr, "%s: %.*s\n", level == LogLevel::Error ? "error" : "warning", int(line.size()),
                     line.data());
    if (sink)
        sink(level, line);
}

int LoggedErrors()
{
    return errors;
}

LogSink SetLogSink(LogSink next)
{
    const std::lock_guard guard(lock);
    hasSink = bool(next);
    return std::exchange(sink, std::move(next));
}

bool IsInfoRead()
{
    return hasSink;
}
