#pragma once
#include "engine/drawing/Recipe.h"
#include "engine/drawing/Theme.h"

// Bakes the light of lamps such as lanterns and neon signs into the vertex colours of static faces.
class LevelLight
{
public:
    explicit LevelLight(const Theme& theme) : theme(theme) {}
    void Add(const Lamp& lamp); // in level space
    void Shine(Face& face) const;

private:
    const Theme& theme;
    std::map<std::pair<int, int>, std::vector<Lamp>> cells; // lamps that reach each grid cell
};
