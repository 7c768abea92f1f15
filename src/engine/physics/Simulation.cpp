#include "engine/physics/Simulation.h"

#include "engine/physics/Physics.h"
#include <btBulletDynamicsCommon.h>

namespace
{
// Static and kinematic objects only collide with dynamic bodies, never with each other.
constexpr int BodyGroup = 1, StillGroup = 2;

// Skips sleeping bodies. Bullet would predict their motion, too: over a hundred props in each step.
struct WakefulWorld : btDiscreteDynamicsWorld
{
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;
    void predictUnconstraintMotion(btScalar step) override
    {
        for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i)
            if (btRigidBody& body = *m_nonStaticRigidBodies[i]; !body.isStaticOrKinematicObject() && body.isActive())
            {
                body.applyDamping(step);
                body.predictIntegratedTransform(step, body.getInterpolationWorldTransform());
            }
    }
};

struct LibraryWorld
{
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    WakefulWorld world{&dispatcher, &broadphase, &solver, &configuration};

    LibraryWorld()
    {
        world.setGravity(Give<btVector3>(Physics::Gravity));
        world.setForceUpdateAllAabbs(false); // we call updateSingleAabb for objects that we move
    }
};

std::unique_ptr<LibraryWorld> library;
std::vector<Solid*> bodies;
std::vector<Collider*> triggers;
std::vector<Solid*> grounds;
LayerMask nonGroundLayers = 0;
std::vector<Body*> newBodies; // without a solid yet
std::vector<Collider*> changedColliders;
std::vector<Solid*> changedSolids;
std::vector<std::unique_ptr<SolidShape>> retired;
std::vector<Ref<Object>> moved;
using StampPair = std::pair<std::uint32_t, std::uint32_t>; // the lower stamp first
std::vector<StampPair> ignored;
std::uint32_t lastStamp = 0;

template <class T>
void Drop(std::vector<T>& list, const T& what)
{
    list.erase(std::remove(list.begin(), list.end(), what), list.end());
}

template <class T, class Age>
void InsertByAge(std::vector<T>& list, T what, Age age)
{
    list.insert(std::upper_bound(list.begin(), list.end(), what, [&](T a, T b) { return age(a) < age(b); }), what);
}

void MarkSolid(Solid& solid, bool rebuild)
{
    solid.rebuild |= rebuild;
    if (!solid.listed)
        changedSolids.push_back(&solid);
    solid.listed = true;
}

void NoteLayers(const Solid& solid)
{
    if (std::find(grounds.begin(), grounds.end(), &solid) == grounds.end())
        nonGroundLayers |= solid.layers;
}

// Returns the pose of the collider's object relative to `body`, and its scale. Relative to the world if `body` is null.
Pose PlaceWithin(const Object& object, const Object* body, Vector3& scale)
{
    Pose place;
    scale = Vector3(1);
    for (const Object* o = &object; o != body; o = o->Parent())
    {
        place.position = o->LocalPosition() + o->LocalRotation() * (o->LocalScale() * place.position);
        place.rotation = o->LocalRotation() * place.rotation;
        scale *= o->LocalScale();
    }
    for (const Object* o = body; o; o = o->Parent())
    {
        place.position *= o->LocalScale();
        scale *= o->LocalScale();
    }
    return place;
}

void Place(Solid& solid, const Pose& pose) // teleports it, without changing its velocity
{
    const btTransform transform = ToLibrary(pose * Pose{solid.massCenter});
    solid.rigid->setWorldTransform(transform);
    solid.rigid->setInterpolationWorldTransform(transform);
    solid.rigid->updateInertiaTensor(); // otherwise the next push would turn it about its old axes
    Simulation::Library().updateSingleAabb(solid.rigid);
    solid.rigid->activate(true);
    solid.older = solid.newest = pose;
    solid.hasTarget = solid.isAtRest = false;
}

