#pragma once
#include "engine/drawing/Recipe.h"
#include "engine/drawing/Theme.h"

// Neon, fire and orbs light what stands still around them. That is added to its colors once.
class LevelLight
{
public:
    explicit LevelLight(const Theme& theme) : theme(theme) {}
    void Add(const Lamp& lamp); // in the level's own space
    bool IsDark() const { return cells.empty(); }
    void Shine(Face& face) const;

private:
    const Theme& theme;
    std::map<std::pair<int, int>, std::vector<Lamp>> cells; // all lamps that reach them
};
