#pragma once
#include "engine/drawing/Mesh.h"
#include "engine/drawing/Visible.h"

// The part of a level that stands still: ground, walls, and everything beside the road. It casts its shadows once.
// Its object may be turned and moved, but not scaled, and not in every frame.
class Scenery : public Visible
{
public:
    ~Scenery() override;
    void Show(std::vector<Mesh> squares, MarkMesh marks); // squares of some 16 m: what is out of view costs nothing

private:
    friend class Drawing;
    void OnEnabled() override;
    void OnDisabled() override;
    std::vector<Mesh> squares; // kept: a phone may take the graphics card's memory away
    MarkMesh marks;
};
