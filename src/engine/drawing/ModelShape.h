#pragma once
#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Drawn.h"

// A model of data/models as the drawing knows it, for the whole run, or one that the game has made.
struct ModelShape
{
    ~ModelShape();
    static const ModelShape* Find(std::string_view name); // none, and logged once, if there is no such model
    static std::shared_ptr<const ModelShape> Make(Mesh mesh);
    static void LeaveCard(); // before the context goes

    const BuiltModel& built;
    const DrawnMesh& Drawn() const; // on the graphics card from the first call on

private:
    explicit ModelShape(const BuiltModel& built);
    mutable std::unique_ptr<DrawnMesh> drawn;
};
