#include "engine/physics/Collider.h"

#include "engine/physics/GroundShape.h"
#include "engine/physics/Simulation.h"
#include <btBulletDynamicsCommon.h>

Collider::~Collider()
{
    Simulation::Retire(shape);
}

void Collider::OnEnabled()
{
    Simulation::Enter(*this);
}

void Collider::OnDisabled()
{
    Simulation::Leave(*this);
}

Body* Collider::GetBody() const
{
    for (const Object* object = &Owner(); object; object = object->Parent())
        if (Body* body = object->Get<Body>(); body && body->IsRunning())
            return body;
    return nullptr;
}

void Collider::SetTrigger(bool on)
{
    if (std::exchange(trigger, on) == on || !inside)
        return;
    Simulation::Leave(*this);
    Simulation::Enter(*this); // changes its stamp, so everything it overlaps counts as entered
}

void Collider::Ignore(Collider& other)
{
    Simulation::Ignore(*this, other);
}

void Collider::Reshape()
{
    Simulation::Changed(*this, true);
}

constexpr float HullMargin = 0.005f; // metres that Bullet adds around hulls

void BoxCollider::SetBox(Vector3 newCenter, Vector3 newSize)
{
    center = newCenter;
    size = newSize;
    Reshape();
}

SolidShape* BoxCollider::MakeShape(Vector3 scale) const
{
    return new SolidShape(new btBoxShape(Give<btVector3>(glm::abs(size * scale) / 2.f)), center * scale);
}

void SphereCollider::SetSphere(Vector3 newCenter, float newRadius)
{
    center = newCenter;
    radius = newRadius;
    Reshape();
}

static float Largest(Vector3 scale)
{
    const Vector3 size = glm::abs(scale);
    return std::max({size.x, size.y, size.z});
}

SolidShape* SphereCollider::MakeShape(Vector3 scale) const
{
    return new SolidShape(new btSphereShape(radius * Largest(scale)), center * scale);
}

void HullCollider::SetPoints(std::vector<Vector3> newPoints)
{
    points = std::move(newPoints);
    Reshape();
}

SolidShape* HullCollider::MakeShape(Vector3 scale) const
{
    auto* hull = new btConvexHullShape;
    for (const Vector3 point : points)
        hull->addPoint(Give<btVector3>(point * scale), false);
    hull->recalcLocalAabb();
    hull->optimizeConvexHull();
    hull->setMargin(HullMargin);
    return new SolidShape(hull);
}

void MeshCollider::SetTriangles(std::vector<Vector3> newPoints, std::vector<std::uint32_t> newCorners)
{
    points = std::move(newPoints);
    corners = std::move(newCorners);
    Reshape();
}

SolidShape* MeshCollider::MakeShape(Vector3 scale) const
{
    if (GetBody())
        LogError(Owner().Path(), ": a MeshCollider below a Body collides with nothing");
    if (corners.empty())
        return new SolidShape(new btEmptyShape);
    auto* triangles = new btTriangleMesh(true, false);
    triangles->preallocateVertices(int(points.size()));
    triangles->preallocateIndices(int(corners.size()));
    for (const Vector3 point : points)
        triangles->findOrAddVertex(Give<btVector3>(point * scale), false);
    const bool mirrored = scale.x * scale.y * scale.z < 0;
    for (std::size_t i = 0; i + 2 < corners.size(); i += 3)
        triangles->addTriangleIndices(int(corners[i]), int(corners[i + (mirrored ? 2 : 1)]),
                                      int(corners[i + (mirrored ? 1 : 2)]));
    auto* shape = new SolidShape(new GroundShape(triangles));
    shape->triangles = triangles;
    return shape;
}

DESCRIBE(Collider, Component, friction, bounce, trigger, SetTrigger);
DESCRIBE(BoxCollider, Collider, center, size);
DESCRIBE(SphereCollider, Collider, center, radius);
DESCRIBE(HullCollider, Collider, points);
DESCRIBE(MeshCollider, Collider, points, corners);
