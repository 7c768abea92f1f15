// Cost of rendering a frame: the test track with six driving cars, and races on four maps. Without a GPU, the CPU does
// all the rendering.
#include "Allocations.h"
#include "app/LaunchOptions.h"
#include "devtools/QuickStart.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include <benchmark/benchmark.h>

template <class Start>
static void DrawFrames(benchmark::State& state, int width, int startFrames, Start start)
{
    Drawing::quality = Quality(state.range(0));
    Screen::width = width;
    Screen::height = Screen::width * 9 / 16;
    const auto window = Window::Open({.width = Screen::width, .height = Screen::height, .shown = false});
    Drawing::Start();
    launchOptions.cars = 6;
    launchOptions.drive = true;
    LoadTemplates();
    World::waitsForLoads = true;
    start();
    for (int i = 0; i < startFrames; i++)
        World::RunFrame(1 / 60.f, i > startFrames - 100);

    Gl::draws = Gl::triangles = 0;
    const int before = Allocations();
    for (auto _ : state)
    {
        Drawing::Frame();
        Gl::Finish();
    }
    const auto average = benchmark::Counter::kAvgIterations;
    state.counters["allocations"] = benchmark::Counter(Allocations() - before, average);
    state.counters["draws"] = benchmark::Counter(Gl::draws, average);
    state.counters["triangles"] = benchmark::Counter(Gl::triangles, average);
    World::Reset();
    Drawing::Stop();
    Drawing::quality = Quality::Medium;
}

static void TestTrackWithSixCars(benchmark::State& state)
{
    DrawFrames(state, int(state.range(1)), 400, [] { World::Load("TestTrack"); });
}
BENCHMARK(TestTrackWithSixCars)
    ->ArgNames({"quality", "width"})
    ->Args({0, 1280})
    ->Args({1, 1280})
    ->Args({2, 1280})
    ->Args({1, 1920})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

static void Race(benchmark::State& state, const char* scene)
{
    launchOptions.tutorialsDone = true;
    Dice::Seed(1);
    DrawFrames(state, 1280, 1500, [scene] { QuickStart::Begin(scene); });
}
#define RACE(scene)                                                                                                    \
    BENCHMARK_CAPTURE(Race, scene, #scene)                                                                             \
        ->ArgName("quality")                                                                                           \
        ->DenseRange(0, 2)                                                                                             \
        ->Unit(benchmark::kMillisecond)                                                                                \
        ->MeasureProcessCPUTime()                                                                                      \
        ->UseRealTime()
RACE(Desert_Race_03);
RACE(City_Race_01);
RACE(City_Race_02);
RACE(Prom_Race_00);
