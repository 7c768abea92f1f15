#pragma once
// Every model's shape, read once and kept for the whole run.
#include "engine/drawing/Drawn.h"
#include "engine/drawing/Recipe.h"

struct ModelShape
{
    Mesh mesh;
    Color paint, accent, accent2;
    std::vector<Mover> movers; // the first one turns part 1
    std::vector<Mark> marks;   // on the ground around it

    const DrawnMesh& Drawn() const; // on the graphics card from the first call on

private:
    mutable std::unique_ptr<DrawnMesh> drawn;
};

class Shapes
{
public:
    static const ModelShape* Find(std::string_view name); // none, and logged once, if there is no such model
    static void LeaveCard();                              // before the context goes
};
