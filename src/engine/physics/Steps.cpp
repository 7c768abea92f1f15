#include "engine/core/World.h"
#include "engine/physics/Simulation.h"
#include <btBulletDynamicsCommon.h>

namespace
{
void CapTurning(btRigidBody& rigid, float most)
{
    const float speed = rigid.getAngularVelocity().length();
    if (speed > most)
        rigid.setAngularVelocity(rigid.getAngularVelocity() * (most / speed));
}

void Write(Solid& solid, const Pose& pose)
{
    if (pose == solid.shown)
        return;
    solid.owner->SetPoseQuietly(pose.position, pose.rotation);
    solid.shown = ScenePose(solid);
}
}

// Removes objects that were destroyed earlier in this frame: their OnDisabled only runs when the frame ends.
void Simulation::RemoveGone()
{
    static std::vector<Solid*> gone;
    gone.clear();
    const btCollisionObjectArray& all = Library().getCollisionObjectArray();
    for (int i = 0; i < all.size(); ++i)
        if (Solid* solid = static_cast<Solid*>(all[i]->getUserPointer()); solid->owner->IsGone())
            gone.push_back(solid);
    for (Solid* solid : gone)
    {
        Body* body = solid->body;
        for (Collider* collider : std::vector(solid->colliders))
            Leave(*collider);
        if (body)
            Leave(*body);
    }
}

void Simulation::Step()
{
    RemoveGone();
    Sync();
    HoldJoints();
    for (Solid* solid : Bodies())
        BeforeStep(*solid);
    Library().stepSimulation(Clock::Step, 0);
    for (Solid* solid : Bodies())
        AfterStep(*solid);
    for (Solid* solid : Bodies()) // kinematic bodies follow their parents, which have moved now
        if (solid->body->kinematic && !solid->hasTarget)
            solid->rigid->setWorldTransform(ToLibrary(ScenePose(*solid) * Pose{solid->massCenter}));
    NotifyContacts();
    NotifyBrokenJoints();
    NotifyTriggers();
}

void Simulation::BeforeStep(Solid& solid)
{
    btRigidBody& rigid = *solid.rigid;
    solid.isAtRest &= !rigid.isActive();
    if (solid.isAtRest)
        return;
    if (solid.body->kinematic)
    {
        // Only set the pose: Bullet computes the velocity from the distance to the previous one.
        const Pose pose = solid.hasTarget ? solid.target : ScenePose(solid);
        const btTransform next = ToLibrary(pose * Pose{solid.massCenter});
        // A body at rest must sleep. Otherwise it would be tested against every sleeping object in its bounding box in
        // each step, and the bounding box of a level's walls contains the whole level.
        const bool rests = next == rigid.getWorldTransform() && rigid.getLinearVelocity().isZero() &&
                           rigid.getAngularVelocity().isZero();
        rigid.forceActivationState(rests ? ISLAND_SLEEPING : DISABLE_DEACTIVATION);
        rigid.setWorldTransform(next);
        return;
    }
    if (solid.settling > 0 && --solid.settling >= 0 && rigid.getLinearVelocity().isZero() &&
        rigid.getAngularVelocity().isZero())
        rigid.forceActivationState(ISLAND_SLEEPING);
    CapTurning(rigid, solid.body->maxTurning); // also before the step, or thrown objects would spin too fast during it
    solid.velocityBefore = Got(rigid.getLinearVelocity());
}

void Simulation::AfterStep(Solid& solid)
{
    btRigidBody& rigid = *solid.rigid;
    const Body& body = *solid.body;
    solid.isAtRest &= !rigid.isActive();
    if (solid.isAtRest)
        return;
    if (body.kinematic)
    {
        solid.velocityBefore = Got(rigid.getLinearVelocity());
        solid.older = solid.newest;
        if (solid.hasTarget)
            Write(solid, solid.newest = solid.target);
        else
            solid.newest = solid.shown = ScenePose(solid);
        return;
    }
    solid.older = solid.newest;
    if (!rigid.isActive())
        return;
    rigid.setLinearVelocity(rigid.getLinearVelocity() * std::max(0.f, 1 - body.drag * Clock::Step));
    rigid.setAngularVelocity(rigid.getAngularVelocity() * std::max(0.f, 1 - body.angularDrag * Clock::Step));
    CapTurning(rigid, body.maxTurning);
    Pose now = FromLibrary(rigid.getWorldTransform()) * Pose{-solid.massCenter};
    if (body.frozen & Body::TurnY) // rocking about the other axes makes the yaw drift
    {
        const float drift = DeltaAngle(Heading(solid.older.rotation * Forward), Heading(now.rotation * Forward));
        now.rotation = Turn(-drift, Up) * now.rotation;
        rigid.setWorldTransform(ToLibrary(now * Pose{solid.massCenter}));
    }
    if (body.sleeps)
        KeepAboveGround(solid, now);
    solid.newest = now;
    Write(solid, now);
}

// Lifts a body whose centre was pressed through the ground in this step. Heavy objects can do that to flat ones, which
// would then fall forever.
void Simulation::KeepAboveGround(const Solid& solid, Pose& now)
{
    constexpr float above = 0.02f; // metres; at this height, the ground pushes the body up again
    const Vector3 from = (solid.older * Pose{solid.massCenter}).position, to = (now * Pose{solid.massCenter}).position;
    Vector3 place, normal;
    if (solid.colliders.empty() || !LedThroughGround(from, to, *solid.colliders.front(), place, normal))
        return;
    now.position += normal * (Dot(place - to, normal) + above);
    solid.rigid->setWorldTransform(ToLibrary(now * Pose{solid.massCenter}));
    const Vector3 velocity = Got(solid.rigid->getLinearVelocity());
    solid.rigid->setLinearVelocity(Give<btVector3>(velocity - normal * std::min(0.f, Dot(velocity, normal))));
}

void Simulation::ShowNewest()
{
    Sync(); // otherwise Write would undo teleports that haven't been applied yet
    for (Solid* solid : Bodies())
        if (!solid->isAtRest && (!solid->body->kinematic || solid->hasTarget))
            Write(*solid, solid->newest);
}

void Simulation::Show(float share)
{
    Sync(); // see ShowNewest
    for (Solid* solid : Bodies())
        if (solid->isAtRest || (solid->body->kinematic && !solid->hasTarget))
            continue;
        else if (solid->older == solid->newest)
        {
            Write(*solid, solid->newest);
            solid->isAtRest = !solid->body->kinematic && !solid->rigid->isActive() && solid->settling <= 0;
            if (solid->isAtRest)
                solid->velocityBefore = Vector3(0);
        }
        else
            Write(*solid, {Lerp(solid->older.position, solid->newest.position, share),
                           Blend(solid->older.rotation, solid->newest.rotation, share)});
}

static const bool joined = World::Join(Phase::BeforeSteps, Simulation::ShowNewest) &&
                           World::Join(Phase::Step, Simulation::Step) &&
                           World::Join(Phase::AfterSteps, [] { Simulation::Show(Clock::StepShare()); });
