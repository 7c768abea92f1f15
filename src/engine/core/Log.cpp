#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <fcntl.h>
#include <mutex>
#include <unistd.h>
#include <utility>

// Some menus start programs without standard streams. The first files and sockets that the game opens would then get
// the file descriptors 0 to 2, and log lines would be written into them. That would break the connection to the
// display.
[[maybe_unused]] static const bool hasStreams = []
{
    int file = STDIN_FILENO;
    while (file >= 0 && file <= STDERR_FILENO)
        file = open("/dev/null", O_RDWR);
    return close(file) == 0;
}();

static std::atomic<int> errors;
static std::mutex lock; // worker threads log too
static LogSink sink;
static std::atomic<bool> hasSink;

void WriteLog(LogLevel level, std::string_view line)
{
    const std::lock_guard guard(lock);
    if (level == LogLevel::Error)
        ++errors;
    if (level != LogLevel::Info)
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
