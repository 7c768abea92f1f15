#include "engine/physics/Contact.h"
#include "engine/physics/Simulation.h"
#include <btBulletDynamicsCommon.h>

// Triggers are not in Bullet's world. After each step, each one looks for colliders that it overlaps, and the pairs are
// compared with those of the previous step. Stamps make a collider that was switched off and on count as a new one.

namespace
{
// Metres that a collider must be outside to count as having left. Otherwise it would keep entering while it is right at
// the edge.
constexpr float LeavesAt = 0.02f;
const btVector3 Skin(LeavesAt, LeavesAt, LeavesAt);

struct Overlap
{
    std::uint64_t ages, stamps;
    Ref<Collider> trigger, other;
    bool operator<(const Overlap& than) const { return ages != than.ages ? ages < than.ages : stamps < than.stamps; }
};
std::vector<Overlap> overlaps, before; // sorted

struct Presence // a trigger and its current pose
{
    Collider* collider;
    Body* body;
    btTransform where;
    btVector3 low{0, 0, 0}, high{0, 0, 0};
    LayerMask meets = 0;
};
std::vector<Presence> present;

std::uint64_t Join(std::uint32_t high, std::uint32_t low)
{
    return std::uint64_t(high) << 32 | low;
}

// Most cars are completely inside a checkpoint or well outside. A test in the checkpoint's axes shows that quickly.
float GapTo(const Presence& trigger, const btCollisionShape& other, const btTransform& where)
{
    const btCollisionShape& own = *Simulation::ShapeOf(*trigger.collider)->library;
    if (own.getShapeType() == BOX_SHAPE_PROXYTYPE && other.isConvex())
    {
        const btVector3 half = static_cast<const btBoxShape&>(own).getHalfExtentsWithMargin();
        btVector3 low, high;
        other.getAabb(trigger.where.inverseTimes(where), low, high);
        if (!TestAabbAgainstAabb2(low, high, -half - Skin, half + Skin))
            return 2 * LeavesAt;
        if (TestPointAgainstAabb2(-half, half, low) && TestPointAgainstAabb2(-half, half, high))
            return 0;
    }
    return Simulation::Gap(own, trigger.where, other, where, LeavesAt);
}

void Compare(const Presence& trigger, Collider& other, const Body* otherBody, const btTransform& where)
{
    if ((!trigger.body && !otherBody) || trigger.body == otherBody || !Simulation::CanMeet(*trigger.collider, other))
        return;
    const float gap = GapTo(trigger, *Simulation::ShapeOf(other)->library, where);
    if (gap > LeavesAt)
        return;
    const Overlap pair{Join(PhysicsEvents::Age(*trigger.collider), PhysicsEvents::Age(other)),
                       Join(Simulation::StampOf(*trigger.collider), Simulation::StampOf(other)), trigger.collider,
                       &other};
    if (gap <= 0 || std::binary_search(before.begin(), before.end(), pair))
        overlaps.push_back(pair);
}

// Tests only the nearby colliders of a body, because all walls of a level are one body.
struct PartWalk : btDbvt::ICollide
{
    const Presence& trigger;
    const Solid& solid;
    const btTransform& where;
    PartWalk(const Presence& trigger, const Solid& solid, const btTransform& where)
        : trigger(trigger), solid(solid), where(where)
    {
    }
    void Process(const btDbvtNode* leaf) override
    {
        Compare(trigger, *solid.colliders[std::size_t(leaf->dataAsInt)], solid.body,
                where * solid.compound->getChildTransform(leaf->dataAsInt));
    }
};

struct SolidWalk : btBroadphaseAabbCallback
{
    const Presence& trigger;
    explicit SolidWalk(const Presence& trigger) : trigger(trigger) {}
    bool process(const btBroadphaseProxy* proxy) override
    {
        const auto& object = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
        const Solid& solid = *static_cast<const Solid*>(object.getUserPointer());
        if ((!solid.body && !trigger.body) || !(solid.layers & trigger.meets))
            return true;
        const btTransform& where = object.getWorldTransform();
        if (!solid.body)
        {
            for (Collider* collider : solid.colliders)
                Compare(trigger, *collider, nullptr, where);
            return true;
        }
        btVector3 low, high;
        btTransformAabb(trigger.low, trigger.high, 0, where.inverse(), low, high);
        PartWalk parts(trigger, solid, where);
        const btDbvt& tree = *solid.compound->getDynamicAabbTree();
        tree.collideTV(tree.m_root, btDbvtVolume::FromMM(low, high), parts);
        return true;
    }
};

// Triggers without a body only detect bodies. Few bodies are on the layers that such a trigger meets, and the next
// trigger usually meets the same layers, so the list is cached.
struct BodiesOnLayers
{
    LayerMask layers = 0;
    std::vector<const btDbvtProxy*> boxes; // entries in Bullet's broadphase

