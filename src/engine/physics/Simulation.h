#pragma once
// Internals of the physics components, for this folder only. Changes in the scene are only marked. Sync applies them
// before a step, a query and any access to a body, so the order of components and callbacks doesn't matter.
#include "engine/core/Layers.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

class btCollisionObject;
class btCollisionShape;
class btCompoundShape;
class btDiscreteDynamicsWorld;
class btRigidBody;
class btStridingMeshInterface;
class btTransform;

struct Pose
{
    Vector3 position{0};
    Quaternion rotation = NoTurn;
    bool operator==(const Pose& other) const { return position == other.position && rotation == other.rotation; }
    Pose operator*(const Pose& inner) const
    {
        return {position + rotation * inner.position, rotation * inner.rotation};
    }
};

struct SolidShape // a collider's shape, for one scale
{
    btCollisionShape* library;
    btStridingMeshInterface* triangles = nullptr; // ground only: the triangles that `library` uses
    Vector3 center{0};                            // relative to the collider's object, in its axes
    Vector3 scale{1};
    // Pose of the collider's object, relative to the body's object, or in world space if there is no body.
    Pose place;

    explicit SolidShape(btCollisionShape* library, Vector3 center = Vector3(0)) : library(library), center(center) {}
    SolidShape(const SolidShape&) = delete;
    ~SolidShape();
    Pose Middle() const { return place * Pose{center}; }
};

struct Solid // a body with all its colliders, or a single static collider
{
    Object* owner = nullptr;
    std::uint32_t age = 0;
    std::vector<Collider*> colliders; // by age, like the children of `compound`
    btCollisionObject* object = nullptr;
    LayerMask layers = 0;                 // of all its colliders
    bool rebuild = false, listed = false; // work left for Sync

    // Bodies only:
    Body* body = nullptr;
    btRigidBody* rigid = nullptr; // same as `object`
    btCompoundShape* compound = nullptr;
    Pose older, newest; // of the owner, after the last two steps
    Pose shown;         // last pose written to the scene; if the object has another one, the game has moved it
    Vector3 massCenter{0};
    Vector3 velocityBefore{0}; // m/s, before the collisions of the last step
    Pose target;               // set by MoveTo
    bool hasTarget = false;
    bool isAtRest = false; // asleep and drawn at its final pose, so steps skip it: true for most props of a level
    int settling = 0;      // remaining steps in which PutToSleep keeps it asleep

    ~Solid();
};

btTransform ToLibrary(const Pose& pose);
Pose FromLibrary(const btTransform& transform);
Pose ScenePose(const Solid& solid);

// Gives the physics code access to private members of components.
class PhysicsEvents
{
public:
    static std::uint32_t Age(const Component& component) { return component.age; }
    static bool HasCallback(const Object& object, unsigned callback); // whether a component overrides it

    // Calls all components of the object, even those that are off, as long as both objects exist and are active.
    static void Notify(Object& to, const Object& about, unsigned callback, const Contact& hit);
    static void Notify(Object& to, const Object& about, unsigned callback, const Trigger& entry);

private:
    template <class Event>
    static void NotifyAll(Object& to, const Object& about, unsigned callback, const Event& event);
    static void Call(Component& component, unsigned callback, const Contact& hit);
    static void Call(Component& component, unsigned callback, const Trigger& entry);
};

class Simulation
{
public:
    static btDiscreteDynamicsWorld& Library();
    static void Sync();
    static void NewWorld();

    static void Enter(Body& body);
    static void Leave(Body& body);
    static void Enter(Collider& collider);
    static void Leave(Collider& collider);
    static void Changed(Collider& collider, bool newShape);
    static void Retire(SolidShape* shape); // freed when Bullet no longer uses it
    static void Ignore(Collider& a, Collider& b);
    static bool CanMeet(const Collider& a, const Collider& b); // checks layers and ignored pairs
    static Solid* Of(const Body& body);                        // calls Sync; null while the body is switched off
    static void MassMoved(Body& body);
    static void Configure(Solid& solid);             // applies mass, inertia, gravity, frozen axes and kinematic
    static const std::vector<Solid*>& Bodies();      // by age
    static const std::vector<Collider*>& Triggers(); // by age
    static const std::vector<Solid*>& Grounds();     // mesh colliders
    static LayerMask NonGroundLayers();              // all layers of solids other than ground since the last NewWorld
    static SolidShape* ShapeOf(const Collider& collider) { return collider.shape; }
    static Solid* SolidOf(const Collider& collider) { return collider.solid; }
    static std::uint32_t StampOf(const Collider& collider) { return collider.stamp; }

    // Steps.cpp
    static void Step();
    static void ShowNewest();      // before OnStep: shows the latest simulated poses
    static void Show(float share); // before OnFrame: interpolates between the last two steps

    // Physics.cpp: the distance between two shapes, 0 or less if they overlap. Only exact up to `range`.
    static float Gap(const btCollisionShape& a, const btTransform& whereA, const btCollisionShape& b,
                     const btTransform& whereB, float range);

    // Physics.cpp: whether the line from `from` to `to` leads down through the ground, and where.
    static bool LedThroughGround(Vector3 from, Vector3 to, const Collider& what, Vector3& place, Vector3& normal);

    // Contacts.cpp
    static void CorrectContacts(); // installs our own contact normals and friction in Bullet
    static void NotifyContacts();
    static void Forget(const Solid& solid);
    // Triggers.cpp
    static void NotifyTriggers();
    // Joint.cpp
    static void HoldJoints();
    static void NotifyBrokenJoints();
    static void ReleaseJoints(const Solid& solid); // HoldJoints restores them in the next step

private:
    static Vector3 MassCenterOf(const Body& body)
    {
        return std::isnan(body.massCenter.x) ? Vector3(0) : body.massCenter;
    }
    static void NoteMoved(Object& object);
    static void Make(Body& body);
    static void Place(Collider& collider);
    static void LeaveSolid(Collider& collider);
    static void RemoveGone();
    static void BeforeStep(Solid& solid);
    static void AfterStep(Solid& solid);
    static void KeepAboveGround(const Solid& solid, Pose& now);
    static void GuessMass(Solid& solid);
    static void Rebuild(Solid& solid);
    static void Refilter(Solid& solid);
};

// Convert between our vectors and Bullet's, without including its headers here.
template <class To>
To Give(Vector3 v)
{
    return To(v.x, v.y, v.z);
}
template <class From>
Vector3 Got(const From& v)
{
    return {v.x(), v.y(), v.z()};
}
