#include "Allocations.h"

#include "app/LaunchOptions.h"
#include "engine/physics/Physics.h"

#include <benchmark/benchmark.h>

// Cars driving on the test track: time and allocations per frame.
static void CarsOnTheTestTrack(benchmark::State& state)
{
    World::Reset();
    Physics::NewWorld();
    Dice::Seed(1);
    World::waitsForLoads = true;
    launchOptions.cars = int(state.range(0));
    launchOptions.drive = true;
    World::Load("TestTrack");
    for (int i = 0; i < 300; ++i)
        World::RunFrame(Clock::Step);
    const long before = Allocations();
    for (auto _ : state)
        World::RunFrame(Clock::Step);
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
    World::Reset();
}
BENCHMARK(CarsOnTheTestTrack)->Arg(0)->Arg(1)->Arg(6)->Arg(12)->Unit(benchmark::kMicrosecond);
