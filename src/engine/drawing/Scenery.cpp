#include "Scenery.h"
#include "Drawing.h"

Scenery::~Scenery()
{
    Drawing::Forget(*this);
}

void Scenery::Show(std::vector<Mesh> newSquares, MarkMesh newMarks)
{
    Drawing::Forget(*this);
    squares = std::move(newSquares);
    marks = std::move(newMarks);
}

void Scenery::OnEnabled()
{
    Drawing::Add(*this);
}
void Scenery::OnDisabled()
{
    Drawing::Remove(*this);
}

DESCRIBE(Scenery, Visible);
