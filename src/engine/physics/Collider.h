#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;
struct SolidShape; // the simulation's own, as Solid
struct Solid;

// A shape that others meet. It belongs to the nearest body above it; without one it stands still, as the level does.
// Its object's layer says whom it meets. Moving, scaling, switching and new layers may happen at any time.
class Collider : public Component
{
public:
    ~Collider() override;
    float friction = 0.5f; // two that touch multiply theirs
    float bounce = 0;      // the larger of two counts; 1 gives the whole speed back

    Body* GetBody() const;        // none for what stands still
    void SetTrigger(bool on);     // stops nobody, but tells who enters and leaves
    void Ignore(Collider& other); // they pass through each other until one of them is switched off

protected:
    virtual SolidShape* MakeShape(Vector3 scale) const = 0;
    void Reshape(); // after each change of what MakeShape reads
    void OnEnabled() final;
    void OnDisabled() final;
    bool trigger = false;

private:
    friend class Simulation;
    SolidShape* shape = nullptr;
    Solid* solid = nullptr;  // what it is a part of; none for a trigger, or while it is switched off
    std::uint32_t stamp = 0; // another one after each switching on: what was touched before counts as new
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

// The tight skin around some points, for loose things. Cars and walls are boxes: hulls catch on walls.
class HullCollider : public Collider
{
public:
    void SetPoints(std::vector<Vector3> newPoints);

private:
    SolidShape* MakeShape(Vector3 scale) const override;
    std::vector<Vector3> points;
};

// Ground, and only ground: its triangles push along their own faces, and only from the front. It has no body above it.
class MeshCollider : public Collider
{
public:
    void SetTriangles(std::vector<Vector3> newPoints, std::vector<std::uint32_t> newCorners); // clockwise is the front

private:
    SolidShape* MakeShape(Vector3 scale) const override;
    std::vector<Vector3> points;
    std::vector<std::uint32_t> corners; // three a triangle
};
