#include <benchmark/benchmark.h>

#include "engine/core/DataFolder.h"

class Idle : public Component
{
public:
    int field = 0;
};
DESCRIBE(Idle, Component, field);

class Busy : public Component
{
public:
    int frames = 0;

private:
    void OnFrame() override { ++frames; }
};
DESCRIBE(Busy, Component);

static void ObjectsThatOverrideNothing(benchmark::State& state)
{
    for (std::int64_t i = 0; i < state.range(0); ++i)
        NewObject("idle").Add<Idle>();
    for (auto _ : state)
        World::RunFrame(0.02f);
    World::Reset();
}
BENCHMARK(ObjectsThatOverrideNothing)->Arg(0)->Arg(10000)->Unit(benchmark::kMicrosecond);

static void FrameCallbacks(benchmark::State& state)
{
    for (int i = 0; i < 1000; ++i)
        NewObject("busy").Add<Busy>();
    for (auto _ : state)
        World::RunFrame(0.02f);
    World::Reset();
}
BENCHMARK(FrameCallbacks)->Unit(benchmark::kMicrosecond);

static void LoadSceneOf2000Objects(benchmark::State& state)
{
    std::string text = "/Big\n";
    for (int i = 0; i < 1000; ++i)
        text += Join("  /Gate", i, " position=", i, ",0,40 rotation=90 Idle field=", i,
                     "\n    /Lamp position=0,2,0 layer=9 Idle\n");
    OverrideData("scenes/Big.txt", text);
    for (auto _ : state)
    {
        World::Load("Big");
        World::RunFrame(0);
    }
    OverrideData("scenes/Big.txt", std::nullopt);
    World::Reset();
}
BENCHMARK(LoadSceneOf2000Objects)->Unit(benchmark::kMillisecond);
