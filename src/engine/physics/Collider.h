#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;
struct SolidShape;
struct Solid;

// A collision shape. It belongs to the nearest body on its object or above; without one it is static, like the ground.
// Its object's layer decides what it collides with. It can be moved, scaled, switched on and off, and put on another
// layer at any time.
class Collider : public Component
{
public:
    ~Collider() override;
    float friction = 0.5f; // multiplied by the other collider's
    float bounce = 0;      // the larger value of the two colliders counts; 1 keeps the full speed

    Body* GetBody() const;        // null if static
    void SetTrigger(bool on);     // a trigger stops nothing, but reports what enters and leaves it
    void Ignore(Collider& other); // no contacts or trigger events between the two, until one of them is switched off

protected:
    virtual SolidShape* MakeShape(Vector3 scale) const = 0;
    void Reshape(); // call this after changing anything that MakeShape reads
    void OnEnabled() final;
    void OnDisabled() final;
    bool trigger = false;

private:
    friend class Simulation;
    SolidShape* shape = nullptr;
    Solid* solid = nullptr; // the solid it is part of; null for a trigger, and while it is switched off
    // Changes when the collider is switched on, and when it becomes a trigger or solid again. Everything that it
    // overlaps then counts as entered again.
    std::uint32_t stamp = 0;
    std::uint8_t layer = 0;
    bool inside = false, changed = false, reshaped = false;
};

class BoxCollider : public Collider
{
public:
    Vector3 Center() const { return center; }
    Vector3 Size() const { return size; }
    void SetBox(Vector3 newCenter, Vector3 newSize);

private:
    SolidShape* MakeShape(Vector3 scale) const override;
    Vector3 center{0}, size{1};
};

class SphereCollider : public Collider
{
public:
    Vector3 Center() const { return center; }
    float Radius() const { return radius; }
    void SetSphere(Vector3 newCenter, float newRadius);

private:
    SolidShape* MakeShape(Vector3 scale) const override;
    Vector3 center{0};
    float radius = 0.5f;
};

// The convex hull of some points, for loose objects. Use boxes for cars and walls: only boxes slide along a row of
// walls without catching where two of them join.
class HullCollider : public Collider
{
public:
    void SetPoints(std::vector<Vector3> newPoints);

private:
    SolidShape* MakeShape(Vector3 scale) const override;
    std::vector<Vector3> points;
};

// Static ground only: it can't belong to a body. Triangles always push towards their front, and rays only hit that
// side.
class MeshCollider : public Collider
{
public:
    void SetTriangles(std::vector<Vector3> newPoints, std::vector<std::uint32_t> newCorners); // clockwise is the front

private:
    SolidShape* MakeShape(Vector3 scale) const override;
    std::vector<Vector3> points;
    std::vector<std::uint32_t> corners; // indices into `points`, three per triangle
};
