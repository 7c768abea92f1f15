#pragma once
#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Drawn.h"

// A model with its mesh on the graphics card, either from the data (cached for the whole run) or made by the game.
struct ModelShape
{
    ~ModelShape();
    static const ModelShape* Find(std::string_view name); // null and logged once if there is no such model
    static std::shared_ptr<const ModelShape> Make(Mesh mesh);
    static void FreeGraphics(); // frees all meshes on the graphics card; call it before the context is destroyed

    const BuiltModel& built;
    const DrawnMesh& Drawn() const; // uploaded by the first call

private:
    explicit ModelShape(const BuiltModel& built);
    mutable std::unique_ptr<DrawnMesh> drawn;
};
