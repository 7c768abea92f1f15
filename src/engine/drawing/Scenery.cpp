#include "Scenery.h"
#include "Drawing.h"
#include "engine/core/Object.h"

Scenery::Scenery() = default;
Scenery::~Scenery() = default;

void Scenery::Show(std::vector<Mesh> newSquares, MarkMesh newMarks)
{
    squares = std::move(newSquares);
    marks = std::move(newMarks);
    drawn.reset();
}

void Scenery::OnEnabled()
{
    Drawing::Add(*this);
}
void Scenery::OnDisabled()
{
    Drawing::Remove(*this);
}

DrawnLevel* Scenery::Drawn()
{
    if (!drawn && !squares.empty())
    {
        drawn = std::make_unique<DrawnLevel>(squares, marks);
        squares.clear();
        squares.shrink_to_fit();
        marks = {};
    }
    if (drawn)
    {
        drawn->Place(Owner().World());
        drawn->layers = 1u << Owner().Layer();
    }
    return drawn.get();
}

DESCRIBE(Scenery, Visible);
