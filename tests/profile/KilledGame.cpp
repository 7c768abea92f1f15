#include "KilledGame.h"

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

static constexpr const char* FolderName = "DROMVEX_KILL_FOLDER";

const char* KilledGame::Folder()
{
    return std::getenv(FolderName);
}

void KilledGame::Tell(int number)
{
    if (write(STDIN_FILENO, &number, sizeof number) != sizeof number)
        std::abort();
}

int KilledGame::Kills(int usually)
{
    const char* wanted = std::getenv("DROMVEX_KILLS");
    return wanted ? std::atoi(wanted) : usually;
}

std::string KilledGame::NewFolder()
{
    const std::string folder = std::filesystem::temp_directory_path() / ("dromvex-kill-" + std::to_string(getpid()));
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
}

std::vector<int> KilledGame::Run(const std::string& test, const std::string& folder, int& microseconds)
{
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0)
        return {};
    const pid_t child = fork();
    if (child == 0)
    {
        setenv(FolderName, folder.c_str(), 1);
        unsetenv("GTEST_TOTAL_SHARDS"); // otherwise the test could belong to another shard
        unsetenv("GTEST_SHARD_INDEX");
        dup2(ends[1], STDIN_FILENO);
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDOUT_FILENO);
        dup2(nowhere, STDERR_FILENO);
        const std::string filter = "--gtest_filter=" + test;
        execl("/proc/self/exe", "dromvex_tests", "--gtest_also_run_disabled_tests", filter.c_str(), nullptr);
        _exit(1);
    }
    close(ends[1]);
    std::vector<int> signals;
    const auto receive = [&]
    {
        int number = 0;
        if (read(ends[0], &number, sizeof number) != sizeof number)
            return false;
        signals.push_back(number);
        return true;
    };
    receive(); // it has started
    const auto start = std::chrono::steady_clock::now();
    if (microseconds >= 0)
        usleep(useconds_t(microseconds));
    else if (receive())
        microseconds = int((std::chrono::steady_clock::now() - start) / std::chrono::microseconds(1));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (receive())
        ;
    close(ends[0]);
    return signals;
}
