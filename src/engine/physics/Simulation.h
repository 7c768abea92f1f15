#pragma once
// What stands behind the components of this folder; only its sources include this page.
// The scene tells, the library follows late: whatever changes is only marked, and Sync applies all marks before a step,
// a question, or any read or write of a body. So the order of components and callbacks never matters.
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

struct SolidShape // a collider's shape, at the scale it was made for
{
    btCollisionShape* library;
    btStridingMeshInterface* triangles = nullptr; // which the library reads from, of ground only
    Vector3 center{0};                            // from the collider's object, in its axes
    Vector3 scale{1};
    Pose place; // of the collider's object: within the body's object, or in the world when it stands alone

    explicit SolidShape(btCollisionShape* library, Vector3 center = Vector3(0)) : library(library), center(center) {}
    SolidShape(const SolidShape&) = delete;
    ~SolidShape();
    Pose Middle() const { return place * Pose{center}; }
};

struct Solid // a body with all its colliders, or one collider that stands alone
{
    Object* owner = nullptr;
    std::uint32_t age = 0;
    std::vector<Collider*> colliders; // by age, in the order of the library's children
    btCollisionObject* object = nullptr;
    LayerMask layers = 0;                 // of all its colliders
    bool rebuild = false, listed = false; // what Sync still has to do

    // Of a body:
    Body* body = nullptr;
    btRigidBody* rigid = nullptr; // the same as object
    btCompoundShape* compound = nullptr;
    Pose older, newest; // the last two simulated places of the owner
    Pose shown;         // as the scene has it; whatever differs was written by the game
    Vector3 massCenter{0};
    Vector3 velocityBefore{0}; // the last step
    Pose target;               // that a kinematic one was told to reach
    bool hasTarget = false;
    bool lies = false; // asleep, and shown where it lies: most props of a level, in every step
    int settling = 0;  // steps for which one that was placed at rest is held asleep

    ~Solid();
};

btTransform ToLibrary(const Pose& pose);
Pose FromLibrary(const btTransform& transform);
Pose ScenePose(const Solid& solid);

// The door that components leave open for physics.
class PhysicsEvents
{
public:
    static std::uint32_t Age(const Component& component) { return component.age; }
    static bool Hears(const Object& object, unsigned callback); // some component overrides it

    // Tells every component of the object, switched off ones too, while both objects are there and active.
    static void Tell(Object& to, const Object& about, unsigned callback, const Contact& hit);
    static void Tell(Object& to, const Object& about, unsigned callback, const Trigger& entry);

private:
    template <class Event>
    static void TellAll(Object& to, const Object& about, unsigned callback, const Event& event);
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
    static void Retire(SolidShape* shape); // freed once the library has let go of it
    static void Ignore(Collider& a, Collider& b);
    static bool CanMeet(const Collider& a, const Collider& b); // by their layers and ignored pairs
    static Solid* Of(const Body& body);                        // up to date; none while it is switched off
    static void MassMoved(Body& body);
    static void Configure(Solid& solid);             // after a new mass, inertia, centre or kind of motion
    static const std::vector<Solid*>& Bodies();      // by age
    static const std::vector<Collider*>& Triggers(); // by age
    static const std::vector<Solid*>& Grounds();     // colliders of triangles
    static LayerMask LayersBesideGround();           // on which anything else has been since the last NewWorld
    static SolidShape* ShapeOf(const Collider& collider) { return collider.shape; }
    static Solid* SolidOf(const Collider& collider) { return collider.solid; }
    static std::uint32_t StampOf(const Collider& collider) { return collider.stamp; }

    // Steps.cpp
    static void Step();
    static void ShowNewest();      // before step callbacks
    static void Show(float share); // before frame callbacks: between the last two simulated places

    // Physics.cpp: the distance between two shapes, 0 or less when they overlap; right only up to `least`
    static float Gap(const btCollisionShape& a, const btTransform& whereA, const btCollisionShape& b,
                     const btTransform& whereB, float least);

    // The same file: whether that way led down through the ground, and where. It asks nothing but the ground.
    static bool LedThroughGround(Vector3 from, Vector3 to, const Collider& what, Vector3& place, Vector3& normal);

    // Contacts.cpp
    static void CorrectContacts(); // teaches the library this game's normals and friction
    static void TellContacts();
    static void Forget(const Solid& solid);
    // Triggers.cpp
    static void TellTriggers();
    // Joint.cpp
    static void HoldJoints();
    static void TellBrokenJoints();
    static void ReleaseJoints(const Solid& solid); // they are held again in the next step

private:
    static Vector3 MassCenterOf(const Body& body)
    {
        return std::isnan(body.massCenter.x) ? Vector3(0) : body.massCenter;
    }
    static void NoteMoved(const Object& object);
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

// Between the library's values and ours, without naming its headers here.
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
