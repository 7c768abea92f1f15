#include "engine/physics/Contact.h"

#include "engine/core/Clock.h"
#include "engine/physics/GroundShape.h"
#include "engine/physics/Simulation.h"
#include <btBulletDynamicsCommon.h>
#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionDispatch/btCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>

// Three corrections of the contact normals that Bullet finds:
// - Ground triangles push along their own normal, so hulls don't catch on the seam between two triangles.
// - Boxes that overlap deeply push along the axis on which they met, or fast cars would climb over each other.
// - Boxes that slide along a row of walls aren't stopped where two walls join.

namespace
{
struct Touch // two solids in contact, the older one first
{
    Solid* first;
    Solid* second;
    const btPersistentManifold* points; // a pair of solids can have several manifolds
};
struct Event // collected before the first handler runs, because handlers disable and destroy objects
{
    Ref<Object> first, second;
    Ref<Body> firstBody, secondBody;
    Vector3 velocity; // of the second relative to the first
    std::size_t from, count;
    unsigned callback;
};
std::vector<Touch> found;
std::vector<Touch> touching, before; // one entry per pair
std::vector<Event> events;
std::vector<ContactPoint> points;

bool Older(const Touch& a, const Touch& b)
{
    return a.first->age != b.first->age ? a.first->age < b.first->age : a.second->age < b.second->age;
}

Solid& SolidOf(const btCollisionObject* object)
{
    return *static_cast<Solid*>(object->getUserPointer());
}

Collider& ColliderOf(const btCollisionObjectWrapper& part)
{
    if (void* collider = part.getCollisionShape()->getUserPointer())
        return *static_cast<Collider*>(collider);
    return *SolidOf(part.getCollisionObject()).colliders.front(); // ground triangles have no pointer of their own
}

// Changes a contact so that it pushes along another normal, from b to a. Bullet stores both ends in local space and
// recomputes the distance from them.
void Turn(btManifoldPoint& point, const btCollisionObject& a, const btCollisionObject& b, const btVector3& normal,
          const btVector3& onB, float distance)
{
    point.m_normalWorldOnB = normal;
    point.m_distance1 = distance;
    point.m_positionWorldOnB = onB;
    point.m_positionWorldOnA = onB + normal * distance;
    point.m_localPointA = a.getWorldTransform().invXform(point.m_positionWorldOnA);
    point.m_localPointB = b.getWorldTransform().invXform(point.m_positionWorldOnB);
}

// Returns whether the centre of the part is directly behind this triangle, so the part has sunk into the ground. An
// object that hangs over the edge of the ground isn't behind any triangle, and is allowed to fall.
bool IsSunk(const btCollisionObjectWrapper& part, const btCollisionObjectWrapper& ground)
{
    const auto& triangle = *static_cast<const btTriangleShape*>(ground.getCollisionShape());
    const btVector3 middle = ground.getWorldTransform().invXform(part.getWorldTransform().getOrigin());
    const btVector3* const corners = triangle.m_vertices1;
    btVector3 face;
    triangle.calcNormal(face);
    bool isSunk = face.dot(corners[0] - middle) > 0;
    for (int i = 0; i < 3 && isSunk; ++i)
        isSunk = (corners[(i + 1) % 3] - corners[i]).cross(middle - corners[i]).dot(face) >= 0;
    return isSunk;
}

void PushAlongFace(btManifoldPoint& point, const btCollisionObjectWrapper& a, const btCollisionObjectWrapper& b)
{
    const bool faceOfA = a.getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE;
    const btCollisionObjectWrapper& ground = faceOfA ? a : b;
    const auto& triangle = *static_cast<const btTriangleShape*>(ground.getCollisionShape());
    btVector3 face;
    triangle.calcNormal(face);
    face = ground.getWorldTransform().getBasis() * face;
    const btVector3 corner = ground.getWorldTransform() * triangle.m_vertices1[0];
    btVector3 other = faceOfA ? point.m_positionWorldOnB : point.m_positionWorldOnA;
    const btCollisionObjectWrapper& part = faceOfA ? b : a;
    if (IsSunk(part, ground)) // Bullet has found the part's upper side and would push the part down
    {
        const btTransform& where = part.getWorldTransform();
        const auto& hull = *static_cast<const btConvexShape*>(part.getCollisionShape());
        other = where * hull.localGetSupportingVertex(-face * where.getBasis());
    }
    const float distance = std::max(point.m_distance1, face.dot(other - corner));
    if (faceOfA)
        Turn(point, *a.getCollisionObject(), *b.getCollisionObject(), -face, other, distance);
    else
        Turn(point, *a.getCollisionObject(), *b.getCollisionObject(), face, other - face * distance, distance);
}

btVector3 SpeedOf(const btCollisionObjectWrapper& part)
{
    const btRigidBody* body = btRigidBody::upcast(part.getCollisionObject());
    return body ? body->getLinearVelocity() : btVector3(0, 0, 0);
}

// Returns the direction along this axis that points from b to a.
btVector3 TowardA(const btVector3& axis, const btCollisionObjectWrapper& a, const btCollisionObjectWrapper& b)
{
    const btVector3 between = a.getWorldTransform().getOrigin() - b.getWorldTransform().getOrigin();
    return axis.dot(between) < 0 ? -axis : axis;
}

float HalfAlong(const btCollisionObjectWrapper& box, const btVector3& direction)
{
    const btVector3 half = static_cast<const btBoxShape*>(box.getCollisionShape())->getHalfExtentsWithMargin();
    return (direction * box.getWorldTransform().getBasis()).absolute().dot(half);
}

// Returns by how many metres two boxes overlap along a normal from b to a.
float OverlapAlong(const btVector3& normal, const btCollisionObjectWrapper& a, const btCollisionObjectWrapper& b)
{
    const btVector3 between = a.getWorldTransform().getOrigin() - b.getWorldTransform().getOrigin();
    return HalfAlong(a, normal) + HalfAlong(b, normal) - normal.dot(between);
}

void PushApart(btManifoldPoint& point, const btCollisionObjectWrapper& a, const btCollisionObjectWrapper& b,
               const btVector3& normal, float overlap)
{
    const btVector3 onB = (point.m_positionWorldOnA + point.m_positionWorldOnB + normal * overlap) / 2;
    Turn(point, *a.getCollisionObject(), *b.getCollisionObject(), normal, onB, -overlap);
}

// Within one step, fast boxes can overlap so deeply that Bullet would push them out of the wrong side. Pushes them out
// of the side where they met instead.
void PushAsTheyMet(btManifoldPoint& point, const btCollisionObjectWrapper& a, const btCollisionObjectWrapper& b)
{
    constexpr float deep = 0.1f, slow = 0.5f; // metres; m/s
    if (point.m_distance1 > -deep)
        return;
    const btMatrix3x3 &axesA = a.getWorldTransform().getBasis(), &axesB = b.getWorldTransform().getBasis();
    const btVector3 approach = SpeedOf(b) - SpeedOf(a);
    // `shortest`: seconds since the boxes met, at most one step. `depth`: their overlap in metres.
    float shortest = Clock::Step * 1.05f, depth = 0;
    btVector3 best;
    for (int face = 0; face < 6; ++face)
    {
        const btVector3 normal = TowardA(face < 3 ? axesA.getColumn(face) : axesB.getColumn(face - 3), a, b);
        const float overlap = OverlapAlong(normal, a, b), closing = normal.dot(approach);
        if (closing > slow && overlap / closing < shortest)
        {
            shortest = overlap / closing;
            depth = overlap;
            best = normal;
        }
    }
    if (depth > 0)
        PushApart(point, a, b, best, depth);
}

// Returns whether another box of the same row contains `place`.
bool IsInsideRow(const Solid& row, const btCollisionShape* wall, const btVector3& place)
{
    constexpr float skin = 0.05f; // metres; `place` can be exactly on the outer surface of the row
    const btVector3 within = row.object->getWorldTransform().invXform(place);
    for (int i = 0; i < row.compound->getNumChildShapes(); ++i)
    {
        const btCollisionShape* part = row.compound->getChildShape(i);
        if (part == wall || part->getShapeType() != BOX_SHAPE_PROXYTYPE)
            continue;
        const btVector3 at = row.compound->getChildTransform(i).invXform(within).absolute();
        const btVector3 half = static_cast<const btBoxShape*>(part)->getHalfExtentsWithMargin();
        if (at.x() < half.x() + skin && at.y() < half.y() + skin && at.z() < half.z() + skin)
            return true;
    }
    return false;
}

// A car that is pressed against a row of walls overlaps them slightly. Sliding along the row, it would hit the hidden
// end of each next wall. This pushes it sideways there, like the rest of the row does.
void PushOutOfRow(btManifoldPoint& point, const btCollisionObjectWrapper& a, const btCollisionObjectWrapper& b)
{
    const bool isWallA = a.getCollisionObject()->isStaticOrKinematicObject();
    const btCollisionObjectWrapper& wall = isWallA ? a : b;
    const Solid& row = SolidOf(wall.getCollisionObject());
    if (!wall.getCollisionObject()->isStaticOrKinematicObject() || !row.compound || row.colliders.size() < 2)
        return;
    const btVector3 outward = isWallA ? -point.m_normalWorldOnB : point.m_normalWorldOnB;
    const btVector3& place = isWallA ? point.m_positionWorldOnA : point.m_positionWorldOnB;
    const auto isHiddenEnd = [&](const btVector3& axis) // whether the contact is at an end that the next wall covers
    {
        constexpr float leastAlong = 0.2f; // component of the normal along the axis
        const float along = outward.dot(axis), beyond = 0.1f + std::max(0.f, -point.m_distance1);
        return std::abs(along) >= leastAlong &&
               IsInsideRow(row, wall.getCollisionShape(), place + axis * (along > 0 ? beyond : -beyond));
    };
    const btMatrix3x3& axes = wall.getWorldTransform().getBasis();
    const btVector3 x = axes.getColumn(0), z = axes.getColumn(2);
    const bool isEndOfX = isHiddenEnd(x);
    if (!isEndOfX && !isHiddenEnd(z))
        return;
    constexpr float deepest = 1; // metres
    const btVector3 sideways = TowardA(isEndOfX ? z : x, a, b);
    if (const float overlap = OverlapAlong(sideways, a, b); overlap < deepest)
        PushApart(point, a, b, sideways, overlap);
}

bool ContactAdded(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                  const btCollisionObjectWrapper* b, int, int)
{
    const Collider &first = ColliderOf(*a), &second = ColliderOf(*b);
    point.m_combinedFriction = first.friction * second.friction;
    point.m_combinedRestitution = std::max(first.bounce, second.bounce);
    const int kindA = a->getCollisionShape()->getShapeType(), kindB = b->getCollisionShape()->getShapeType();
    if (kindA == TRIANGLE_SHAPE_PROXYTYPE || kindB == TRIANGLE_SHAPE_PROXYTYPE)
        PushAlongFace(point, *a, *b);
    else if (kindA == BOX_SHAPE_PROXYTYPE && kindB == BOX_SHAPE_PROXYTYPE)
    {
        PushAsTheyMet(point, *a, *b);
        PushOutOfRow(point, *a, *b);
    }
    return true;
}

bool ChildrenMeet(const btCollisionShape* a, const btCollisionShape* b)
{
    const auto *first = static_cast<const Collider*>(a->getUserPointer()),
               *second = static_cast<const Collider*>(b->getUserPointer());
    // Whole compounds have no collider; their children are tested next.
    return !first || !second || Simulation::CanMeet(*first, *second);
}

// Returns whether `other` is clear of every wall, although it overlaps the bounding box of the row. This is the usual
// case for cars, because that box contains the whole level. One lookup in the walls' tree is faster than Bullet's
// comparison with the tree of the car's parts.
bool IsFarFromRow(const btBroadphasePair& pair, const btBroadphaseProxy& row, const btBroadphaseProxy& other)
{
    const auto& object = *static_cast<const btCollisionObject*>(row.m_clientObject);
    const btCompoundShape* const walls = SolidOf(&object).compound;
    const btTransform& where = object.getWorldTransform();
    if (!walls || !object.isStaticOrKinematicObject() || !(where.getBasis() == btMatrix3x3::getIdentity()))
        return false;
    static btManifoldArray touches; // if there are contacts from the last step, Bullet must still end them
    touches.resizeNoInitialize(0);
    if (pair.m_algorithm)
        pair.m_algorithm->getAllContactManifolds(touches);
    if (touches.size() > 0)
        return false;
    struct Any : btDbvt::ICollide
    {
        bool found = false;
        void Process(const btDbvtNode*) override { found = true; }
    } any;
    const btDbvt& tree = *walls->getDynamicAabbTree();
    const btVector3& middle = where.getOrigin();
    tree.collideTV(tree.m_root, btDbvtVolume::FromMM(other.m_aabbMin - middle, other.m_aabbMax - middle), any);
    return !any.found;
}

// Returns whether `other` is inside the bounding box of the ground, but no part of its hull is near a triangle. This is
// the usual case for driving cars, whose wheels are rays and not part of the hull.
bool IsAboveGround(const btBroadphasePair& pair, const btBroadphaseProxy& ground, const btBroadphaseProxy& other)
{
    const auto &object = *static_cast<const btCollisionObject*>(ground.m_clientObject),
               &hull = *static_cast<const btCollisionObject*>(other.m_clientObject);
    if (object.getCollisionShape()->getShapeType() != TRIANGLE_MESH_SHAPE_PROXYTYPE || !pair.m_algorithm ||
        !(object.getWorldTransform() == btTransform::getIdentity()) ||
        !TestPointAgainstAabb2(ground.m_aabbMin, ground.m_aabbMax, other.m_aabbMin) ||
        !TestPointAgainstAabb2(ground.m_aabbMin, ground.m_aabbMax, other.m_aabbMax))
        return false;
    static btManifoldArray touches; // Bullet adds one per part of the hull when it first tests them
    touches.resizeNoInitialize(0);
    pair.m_algorithm->getAllContactManifolds(touches);
    if (touches.size() != SolidOf(&hull).compound->getNumChildShapes())
        return false;
    for (int i = 0; i < touches.size(); ++i)
        if (touches[i]->getNumContacts() > 0)
            return false;
    const auto& shape = static_cast<const GroundShape&>(*object.getCollisionShape());
    const btVector3 margin(shape.getMargin(), shape.getMargin(), shape.getMargin());
    return !shape.HasNear(other.m_aabbMin - margin, other.m_aabbMax + margin);
}

void BodiesMeet(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info)
{
    const btBroadphaseProxy &a = *pair.m_pProxy0, &b = *pair.m_pProxy1;
    const auto sleeps = [](const btBroadphaseProxy& proxy)
    { return !static_cast<const btCollisionObject*>(proxy.m_clientObject)->isActive(); };
    if ((sleeps(a) && sleeps(b)) || IsFarFromRow(pair, a, b) || IsFarFromRow(pair, b, a) || IsAboveGround(pair, a, b) ||
        IsAboveGround(pair, b, a))
        return;
    btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}

// For ground, `child` is the index of a triangle.
Collider& ColliderAt(const Solid& solid, int child)
{
    return *solid.colliders[solid.body ? std::size_t(child) : 0];
}

// A stable sort. These lists are short, and std::stable_sort would allocate memory in each step.
template <class Place, class Less>
void Sort(Place first, Place last, Less less)
{
    for (Place next = first; next != last; ++next)
        std::rotate(std::upper_bound(first, next, *next, less), next, next + 1);
}

// Adds the contact points from the first solid's point of view, strongest impulse first: where two walls join, the
// first point that Bullet finds can have a skewed normal.
void CollectPoints(std::span<const Touch> touches)
{
    const std::size_t from = points.size();
    for (const Touch& touch : touches)
    {
        const bool swapped = touch.points->getBody0() != touch.first->object;
        for (int i = 0; i < touch.points->getNumContacts(); ++i)
        {
            const btManifoldPoint& point = touch.points->getContactPoint(i);
            points.push_back({&ColliderAt(*touch.first, swapped ? point.m_index1 : point.m_index0),
                              &ColliderAt(*touch.second, swapped ? point.m_index0 : point.m_index1),
                              Got((point.m_positionWorldOnA + point.m_positionWorldOnB) / 2),
                              Got(point.m_normalWorldOnB) * (swapped ? -1.f : 1.f), point.m_appliedImpulse});
        }
    }
    Sort(points.begin() + std::ptrdiff_t(from), points.end(),
         [](const ContactPoint& a, const ContactPoint& b) { return a.impulse > b.impulse; });
}

void Collect(unsigned callback, const Touch& pair, std::span<const Touch> touches)
{
    if (!PhysicsEvents::HasCallback(*pair.first->owner, callback) &&
        !PhysicsEvents::HasCallback(*pair.second->owner, callback))
        return;
    const std::size_t from = points.size();
    CollectPoints(touches);
    events.push_back({pair.first->owner, pair.second->owner, pair.first->body, pair.second->body,
                      pair.second->velocityBefore - pair.first->velocityBefore, from, points.size() - from, callback});
}

bool IsHit(std::span<const Touch> touches)
{
    for (const Touch& touch : touches)
        for (int i = 0; i < touch.points->getNumContacts(); ++i)
        {
            // Bullet brakes shapes slightly before they overlap, so any contact that pushes counts, too.
            const btManifoldPoint& point = touch.points->getContactPoint(i);
            if (point.getDistance() <= 0 || point.m_appliedImpulse > 0)
                return true;
        }
    return false;
}

void Find(btDispatcher& dispatcher)
{
    found.clear();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i)
    {
        const btPersistentManifold& points = *dispatcher.getManifoldByIndexInternal(i);
        if (points.getNumContacts() == 0)
            continue;
        Solid &a = SolidOf(points.getBody0()), &b = SolidOf(points.getBody1());
        if (!a.object->isStaticOrKinematicObject() || !b.object->isStaticOrKinematicObject())
            found.push_back(a.age < b.age ? Touch{&a, &b, &points} : Touch{&b, &a, &points});
    }
    Sort(found.begin(), found.end(), Older);
}

