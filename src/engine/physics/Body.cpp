#include "engine/physics/Body.h"

#include "engine/core/Clock.h"
#include "engine/physics/Simulation.h"
#include <btBulletDynamicsCommon.h>

void Body::OnEnabled()
{
    Simulation::Enter(*this);
}

void Body::OnDisabled()
{
    Simulation::Leave(*this);
}

static btRigidBody* Awake(const Body& body)
{
    const Solid* solid = Simulation::Of(body);
    if (!solid)
        return nullptr;
    solid->rigid->activate(true);
    return solid->rigid;
}

Vector3 Body::Velocity() const
{
    const Solid* solid = Simulation::Of(*this);
    return solid ? Got(solid->rigid->getLinearVelocity()) : Vector3(0);
}

void Body::SetVelocity(Vector3 velocity)
{
    if (btRigidBody* rigid = Awake(*this))
        rigid->setLinearVelocity(Give<btVector3>(velocity));
}

Vector3 Body::AngularVelocity() const
{
    const Solid* solid = Simulation::Of(*this);
    return solid ? Got(solid->rigid->getAngularVelocity()) : Vector3(0);
}

void Body::SetAngularVelocity(Vector3 velocity)
{
    if (btRigidBody* rigid = Awake(*this))
        rigid->setAngularVelocity(Give<btVector3>(velocity));
}

Vector3 Body::VelocityAt(Vector3 point) const
{
    const Solid* solid = Simulation::Of(*this);
    if (!solid)
        return Vector3(0);
    const btRigidBody& rigid = *solid->rigid;
    return Got(rigid.getVelocityInLocalPoint(Give<btVector3>(point) - rigid.getCenterOfMassPosition()));
}

void Body::Add(Vector3 amount, Push as)
{
    btRigidBody* rigid = Awake(*this);
    if (!rigid || kinematic)
        return;
    const btVector3 value = Give<btVector3>(amount);
    switch (as)
    {
    case Push::Force:
        return rigid->applyCentralForce(value);
    case Push::Acceleration:
        return rigid->applyCentralForce(value * mass);
    case Push::Impulse:
        return rigid->applyCentralImpulse(value);
    case Push::Velocity:
        return rigid->applyCentralImpulse(value * mass);
    }
}

void Body::AddAt(Vector3 amount, Vector3 point, Push as)
{
    btRigidBody* rigid = Awake(*this);
    if (!rigid || kinematic)
        return;
    const bool perMass = as == Push::Acceleration || as == Push::Velocity;
    const btVector3 value = Give<btVector3>(amount) * (perMass ? mass : 1);
    const btVector3 arm = Give<btVector3>(point) - rigid->getCenterOfMassPosition();
    if (as == Push::Force || as == Push::Acceleration)
        rigid->applyForce(value, arm);
    else
        rigid->applyImpulse(value, arm);
}

void Body::AddTurn(Vector3 amount, Push as)
{
    btRigidBody* rigid = Awake(*this);
    if (!rigid || kinematic)
        return;
    const btVector3 value = Give<btVector3>(amount);
    switch (as)
    {
    case Push::Force:
        return rigid->applyTorque(value);
    case Push::Impulse:
        return rigid->applyTorqueImpulse(value);
    case Push::Acceleration: // Bullet only takes torques, so change the velocity directly
        return rigid->setAngularVelocity(rigid->getAngularVelocity() + value * Clock::Step);
    case Push::Velocity:
        return rigid->setAngularVelocity(rigid->getAngularVelocity() + value);
    }
}

void Body::SetMass(float kilograms)
{
    if (std::exchange(mass, kilograms) != kilograms)
        Reconfigure();
}

void Body::SetInertia(Vector3 perMass)
{
    inertia = perMass;
    Reconfigure();
}

void Body::SetKinematic(bool on)
{
    if (std::exchange(kinematic, on) != on)
        Reconfigure();
}

void Body::SetGravity(bool on)
{
    if (std::exchange(gravity, on) != on)
        Reconfigure();
}

void Body::SetFrozen(int axes)
{
    if (std::exchange(frozen, axes) != axes)
        Reconfigure();
}

void Body::Reconfigure()
{
    if (Solid* solid = Simulation::Of(*this))
        Simulation::Configure(*solid);
}

Vector3 Body::MassCenter() const
{
    if (std::isnan(massCenter.x))
        Simulation::Sync(); // can compute the centre of mass
    return std::isnan(massCenter.x) ? Vector3(0) : massCenter;
}

void Body::SetMassCenter(Vector3 center)
{
    if (center == massCenter)
        return;
    massCenter = center;
    Simulation::MassMoved(*this);
}

void Body::MoveTo(Vector3 position, const Quaternion& rotation)
{
    if (Solid* solid = Simulation::Of(*this))
    {
        solid->target = {position, rotation};
        solid->hasTarget = true;
    }
}

DESCRIBE(Body, Component, drag, angularDrag, maxTurning, mass, massCenter, inertia, kinematic, gravity, sleeps, frozen,
         SetKinematic, SetGravity);