// Wakes the solid and everything that touches it. Otherwise an object that sleeps on the solid would stay in the air
// when the solid is moved or removed.
void Wake(Solid& solid)
{
    btDispatcher& dispatcher = *Simulation::Library().getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i)
    {
        const btPersistentManifold& touch = *dispatcher.getManifoldByIndexInternal(i);
        if (touch.getBody0() == solid.object || touch.getBody1() == solid.object)
            for (const btCollisionObject* object : {touch.getBody0(), touch.getBody1()})
                object->activate();
    }
    solid.object->activate();
}

// The game might have set only the position or only the rotation. The scene's other value is then just interpolated for
// drawing, so the simulated value is kept.
void TakeWrittenPose(Solid& solid)
{
    const Pose scene = ScenePose(solid);
    if (scene == solid.shown)
        return;
    const Pose pose{scene.position == solid.shown.position ? solid.newest.position : scene.position,
                    scene.rotation == solid.shown.rotation ? solid.newest.rotation : scene.rotation};
    solid.shown = scene;
    Place(solid, pose);
}
}

btTransform ToLibrary(const Pose& pose)
{
    const Quaternion& r = pose.rotation;
    return btTransform(btQuaternion(r.x, r.y, r.z, r.w), Give<btVector3>(pose.position));
}

Pose FromLibrary(const btTransform& transform)
{
    const btQuaternion r = transform.getRotation();
    return {Got(transform.getOrigin()), Quaternion(r.w(), r.x(), r.y(), r.z())};
}

Pose ScenePose(const Solid& solid)
{
    return {solid.owner->Position(), solid.owner->Rotation()};
}

SolidShape::~SolidShape()
{
    delete library;
    delete triangles;
}

Solid::~Solid()
{
    delete object;
    delete compound;
}

btDiscreteDynamicsWorld& Simulation::Library()
{
    if (!library)
    {
        library = std::make_unique<LibraryWorld>();
        CorrectContacts();
    }
    return library->world;
}

const std::vector<Solid*>& Simulation::Bodies()
{
    return bodies;
}

const std::vector<Collider*>& Simulation::Triggers()
{
    return triggers;
}

const std::vector<Solid*>& Simulation::Grounds()
{
    return grounds;
}

LayerMask Simulation::NonGroundLayers()
{
    return nonGroundLayers;
}

Solid* Simulation::Of(const Body& body)
{
    Sync();
    return body.solid;
}

bool Simulation::CanMeet(const Collider& a, const Collider& b)
{
    if (!Layers::Meet(a.layer, b.layer))
        return false;
    return ignored.empty() ||
           std::find(ignored.begin(), ignored.end(), StampPair(std::minmax(a.stamp, b.stamp))) == ignored.end();
}

void Simulation::Ignore(Collider& a, Collider& b)
{
    Sync();
    ignored.emplace_back(std::minmax(a.stamp, b.stamp));
    for (Collider* collider : {&a, &b})
        if (collider->solid)
            MarkSolid(*collider->solid, false);
}

// --- marking changes

void Simulation::Enter(Body& body)
{
    body.Owner().Watch();
    newBodies.push_back(&body);
}

void Simulation::Leave(Body& body)
{
    Drop(newBodies, &body);
    Solid* solid = body.solid;
    if (!solid)
        return;
    body.solid = nullptr;
    for (Collider* collider : solid->colliders)
    {
        collider->solid = nullptr; // the collider is static now, or belongs to a body further up
        Changed(*collider, false);
    }
    Wake(*solid);
    ReleaseJoints(*solid);
    Forget(*solid);
    Library().removeCollisionObject(solid->object);
    Drop(bodies, solid);
    Drop(changedSolids, solid);
    delete solid;
}

void Simulation::Enter(Collider& collider)
{
    collider.Owner().Watch();
    collider.inside = true;
    collider.stamp = ++lastStamp;
    Changed(collider, false);
}

void Simulation::Leave(Collider& collider)
{
    collider.inside = false;
    if (collider.changed)
        Drop(changedColliders, &collider);
    collider.changed = false;
    // These pairs will never match again, because stamps aren't reused, and the list is searched for every pair that
    // could collide.
    std::erase_if(ignored,
                  [stamp = collider.stamp](StampPair pair) { return pair.first == stamp || pair.second == stamp; });
    Drop(triggers, &collider);
    LeaveSolid(collider);
}