void Notify(const Event& event)
{
    Object *first = event.first.Get(), *second = event.second.Get();
    if (!first || !second)
        return;
    const std::span<ContactPoint> hit(points.data() + event.from, event.count);
    PhysicsEvents::Notify(*first, *second, event.callback,
                          Contact{*second, event.secondBody.Get(), event.velocity, hit});
    for (ContactPoint& point : hit)
    {
        std::swap(point.own, point.other);
        point.normal = -point.normal;
    }
    PhysicsEvents::Notify(*second, *first, event.callback,
                          Contact{*first, event.firstBody.Get(), -event.velocity, hit});
}
}

void Simulation::CorrectContacts()
{
    static_cast<btCollisionDispatcher*>(Library().getDispatcher())->setNearCallback(BodiesMeet);
    gContactAddedCallback = ContactAdded;
    gCompoundChildShapePairCallback = ChildrenMeet;
    gCompoundCompoundChildShapePairCallback = ChildrenMeet; // Bullet uses another callback for two compounds
}

void Simulation::NotifyContacts()
{
    Find(*Library().getDispatcher());
    std::swap(touching, before);
    touching.clear();
    events.clear();
    points.clear();
    std::size_t old = 0;
    const auto endOlderThan = [&](const Touch* next)
    {
        for (; old < before.size() && (!next || Older(before[old], *next)); ++old)
            Collect(Callback::ContactEnded, before[old], {});
    };
    for (std::size_t from = 0, to; from < found.size(); from = to)
    {
        const Touch& pair = found[from];
        for (to = from + 1; to < found.size() && !Older(pair, found[to]); ++to)
            ;
        const std::span<const Touch> touches(&pair, to - from);
        endOlderThan(&pair);
        const bool stays = old < before.size() && !Older(pair, before[old]);
        old += stays;
        if (!stays && !IsHit(touches))
            continue;
        touching.push_back(pair);
        Collect(stays ? Callback::ContactStays : Callback::ContactBegan, pair, touches);
    }
    endOlderThan(nullptr);
    for (const Event& event : events)
        Notify(event);
}

void Simulation::Forget(const Solid& solid)
{
    std::erase_if(touching, [&](const Touch& touch) { return touch.first == &solid || touch.second == &solid; });
}