    void Ask(SolidWalk& walk)
    {
        const Presence& trigger = walk.trigger;
        if (std::exchange(layers, trigger.meets) != trigger.meets)
        {
            boxes.clear();
            for (const Solid* solid : Simulation::Bodies())
                if (solid->layers & layers)
                    boxes.push_back(static_cast<const btDbvtProxy*>(solid->object->getBroadphaseHandle()));
        }
        const btDbvtVolume around = btDbvtVolume::FromMM(trigger.low, trigger.high);
        for (const btDbvtProxy* box : boxes)
            if (Intersect(box->leaf->volume, around))
                walk.process(box);
    }
} bodies;

void FindPresent()
{
    present.clear();
    for (Collider* collider : Simulation::Triggers())
    {
        if (collider->IsGone())
            continue;
        const SolidShape& shape = *Simulation::ShapeOf(*collider);
        const Quaternion turn = collider->Owner().Rotation();
        const Vector3 middle = collider->Owner().Position() + turn * shape.center;
        Presence& now = present.emplace_back();
        now.collider = collider;
        now.body = collider->GetBody();
        now.meets = Layers::MeetingWith(collider->Owner().Layer());
        now.where = btTransform(btQuaternion(turn.x, turn.y, turn.z, turn.w), Give<btVector3>(middle));
        shape.library->getAabb(now.where, now.low, now.high);
        now.low -= Skin;
        now.high += Skin;
    }
}

// Returns whether both colliders have stayed switched on since the overlap was found.
bool IsUnchanged(const Overlap& pair)
{
    return pair.trigger && pair.other &&
           pair.stamps == Join(Simulation::StampOf(*pair.trigger), Simulation::StampOf(*pair.other)) &&
           pair.trigger->IsRunning() && pair.other->IsRunning();
}

// Notifies the trigger's object and the object of its body, then those of the other collider.
void Notify(const Overlap& pair, unsigned callback)
{
    if (!pair.trigger || !pair.other) // destroyed by an earlier handler
        return;
    const Ref<Body> bodies[] = {pair.trigger->GetBody(), pair.other->GetBody()};
    for (const bool reverse : {false, true})
    {
        const Ref<Collider>&own = reverse ? pair.other : pair.trigger, &other = reverse ? pair.trigger : pair.other;
        const Ref<Body>&ownBody = bodies[reverse], &otherBody = bodies[!reverse];
        for (const bool ofBody : {false, true})
        {
            if (!own || !other)
                return;
            Object* to = !ofBody                                         ? &own->Owner()
                         : ownBody && &ownBody->Owner() != &own->Owner() ? &ownBody->Owner()
                                                                         : nullptr;
            if (to)
                PhysicsEvents::Notify(*to, other->Owner(), callback, Trigger{own.Get(), other.Get(), otherBody.Get()});
        }
    }
}
}

void Simulation::NotifyTriggers()
{
    std::swap(overlaps, before);
    overlaps.clear();
    Sync(); // contact handlers might have moved objects or switched them on or off
    FindPresent();
    bodies.layers = 0;
    bodies.boxes.clear();
    const bool anyMoves = std::ranges::any_of(present, [](const Presence& trigger) { return trigger.body; });
    for (std::size_t i = 0; i < present.size(); ++i)
    {
        const Presence& trigger = present[i];
        SolidWalk walk(trigger);
        if (trigger.body)
            Library().getBroadphase()->aabbTest(trigger.low, trigger.high, walk);
        else
            bodies.Ask(walk);
        for (std::size_t j = i + 1; anyMoves && j < present.size(); ++j)
            if ((trigger.body || present[j].body) &&
                TestAabbAgainstAabb2(trigger.low, trigger.high, present[j].low, present[j].high))
                Compare(trigger, *present[j].collider, present[j].body, present[j].where);
    }
    std::sort(overlaps.begin(), overlaps.end());

    std::size_t old = 0;
    const auto leaveUpTo = [&](const Overlap* next)
    {
        for (; old < before.size() && (!next || before[old] < *next); ++old)
            if (const Overlap& pair = before[old]; IsUnchanged(pair))
                Notify(pair, Callback::TriggerLeft);
    };
    for (const Overlap& pair : overlaps)
    {
        leaveUpTo(&pair);
        if (old < before.size() && !(pair < before[old]))
            ++old;
        else
            Notify(pair, Callback::TriggerEntered);
    }
    leaveUpTo(nullptr);
}