void Simulation::LeaveSolid(Collider& collider)
{
    Solid* solid = std::exchange(collider.solid, nullptr);
    if (!solid)
        return;
    Drop(solid->colliders, &collider);
    if (solid->body)
        return MarkSolid(*solid, true);
    Wake(*solid);
    Forget(*solid);
    Library().removeCollisionObject(solid->object);
    Drop(grounds, solid);
    Drop(changedSolids, solid);
    delete solid;
}

void Simulation::Changed(Collider& collider, bool newShape)
{
    collider.reshaped |= newShape;
    if (collider.inside && !std::exchange(collider.changed, true))
        changedColliders.push_back(&collider);
}

void Simulation::Retire(SolidShape* shape)
{
    if (shape)
        retired.emplace_back(shape);
}

// --- applying changes

void Simulation::NoteMoved(Object& object)
{
    bool isUsed = false;
    for (Component* component : object.Components())
        if (Collider* collider = Searching::As<Collider>(component))
        {
            Changed(*collider, false);
            isUsed |= collider->IsRunning();
        }
        else if (Body* body = Searching::As<Body>(component))
        {
            if (body->solid)
                TakeWrittenPose(*body->solid);
            isUsed |= body->IsRunning();
        }
    if (!isUsed) // for example a spoiler that fell off and is back at its car
        object.Unwatch();
}

void Simulation::Sync()
{
    Object::SwapMoved(moved);
    for (const Ref<Object>& object : moved)
        if (object)
            NoteMoved(*object);
    if (newBodies.empty() && changedColliders.empty() && changedSolids.empty())
        return;

    const auto byAge = [](const auto* a, const auto* b) { return PhysicsEvents::Age(*a) < PhysicsEvents::Age(*b); };
    std::sort(newBodies.begin(), newBodies.end(), byAge);
    for (Body* body : newBodies)
        Make(*body);
    newBodies.clear();

    std::sort(changedColliders.begin(), changedColliders.end(), byAge);
    for (Collider* collider : changedColliders)
    {
        collider->changed = false;
        Place(*collider);
    }
    changedColliders.clear();

    std::sort(changedSolids.begin(), changedSolids.end(),
              [](const Solid* a, const Solid* b) { return a->age < b->age; });
    for (Solid* solid : changedSolids)
    {
        if (solid->rebuild)
            Rebuild(*solid);
        Refilter(*solid);
        solid->rebuild = solid->listed = false;
    }
    changedSolids.clear();
    retired.clear();
}

void Simulation::Make(Body& body)
{
    Solid& solid = *new Solid;
    solid.owner = &body.Owner();
    solid.age = PhysicsEvents::Age(body);
    solid.body = &body;
    body.solid = &solid;
    solid.compound = new btCompoundShape;
    solid.object = solid.rigid = new btRigidBody(1, nullptr, solid.compound);
    solid.rigid->setUserPointer(&solid);
    solid.massCenter = MassCenterOf(body);
    solid.shown = ScenePose(solid);
    solid.older = solid.newest = solid.shown;
    Configure(solid);
    ::Place(solid, solid.shown);
    InsertByAge(bodies, &solid, [](const Solid* s) { return s->age; });
    for (Collider* collider : solid.owner->GetAllBelow<Collider>(true))
        Changed(*collider, false);
}

void Simulation::MassMoved(Body& body)
{
    if (body.solid)
        MarkSolid(*body.solid, true);
}

