#include "engine/core/World.h"
#include "engine/storage/Preferences.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include <benchmark/benchmark.h>
#include <filesystem>

// Owns all items that boxes can contain. Saves are synced to the disk, unlike those in a temporary private folder.
static PlayerScript& FullPlayer()
{
    Files::SetPrivateFolder(std::filesystem::temp_directory_path() / "dromvex-bench");
    Preferences::Load();
    World::Reset();
    PlayerScript& player = PlayerScript::playerScript();
    player.cariera.CompleteAllTutorials();
    for (const auto& card : Library::instance().lootBoxSettings.lootBoxCards)
        card->Recive(5);
    World::RunFrame(0);
    return player;
}

static void SaveProfile(benchmark::State& state)
{
    PlayerScript& player = FullPlayer();
    for (auto _ : state)
    {
        player.SetGold(player.GetGold() + 1);
        player.Save();
        World::RunFrame(0);
    }
}
BENCHMARK(SaveProfile)->Unit(benchmark::kMillisecond);

static void LoadProfile(benchmark::State& state)
{
    FullPlayer();
    for (auto _ : state)
    {
        World::Reset();
        Library::Destroy();
        Preferences::Load();
        benchmark::DoNotOptimize(PlayerScript::playerScript().GetGold());
    }
}
BENCHMARK(LoadProfile)->Unit(benchmark::kMillisecond);
