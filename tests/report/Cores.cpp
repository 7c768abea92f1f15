#include "Cores.h"

#include "Report.h"
#include <atomic>
#include <cstdio>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

void OnAllCores(int count, const std::function<void(int)>& play)
{
    auto* const next = NewShared<std::atomic<int>>(1);
    std::fflush(stdout);
    for (unsigned core = std::max(1u, std::thread::hardware_concurrency()); core > 0; --core)
        if (fork() == 0)
        {
            const Silence silence;
            for (int one; (one = (*next)++) < count;)
                play(one);
            _exit(0);
        }
    for (int status; wait(&status) > 0;)
        if (status != 0)
            std::fprintf(stderr, "A process crashed. Some of its results are missing.\n");
    munmap(next, sizeof *next);
}
