#pragma once
#include "engine/drawing/Mesh.h"
#include "engine/drawing/Visible.h"

// The static part of a level: ground, walls, and props that never move. Its object can be moved and turned, but
// not scaled. Each move redraws all shadows over several frames, so it must not move all the time.
class Scenery : public Visible
{
public:
    ~Scenery() override;
    void Show(std::vector<Mesh> squares, MarkMesh marks); // squares of about 16 m, culled separately

private:
    friend class Drawing;
    void OnEnabled() override;
    void OnDisabled() override;
    std::vector<Mesh> squares; // kept to create the graphics resources again, see Drawing::Renew
    MarkMesh marks;
};
