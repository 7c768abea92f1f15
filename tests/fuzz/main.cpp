// dromvex_fuzz [SECONDS] [WORD]   runs all targets with WORD in their name, for SECONDS in total
#include "Fuzz.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <random>
#include <sanitizer/common_interface_defs.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

static std::mt19937 dice;
static FuzzInput input; // global, so that it can be printed after a crash

static std::size_t Draw(std::size_t beyond)
{
    return beyond == 0 ? 0 : dice() % beyond;
}

static FuzzInput Noise(std::size_t longest)
{
    FuzzInput noise(Draw(longest + 1));
    for (std::uint8_t& byte : noise)
        byte = std::uint8_t(dice());
    return noise;
}

static void Damage(FuzzInput& data, const std::vector<FuzzInput>& seeds)
{
    static constexpr std::uint8_t edges[] = {0, 1, 2, 0x7F, 0x80, 0xFE, 0xFF};
    const std::size_t at = Draw(data.size());
    switch (Draw(6))
    {
    case 0: // truncated
        data.resize(at);
        break;
    case 1:
        if (!data.empty())
            data[at] = edges[Draw(std::size(edges))];
        break;
    case 2:
        if (!data.empty())
            data[at] ^= std::uint8_t(1 << Draw(8));
        break;
    case 3:
    {
        const FuzzInput noise = Noise(8);
        data.insert(data.begin() + std::ptrdiff_t(at), noise.begin(), noise.end());
        break;
    }
    case 4:
        data.erase(data.begin() + std::ptrdiff_t(at),
                   data.begin() + std::ptrdiff_t(std::min(data.size(), at + Draw(8))));
        break;
    case 5: // continues with another input
    {
        const FuzzInput& other = seeds[Draw(seeds.size())];
        data.resize(at);
        data.insert(data.end(), other.begin() + std::ptrdiff_t(Draw(other.size())), other.end());
        break;
    }
    }
}

static void MakeInput(const std::vector<FuzzInput>& seeds)
{
    if (seeds.empty() || Draw(8) == 0)
    {
        input = Noise(Draw(4) == 0 ? 2000 : 40);
        return;
    }
    input = seeds[Draw(seeds.size())];
    for (std::size_t times = Draw(4) + 1; times > 0; --times)
        Damage(input, seeds);
}

static void PrintInput()
{
    std::fprintf(stderr, "\ninput:");
    for (const std::uint8_t byte : input)
        std::fprintf(stderr, " %02x", byte);
    std::fprintf(stderr, "\n");
}

static long Run(const FuzzTarget& target, double seconds)
{
    const std::vector<FuzzInput> seeds = target.seeds();
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    long count = 0;
    for (; count % 256 != 0 || std::chrono::steady_clock::now() < end; ++count)
    {
        if (count % 256 == 0)
            alarm(10); // aborts a hanging target
        MakeInput(seeds);
        // Copied to a buffer of its exact size, so that the sanitizer detects reads past the end.
        const std::unique_ptr<std::uint8_t[]> exact(new std::uint8_t[input.size()]);
        std::copy(input.begin(), input.end(), exact.get());
        try
        {
            target.run({exact.get(), input.size()});
        }
        catch (const std::exception&)
        {
        }
    }
    alarm(0);
    return count;
}

// Runs one process per core. A crash in any of them is printed and fails the run.
static bool RunOnAllCores(const FuzzTarget& target, double seconds, std::FILE* report)
{
    int results[2];
    if (pipe(results) != 0)
        return false;
    int running = 0;
    for (; running < int(std::thread::hardware_concurrency()); ++running)
    {
        if (fork() != 0)
            continue;
        dice.seed(std::random_device()());
        const long inputs = Run(target, seconds);
        _exit(write(results[1], &inputs, sizeof inputs) == sizeof inputs ? 0 : 1);
    }
    close(results[1]);
    bool good = true;
    for (int status = 0; running > 0 && wait(&status) > 0; --running)
        good = good && status == 0;
    long total = 0;
    for (long inputs = 0; read(results[0], &inputs, sizeof inputs) == sizeof inputs;)
        total += inputs;
    close(results[0]);
    std::fprintf(report, "%.*s: %ld inputs, %s\n", int(target.name.size()), target.name.data(), total,
                 good ? "no crash, no hang" : "FAILED");
    std::fflush(report);
    return good;
}

int main(int count, char** words)
{
    const double seconds = count > 1 ? std::atof(words[1]) : 60;
    const std::string_view word = count > 2 ? words[2] : "";
    std::vector<FuzzTarget> targets = FuzzTarget::All();
    std::erase_if(targets, [&](const FuzzTarget& target) { return target.name.find(word) == std::string_view::npos; });
    if (seconds <= 0 || targets.empty())
    {
        std::fprintf(stderr, "usage: dromvex_fuzz [SECONDS] [WORD]; the targets are:\n");
        for (const FuzzTarget& target : FuzzTarget::All())
            std::fprintf(stderr, "  %.*s\n", int(target.name.size()), target.name.data());
        return 2;
    }

    std::FILE* const report = fdopen(dup(STDOUT_FILENO), "w");
    if (!std::freopen("/dev/null", "w", stdout)) // targets log what they reject
        return 2;
    __sanitizer_set_death_callback(PrintInput);
    std::signal(SIGALRM,
                [](int)
                {
                    std::fprintf(stderr, "no end after ten seconds");
                    PrintInput();
                    _exit(1);
                });
    bool good = true;
    for (const FuzzTarget& target : targets)
        good = RunOnAllCores(target, seconds / double(targets.size()), report) && good;
    return good ? 0 : 1;
}
