#pragma once
#include "engine/drawing/Mesh.h"
#include "engine/drawing/Visible.h"

// The static part of a level: ground, walls, and everything beside the road. Its shadows are only drawn once, so its
// object must not move in every frame. It can be moved and turned, but not scaled.
class Scenery : public Visible
{
public:
    ~Scenery() override;
    void Show(std::vector<Mesh> squares, MarkMesh marks); // squares of about 16 m, culled separately

private:
    friend class Drawing;
    void OnEnabled() override;
    void OnDisabled() override;
    std::vector<Mesh> squares; // kept, because a phone may discard the graphics card's memory
    MarkMesh marks;
};