void Simulation::Configure(Solid& solid)
{
    const Body& body = *solid.body;
    btRigidBody& rigid = *solid.rigid;
    if (rigid.isInWorld())
    {
        ReleaseJoints(solid);
        Library().removeRigidBody(&rigid);
    }
    // Mass 0 also marks a body as static. For kinematic ones, setCollisionFlags removes that mark.
    const Vector3 inertia = std::isnan(body.inertia.x) ? Vector3(0.1f) : body.inertia;
    rigid.setMassProps(body.kinematic ? 0 : body.mass,
                       body.kinematic ? btVector3(0, 0, 0) : Give<btVector3>(inertia * body.mass));
    rigid.setCollisionFlags(btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK |
                            (body.kinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0));
    rigid.updateInertiaTensor();
    rigid.setLinearFactor({body.frozen & Body::MoveX ? 0.f : 1.f, body.frozen & Body::MoveY ? 0.f : 1.f,
                           body.frozen & Body::MoveZ ? 0.f : 1.f});
    rigid.setAngularFactor({body.frozen & Body::TurnX ? 0.f : 1.f, body.frozen & Body::TurnY ? 0.f : 1.f,
                            body.frozen & Body::TurnZ ? 0.f : 1.f});
    // Otherwise the body would keep moving along a newly frozen axis.
    rigid.setLinearVelocity(rigid.getLinearVelocity() * rigid.getLinearFactor());
    rigid.setAngularVelocity(rigid.getAngularVelocity() * rigid.getAngularFactor());
    rigid.forceActivationState(body.kinematic || !body.sleeps ? DISABLE_DEACTIVATION : ACTIVE_TAG);
    rigid.setFlags(body.gravity ? rigid.getFlags() & ~BT_DISABLE_WORLD_GRAVITY
                                : rigid.getFlags() | BT_DISABLE_WORLD_GRAVITY);
    Library().addRigidBody(&rigid, body.kinematic ? StillGroup : BodyGroup,
                           body.kinematic ? BodyGroup : BodyGroup | StillGroup);
    if (!body.gravity)
        rigid.setGravity({0, 0, 0});
}

void Simulation::Place(Collider& collider)
{
    Solid* home = nullptr;
    for (const Object* object = &collider.Owner(); object && !home; object = object->Parent())
        if (const Body* body = object->Get<Body>())
            home = body->solid;
    collider.layer = std::uint8_t(collider.Owner().Layer());
    Vector3 scale;
    const Pose place = PlaceWithin(collider.Owner(), home ? home->owner : nullptr, scale);
    const bool reshape = !collider.shape || collider.reshaped || collider.shape->scale != scale;
    if (reshape)
    {
        Retire(collider.shape);
        collider.shape = collider.MakeShape(scale);
        collider.shape->scale = scale;
        collider.shape->library->setUserPointer(&collider);
        collider.reshaped = false;
    }
    const bool replace = reshape || !(place == collider.shape->place);
    collider.shape->place = place;

    const auto colliderAge = [](const Collider* c) { return PhysicsEvents::Age(*c); };
    if (collider.trigger)
    {
        LeaveSolid(collider);
        if (std::find(triggers.begin(), triggers.end(), &collider) == triggers.end())
            InsertByAge(triggers, &collider, colliderAge);
        return;
    }
    if (collider.solid && (home ? collider.solid != home : collider.solid->body != nullptr))
        LeaveSolid(collider);
    if (home)
    {
        if (!collider.solid)
            InsertByAge(home->colliders, &collider, colliderAge);
        MarkSolid(*home, !collider.solid || replace);
        collider.solid = home;
        return;
    }
    if (!collider.solid)
    {
        Solid& alone = *new Solid;
        alone.owner = &collider.Owner();
        alone.age = PhysicsEvents::Age(collider);
        alone.colliders = {&collider};
        alone.layers = 1u << collider.layer;
        alone.object = new btCollisionObject;
        alone.object->setUserPointer(&alone);
        alone.object->setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT |
                                        btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
        alone.object->setCollisionShape(collider.shape->library);
        alone.object->setWorldTransform(ToLibrary(collider.shape->Middle()));
        // Otherwise every sleeping object on this collider would be tested in each step.
        alone.object->forceActivationState(ISLAND_SLEEPING);
        Library().addCollisionObject(alone.object, StillGroup, BodyGroup);
        collider.solid = &alone;
        if (collider.shape->triangles)
            grounds.push_back(&alone);
        NoteLayers(alone);
        return;
    }
    collider.solid->object->setCollisionShape(collider.shape->library);
    collider.solid->object->setWorldTransform(ToLibrary(collider.shape->Middle()));
    MarkSolid(*collider.solid, false);
}

