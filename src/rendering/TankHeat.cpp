#include "rendering/TankHeat.h"

#include "engine/drawing/Marks.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"

void TankHeat::OnStarted()
{
    const Color warm = Color::Hex(0xFFD23A), hot = Color::Hex(0xFF3A1F);
    for (std::size_t i = 0; i < tiles.size(); ++i)
        tiles[i]->Get<Model>()->OwnMaterial().color = Lerp(warm, hot, float(i) / float(tiles.size() - 1));
    Show(0);
}

void TankHeat::OnFrame()
{
    const float heat = tank->OwnMaterial().Get("_B").x;
    if (heat != shown)
        Show(heat);
}

void TankHeat::Show(float heat)
{
    constexpr float hot = 0.6f, reddest = 0.35f, brightest = 0.8f;
    shown = heat;
    const float red = std::clamp((heat - hot) / (1 - hot), 0.f, 1.f);
    for (std::size_t i = 0; i < tiles.size(); ++i)
        tiles[i]->SetActive(heat * float(tiles.size()) > float(i) + 0.01f);
    tank->OwnMaterial().Set("_Cover", Color{1, 0.35f, 0.12f, red * reddest});
    if (steam)
        steam->SetEmission(red > 0);
    if (glow)
        glow->mark.strength = heat * brightest;
}

DESCRIBE(TankHeat, Component, tank, tiles, steam, glow);
