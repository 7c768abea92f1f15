#pragma once
#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"
#include "engine/drawing/Visible.h"

struct ModelShape; // what the graphics card holds of a mesh

// Shows a mesh at its object's place.
class Model : public Visible
{
public:
    std::string mesh;        // a model's name, as in data/models
    std::string material;    // shared, by name; empty: the mesh's own colors
    bool castsShadow = true; // onto the ground below
    float spin = 1;          // how fast its saws, keys and barrels turn; 0: they stand still
    float fullSpinAt = 0;    // m/s of the object at which they turn that fast; 0: always

    void SetMesh(std::string_view name) { mesh = name; }
    void SetOwnMesh(Mesh made);     // worked out by the game, for this model alone; its name is the one in `mesh` then
    const Mesh* SharedMesh() const; // none without one
    // None: the mesh's own colors.
    const std::shared_ptr<Material>& SharedMaterial() const;
    void SetSharedMaterial(std::shared_ptr<Material> wanted); // the only one it wears
    Material& OwnMaterial();                                  // a copy for this model alone, made at the first call
    Bounds WorldBounds() const;                               // zero without a mesh

private:
    friend class Drawing;
    void OnEnabled() override;
    void OnDisabled() override;
    const ModelShape* Shape() const;
    const Matrix4* TurnedParts(float seconds); // none: all are at rest
    mutable std::shared_ptr<Material> worn;
    mutable std::string wornName; // the `material` that it came from
    mutable bool own = false;
    mutable const ModelShape* shape = nullptr;
    mutable std::string shapeName; // the `mesh` that it came from
    std::shared_ptr<const ModelShape> made;
    std::vector<Matrix4> parts;
    float turns = 0; // of its moving parts so far, at full speed
    Vector3 wasAt{0, 0, 0};
};
