// CPU cost of a frame without rendering: rules, physics, layout, and preparing the vertices. Draw calls are
// skipped, because without a GPU they would run on the CPU.
#include "Allocations.h"
#include "app/LaunchOptions.h"
#include "devtools/QuickStart.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include "engine/interface/Interface.h"
#include <benchmark/benchmark.h>
#include <dlfcn.h>

static bool skipsDriver = false;

// The linker finds these functions before those of the driver's library.
#define SKIPPABLE(name, Parameters, ...)                                                                               \
    extern "C" void name Parameters                                                                                    \
    {                                                                                                                  \
        static const auto driver = reinterpret_cast<void(*) Parameters>(dlsym(RTLD_NEXT, #name));                      \
        if (!skipsDriver)                                                                                              \
            driver(__VA_ARGS__);                                                                                       \
    }
SKIPPABLE(glDrawElements, (unsigned mode, int count, unsigned type, const void* from), mode, count, type, from)
SKIPPABLE(glDrawArrays, (unsigned mode, int first, int count), mode, first, count)
SKIPPABLE(glBufferData, (unsigned target, long bytes, const void* data, unsigned use), target, bytes, data, use)
SKIPPABLE(glClear, (unsigned what), what)
SKIPPABLE(glBlitFramebuffer, (int a, int b, int c, int d, int e, int f, int g, int h, unsigned what, unsigned how), a,
          b, c, d, e, f, g, h, what, how)

static void FrameWithoutDriver(benchmark::State& state, const char* scene, int startFrames)
{
    Screen::width = 1280;
    Screen::height = 720;
    const auto window = Window::Open({.width = Screen::width, .height = Screen::height, .shown = false});
    Drawing::Start();
    launchOptions.cars = 6;
    launchOptions.drive = launchOptions.tutorialsDone = true;
    Dice::Seed(1);
    LoadTemplates();
    World::waitsForLoads = true;
    QuickStart::Begin(scene);
    for (int i = 0; i < startFrames; i++)
    {
        World::RunFrame(1 / 60.f, i > startFrames - 100);
        Interface::Tap("Consent/Panel/Answers/Yes");
        Interface::Tap("Daily/OK");
    }

    skipsDriver = true;
    const int before = Allocations();
    for (auto _ : state)
        World::RunFrame(1 / 60.f, true);
    state.counters["allocations"] = benchmark::Counter(Allocations() - before, benchmark::Counter::kAvgIterations);
    skipsDriver = false;
    World::Reset();
    Drawing::Stop();
}
BENCHMARK_CAPTURE(FrameWithoutDriver, race, "Desert_Race_03", 900)->Iterations(3000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameWithoutDriver, garage, "scene_Logo", 900)->Iterations(3000)->Unit(benchmark::kMicrosecond);
