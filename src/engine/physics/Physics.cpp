#include "engine/physics/Physics.h"

#include "engine/physics/GroundShape.h"
#include "engine/physics/Simulation.h"
#include <btBulletDynamicsCommon.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <BulletCollision/NarrowPhaseCollision/btSubSimplexConvexCast.h>

// Bullet's ray test only knows one layer per body and is off by centimetres on large boxes. So only its broadphase is
// used, and each collider is tested here.

namespace
{
btTransform WhereIs(const Solid& solid, std::size_t child)
{
    const btTransform& whole = solid.object->getWorldTransform();
    return solid.body ? whole * solid.compound->getChildTransform(int(child)) : whole;
}

struct FaceHit : btTriangleRaycastCallback
{
    btVector3 normal{0, 0, 0};
    FaceHit(const btVector3& from, const btVector3& to) : btTriangleRaycastCallback(from, to, kF_FilterBackfaces) {}
    btScalar reportHit(const btVector3& localNormal, btScalar fraction, int, int) override
    {
        normal = localNormal;
        return fraction;
    }
};

// The Meet functions work in the shape's local space. They return where the line from `from` to `to` hits the shape, as
// a fraction of its length, or 1 if it misses.
float MeetBox(const btBoxShape& box, const btVector3& from, const btVector3& way, btVector3& normal)
{
    const btVector3 half = box.getHalfExtentsWithMargin();
    float enter = -1, leave = 1;
    for (int i = 0; i < 3; ++i)
    {
        if (std::abs(way[i]) < 1e-9f)
        {
            if (std::abs(from[i]) > half[i])
                return 1;
            continue;
        }
        const float side = way[i] > 0 ? -1.f : 1.f;
        const float near = (side * half[i] - from[i]) / way[i], far = (-side * half[i] - from[i]) / way[i];
        if (near > enter)
        {
            enter = near;
            normal.setZero();
            normal[i] = side;
        }
        leave = std::min(leave, far);
    }
    return enter < 0 || enter > leave ? 1 : enter; // enter < 0: the ray starts inside the box or leads away from it
}

float MeetRound(const btConvexShape& shape, const btVector3& from, const btVector3& to, btVector3& normal)
{
    btSphereShape point(0);
    btVoronoiSimplexSolver simplex;
    btSubsimplexConvexCast caster(&point, &shape, &simplex);
    btConvexCast::CastResult result;
    result.m_fraction = 1;
    btTransform start(btQuaternion::getIdentity(), from), end(btQuaternion::getIdentity(), to);
    if (!caster.calcTimeOfImpact(start, end, btTransform::getIdentity(), btTransform::getIdentity(), result) ||
        result.m_normal.length2() < 0.0001f || result.m_fraction <= 0)
        return 1;
    normal = result.m_normal.normalized();
    return result.m_fraction;
}

float Meet(btCollisionShape& shape, const btVector3& from, const btVector3& to, btVector3& normal)
{
    switch (shape.getShapeType())
    {
    case BOX_SHAPE_PROXYTYPE:
        return MeetBox(static_cast<btBoxShape&>(shape), from, to - from, normal);
    case TRIANGLE_MESH_SHAPE_PROXYTYPE:
    {
        FaceHit hit(from, to);
        static_cast<GroundShape&>(shape).Ray(hit, from, to);
        normal = hit.normal;
        return hit.m_hitFraction;
    }
    default:
        return shape.isConvex() ? MeetRound(static_cast<btConvexShape&>(shape), from, to, normal) : 1;
    }
}

struct RayWalk : btBroadphaseRayCallback
{
    btVector3 from, to;
    LayerMask layers;
    float nearest = 1;
    btVector3 normal{0, 0, 0};
    Collider* collider = nullptr;

    RayWalk(const btVector3& from, const btVector3& direction, float length, LayerMask layers)
        : from(from), to(from + direction * length), layers(layers)
    {
        for (int i = 0; i < 3; ++i)
        {
            m_rayDirectionInverse[i] = direction[i] == 0 ? btScalar(BT_LARGE_FLOAT) : 1 / direction[i];
            m_signs[i] = m_rayDirectionInverse[i] < 0;
        }
        m_lambda_max = length;
    }

    bool process(const btBroadphaseProxy* proxy) override
    {
        Ask(*static_cast<const Solid*>(static_cast<const btCollisionObject*>(proxy->m_clientObject)->getUserPointer()));
        return true;
    }

    void AskGrounds() // faster than the search through all bodies
    {
        btVector3 low = from, high = from;
        low.setMin(to);
        high.setMax(to);
        for (const Solid* ground : Simulation::Grounds())
            if (const btBroadphaseProxy& box = *ground->object->getBroadphaseHandle();
                TestAabbAgainstAabb2(low, high, box.m_aabbMin, box.m_aabbMax))
                Ask(*ground);
    }

    void Ask(const Solid& solid)
    {
        if (!(solid.layers & layers))
            return;
        for (std::size_t i = 0; i < solid.colliders.size(); ++i)
        {
            Collider& candidate = *solid.colliders[i];
            if (!(layers >> candidate.Owner().Layer() & 1) || candidate.IsGone())
                continue;
            const btTransform where = WhereIs(solid, i);
            btVector3 found;
            const float share =
                Meet(*Simulation::ShapeOf(candidate)->library, where.invXform(from), where.invXform(to), found);
            if (share >= nearest)
                continue;
            nearest = share;
            normal = where.getBasis() * found;
            collider = &candidate;
        }
    }
};

struct SphereWalk : btBroadphaseAabbCallback
{
    btSphereShape sphere;
    btTransform where;
    LayerMask layers;
    std::vector<Collider*> found;

