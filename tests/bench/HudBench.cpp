// Cost of the HUD alone, with the clock and the dials changing as in a race: layout only, and with rendering.
#include "Allocations.h"

#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Gl.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "modes/RoundHud.h"

#include <benchmark/benchmark.h>

static void Race(int frame)
{
    RoundHud::ShowTime(float(frame) / 60);
    RoundHud::ShowPlace(3, 6);
    RoundHud::ShowInfo("2/3");
    GUIinGame2& hud = *GUIinGame2::instance;
    for (const Ref<AbilityButtonGamma>& dial : {hud.abilityButtonRocket, hud.abilityButtonMine, hud.abilityButtonNitro})
        dial->SetReloadState(float(frame % 480) / 500);
}

static void Hud(benchmark::State& state)
{
    const bool drawn = state.range(0);
    Screen::width = 1280;
    Screen::height = 720;
    const auto window = drawn ? Window::Open({.width = 1280, .height = 720, .shown = false}) : nullptr;
    if (drawn)
        Drawing::Start();
    World::Reset();
    Copy(Template("GameGUI_edit")).Get<GUIinGame2>()->ShowGUI(true);
    int frame = 0;
    const auto run = [&]
    {
        Race(++frame);
        World::RunFrame(1 / 60.f, drawn);
        if (drawn)
            Gl::Finish();
    };
    while (frame < 600)
        run();
    const int before = Allocations();
    Gl::draws = 0;
    for (auto _ : state)
        run();
    state.counters["allocations"] = benchmark::Counter(Allocations() - before, benchmark::Counter::kAvgIterations);
    state.counters["draws"] = benchmark::Counter(Gl::draws, benchmark::Counter::kAvgIterations);
    World::Reset();
    if (drawn)
        Drawing::Stop();
}
BENCHMARK(Hud)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
