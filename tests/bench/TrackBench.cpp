// The test track with six cars that drive, as in ./play --headless --scene TestTrack --cars 6 --drive
#include "Allocations.h"

#include "app/LaunchOptions.h"
#include "engine/core/World.h"
#include <benchmark/benchmark.h>

static constexpr float Frame = 1.f / 60;

// Time is that of a frame; the others say where it went, in microseconds.
static void SixCarsDrive(benchmark::State& state)
{
    launchOptions.cars = 6;
    launchOptions.drive = true;
    World::waitsForLoads = true;
    World::Load("TestTrack");
    for (int i = 0; i < 300; ++i) // all are on their way
        World::RunFrame(Frame);
    World::TakeShares();
    const long before = Allocations();
    for (auto _ : state)
        World::RunFrame(Frame);
    const World::Shares shares = World::TakeShares();
    const auto share = [](double seconds)
    { return benchmark::Counter(seconds * 1e6, benchmark::Counter::kAvgIterations); };
    state.counters["1 step callbacks"] = share(shares.steps);
    state.counters["2 simulation"] = share(shares.simulation);
    state.counters["3 frame callbacks"] = share(shares.frames);
    state.counters["4 routines"] = share(shares.routines);
    state.counters["5 late frames"] = share(shares.lateFrames);
    state.counters["6 rest"] = share(shares.rest);
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
    World::Reset();
}
BENCHMARK(SixCarsDrive)->Unit(benchmark::kMicrosecond);