    SphereWalk(const btVector3& center, float radius, LayerMask layers)
        : sphere(radius), where(btQuaternion::getIdentity(), center), layers(layers)
    {
    }

    bool process(const btBroadphaseProxy* proxy) override
    {
        const Solid& solid =
            *static_cast<const Solid*>(static_cast<const btCollisionObject*>(proxy->m_clientObject)->getUserPointer());
        if (!(solid.layers & layers))
            return true;
        for (std::size_t i = 0; i < solid.colliders.size(); ++i)
        {
            Collider& candidate = *solid.colliders[i];
            if (layers >> candidate.Owner().Layer() & 1 && !candidate.IsGone() &&
                Simulation::Gap(sphere, where, *Simulation::ShapeOf(candidate)->library, WhereIs(solid, i), 0) <= 0)
                found.push_back(&candidate);
        }
        return true;
    }
};

float ConvexGap(const btConvexShape& a, const btTransform& whereA, const btConvexShape& b, const btTransform& whereB)
{
    btGjkEpaSolver2::sResults result;
    const btVector3 guess = whereA.getOrigin() - whereB.getOrigin();
    if (!btGjkEpaSolver2::Distance(&a, whereA, &b, whereB, guess, result))
        return 0;
    return result.distance - a.getMargin() - b.getMargin(); // Bullet measures the shapes without their margins
}

struct FaceGap : btTriangleCallback
{
    const btConvexShape& shape;
    const btTransform &where, &ground;
    float gap = 1e9f;
    FaceGap(const btConvexShape& shape, const btTransform& where, const btTransform& ground)
        : shape(shape), where(where), ground(ground)
    {
    }
    void processTriangle(btVector3* corners, int, int) override
    {
        btTriangleShape triangle(corners[0], corners[1], corners[2]);
        triangle.setMargin(0);
        gap = std::min(gap, ConvexGap(shape, where, triangle, ground));
    }
};
}

float Simulation::Gap(const btCollisionShape& a, const btTransform& whereA, const btCollisionShape& b,
                      const btTransform& whereB, float range)
{
    if (!a.isConvex())
        return b.isConvex() ? Gap(b, whereB, a, whereA, range) : 1e9f;
    const auto& shape = static_cast<const btConvexShape&>(a);
    if (b.isConvex())
        return ConvexGap(shape, whereA, static_cast<const btConvexShape&>(b), whereB);
    if (b.getShapeType() != TRIANGLE_MESH_SHAPE_PROXYTYPE)
        return 1e9f;
    btVector3 low, high;
    shape.getAabb(whereB.inverseTimes(whereA), low, high);
    const btVector3 more(range, range, range);
    FaceGap faces(shape, whereA, whereB);
    static_cast<const GroundShape&>(b).processAllTriangles(&faces, low - more, high + more);
    return faces.gap;
}

bool Simulation::LedThroughGround(Vector3 from, Vector3 to, const Collider& what, Vector3& place, Vector3& normal)
{
    for (const Solid* ground : Grounds())
    {
        if (!CanMeet(*ground->colliders.front(), what))
            continue;
        const btTransform where = WhereIs(*ground, 0);
        btVector3 face;
        const float share = Meet(*ground->object->getCollisionShape(), where.invXform(Give<btVector3>(from)),
                                 where.invXform(Give<btVector3>(to)), face);
        if (share >= 1)
            continue;
        place = Lerp(from, to, share);
        normal = Normalized(Got(where.getBasis() * face));
        return true;
    }
    return false;
}

bool Physics::Ray(Vector3 from, Vector3 direction, float length, LayerMask layers, RayHit& nearest)
{
    direction = Normalized(direction);
    if (direction == Vector3(0) || length <= 0)
        return false;
    Simulation::Sync();
    RayWalk walk(Give<btVector3>(from), Give<btVector3>(direction), length, layers);
    if (layers & Simulation::NonGroundLayers())
        Simulation::Library().getBroadphase()->rayTest(walk.from, walk.to, walk);
    else
        walk.AskGrounds();
    if (!walk.collider)
        return false;
    const float distance = walk.nearest * length;
    nearest = {distance, from + direction * distance, Got(walk.normal), walk.collider};
    return true;
}

std::vector<Collider*> Physics::Sphere(Vector3 center, float radius, LayerMask layers)
{
    Simulation::Sync();
    const btVector3 middle = Give<btVector3>(center), reach(radius, radius, radius);
    SphereWalk walk(middle, radius, layers);
    Simulation::Library().getBroadphase()->aabbTest(middle - reach, middle + reach, walk);
    std::sort(walk.found.begin(), walk.found.end(),
              [](const Collider* a, const Collider* b) { return PhysicsEvents::Age(*a) < PhysicsEvents::Age(*b); });
    return std::move(walk.found);
}

void Physics::PutToSleep(const Body& body)
{
    constexpr int steps = 4; // enough for the neighbouring objects and their contacts to be added
    if (Solid* solid = Simulation::Of(body); solid && !body.IsKinematic())
        solid->settling = steps;
}

void Physics::NewWorld()
{
    Simulation::NewWorld();
}
