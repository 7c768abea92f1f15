// What a picture of the test track costs, with six cars that drive on it. On the software driver.
#include "Allocations.h"
#include "app/LaunchOptions.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include <benchmark/benchmark.h>

static void TestTrackWithSixCars(benchmark::State& state)
{
    Drawing::quality = Quality(state.range(0));
    Screen::width = int(state.range(1));
    Screen::height = Screen::width * 9 / 16;
    const auto window = Window::Open({.width = Screen::width, .height = Screen::height, .shown = false});
    Drawing::Start();
    launchOptions.cars = 6;
    launchOptions.drive = true;
    LoadTemplates();
    World::waitsForLoads = true;
    World::Load("TestTrack");
    for (int i = 0; i < 400; i++)
        World::RunFrame(1 / 60.f, i > 300);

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
BENCHMARK(TestTrackWithSixCars)
    ->ArgNames({"quality", "width"})
    ->Args({0, 1280})
    ->Args({1, 1280})
    ->Args({2, 1280})
    ->Args({1, 1920})
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
