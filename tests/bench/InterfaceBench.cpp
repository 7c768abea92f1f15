// Cost of the interface: layout, rendering at the sizes of a window and a large screen, and changing a text.
#include "Allocations.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Gl.h"
#include "engine/interface/Interface.h"
#include "engine/interface/TextLines.h"
#include <benchmark/benchmark.h>

namespace
{
// 60 tiles in a scrolling list, next to other elements: about 900 objects.
constexpr const char* collection = R"(
/Screen =RaceScreen
/List Canvas
  /Window at=40,152 size=692,904 ScrollView Mask
    /Tiles size=0,0 fit=Height Grid cell=196,204 gap=20
)";

void Load(int width, int height)
{
    Screen::width = width;
    Screen::height = height;
    OverrideData("scenes/Bench.txt", std::string(collection));
    World::Load("Bench");
    World::RunFrame(0.02f);
    for (int i = 0; i < 60; i++)
        Copy(Template("ItemTile"), World::Find("Tiles"));
    World::RunFrame(0.02f);
}

void InterfaceLayout(benchmark::State& state)
{
    Load(1920, 1080);
    Interface::LayOutNow();
    const int before = Allocations();
    for (auto _ : state)
        Interface::LayOutNow();
    state.counters["allocations"] = Allocations() - before;
    state.counters["objects"] = World::ObjectCount();
    World::Reset();
}
BENCHMARK(InterfaceLayout)->Unit(benchmark::kMicrosecond);

void InterfaceDraw(benchmark::State& state)
{
    const auto window = Window::Open({.width = int(state.range(0)), .height = int(state.range(1)), .shown = false});
    Drawing::Start();
    Load(int(state.range(0)), int(state.range(1)));
    for (int i = 0; i < 3; i++)
        World::RunFrame(0.02f, true);
    const int before = Allocations();
    Gl::draws = 0;
    for (auto _ : state)
    {
        World::RunFrame(0.02f, true);
        Gl::Finish();
    }
    state.counters["allocations"] = benchmark::Counter(Allocations() - before, benchmark::Counter::kAvgIterations);
    state.counters["draws"] = benchmark::Counter(Gl::draws, benchmark::Counter::kAvgIterations);
    World::Reset();
    Drawing::Stop();
}
BENCHMARK(InterfaceDraw)->Args({1280, 720})->Args({1920, 1080})->Unit(benchmark::kMillisecond);

void TextThatChanges(benchmark::State& state)
{
    TextLines lines;
    TextForm form;
    int number = 0;
    for (auto _ : state)
        lines.LayOut(Join(number++ % 1000), form, {200, 40});
}
BENCHMARK(TextThatChanges);
}