void Simulation::Rebuild(Solid& solid)
{
    if (!solid.colliders.empty())
        GuessMass(solid);
    if (solid.massCenter != MassCenterOf(*solid.body))
    {
        solid.massCenter = MassCenterOf(*solid.body);
        solid.rigid->setWorldTransform(ToLibrary(solid.newest * Pose{solid.massCenter}));
        solid.rigid->setInterpolationWorldTransform(solid.rigid->getWorldTransform());
    }
    btCompoundShape* compound = new btCompoundShape(true, int(solid.colliders.size()));
    for (const Collider* collider : solid.colliders)
        compound->addChildShape(ToLibrary(Pose{-solid.massCenter} * collider->shape->Middle()),
                                collider->shape->library);
    constexpr int many = 16; // bodies with more colliders, such as a level's walls, get a balanced tree
    if (compound->getNumChildShapes() > many)
        compound->getDynamicAabbTree()->optimizeTopDown();
    Library().getPairCache()->cleanProxyFromPairs(solid.rigid->getBroadphaseHandle(), Library().getDispatcher());
    solid.rigid->setCollisionShape(compound);
    delete std::exchange(solid.compound, compound);
}

// Call this after any change of layer, shape, pose or ignored pairs. Otherwise Bullet would keep the old contacts.
void Simulation::Refilter(Solid& solid)
{
    solid.layers = 0;
    for (const Collider* collider : solid.colliders)
        solid.layers |= 1u << collider->layer;
    NoteLayers(solid);
    Wake(solid);
    Library().getPairCache()->cleanProxyFromPairs(solid.object->getBroadphaseHandle(), Library().getDispatcher());
    Library().updateSingleAabb(solid.object);
}

// Computes the centre of mass and the inertia, unless they are set, from the bounding boxes of the colliders. Assumes a
// uniform density.
void Simulation::GuessMass(Solid& solid)
{
    Body& body = *solid.body;
    if (!std::isnan(body.massCenter.x) && !std::isnan(body.inertia.x))
        return;
    struct Part
    {
        Vector3 middle, size;
        float volume;
    };
    std::vector<Part> parts;
    float volume = 0;
    Vector3 center(0), inertia(0);
    for (const Collider* collider : solid.colliders)
    {
        btVector3 low, high;
        collider->shape->library->getAabb(ToLibrary(collider->shape->Middle()), low, high);
        const Vector3 size = Got(high - low);
        parts.push_back({Got((low + high) / 2), size, size.x * size.y * size.z});
        volume += parts.back().volume;
        center += parts.back().middle * parts.back().volume;
    }
    if (std::isnan(body.massCenter.x))
        body.massCenter = center / volume;
    if (!std::isnan(body.inertia.x))
        return;
    for (const Part& part : parts)
    {
        const Vector3 away = part.middle - body.massCenter, square = part.size * part.size / 12.f + away * away;
        inertia += Vector3(square.y + square.z, square.x + square.z, square.x + square.y) * (part.volume / volume);
    }
    body.inertia = inertia;
    Configure(solid);
}

void Simulation::NewWorld()
{
    Sync();
    std::vector<Solid*> all;
    for (int i = Library().getNumCollisionObjects() - 1; i >= 0; --i)
        all.push_back(static_cast<Solid*>(Library().getCollisionObjectArray()[i]->getUserPointer()));
    std::sort(all.begin(), all.end(), [](const Solid* a, const Solid* b) { return a->age < b->age; });
    for (Solid* solid : all)
    {
        ReleaseJoints(*solid);
        Forget(*solid);
        Library().removeCollisionObject(solid->object);
    }
    library.reset();
    nonGroundLayers = 0;
    for (Solid* solid : all)
        NoteLayers(*solid);
    for (Solid* solid : all)
        if (solid->body)
            Configure(*solid);
        else
            Library().addCollisionObject(solid->object, StillGroup, BodyGroup);
}
