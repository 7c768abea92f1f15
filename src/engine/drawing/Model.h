#pragma once
#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"
#include "engine/drawing/Visible.h"

struct ModelShape;

// Draws a mesh with its object's transform.
class Model : public Visible
{
public:
    std::string mesh;        // name of a model in data/models, or of a decal
    std::string material;    // name of a shared material; empty: the mesh's own colors
    bool castsShadow = true; // on the ground; at high quality also on models
    float spin = 1;          // speed of rotating parts such as saws, relative to data/models; 0: they stand still
    float fullSpinAt = 0;    // speed of the object in m/s at which parts turn at `spin`; 0: they always do

    void SetMesh(std::string_view name) { mesh = name; }
    // Sets a mesh that the game generated for this model alone. `mesh` becomes its name.
    void SetOwnMesh(Mesh made);
    const Mesh* SharedMesh() const; // null if there is none
    // Returns the material in use, which is the model's copy after OwnMaterial. Null if `material` is empty or unknown
    // and there is no such copy.
    const std::shared_ptr<Material>& SharedMaterial() const;
    void SetSharedMaterial(std::shared_ptr<Material> wanted);
    Material& OwnMaterial();    // a copy for this model alone, created by the first call
    Bounds WorldBounds() const; // without a mesh: no size, at the object's position

private:
    friend class Drawing;
    void OnEnabled() override;
    void OnDisabled() override;
    const ModelShape* Shape() const;
    const Matrix4* TurnedParts(float seconds); // null: all parts are at rest
    mutable std::shared_ptr<Material> worn;
    mutable std::string wornName; // value of `material` when `worn` was found
    mutable bool own = false;
    mutable const ModelShape* shape = nullptr;
    mutable std::string shapeName; // value of `mesh` when `shape` was found
    std::shared_ptr<const ModelShape> made;
    std::vector<Matrix4> parts;
    float turns = 0; // how far the parts have turned, in seconds at full speed
    Vector3 wasAt{0, 0, 0};
};
