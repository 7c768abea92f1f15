#include "engine/physics/Joint.h"

#include "engine/physics/Simulation.h"
#include <btBulletDynamicsCommon.h>

struct JointLink
{
    btPoint2PointConstraint held;
    btJointFeedback feedback;

    JointLink(btRigidBody& body, const btVector3& at) : held(body, at) { Listen(); }
    JointLink(btRigidBody& body, btRigidBody& other, const btVector3& at, const btVector3& onOther)
        : held(body, other, at, onOther)
    {
        Listen();
    }
    void Listen()
    {
        // Bullet doesn't set the force for sleeping bodies, and uninitialised memory would break their joints.
        feedback.m_appliedForceBodyA.setZero();
        held.setJointFeedback(&feedback);
        held.enableFeedback(true);
    }
};

static std::vector<Joint*> joints;

void Joint::OnEnabled()
{
    joints.push_back(this);
    std::sort(joints.begin(), joints.end(),
              [](const Joint* a, const Joint* b) { return PhysicsEvents::Age(*a) < PhysicsEvents::Age(*b); });
}

void Joint::OnDisabled()
{
    std::erase(joints, this);
    Release();
}

void Joint::Release()
{
    if (!link)
        return;
    Simulation::Library().removeConstraint(&link->held);
    delete std::exchange(link, nullptr);
}

void Joint::Hold()
{
    const Body* own = Owner().GetAbove<Body>();
    const Solid* solid = own ? Simulation::Of(*own) : nullptr;
    const Solid* second = other ? Simulation::Of(*other) : nullptr;
    if (!solid || (other && !second))
        return;
    const Vector3 point = Owner().ToWorld(anchor);
    const auto within = [&](const Solid& s) { return s.rigid->getWorldTransform().invXform(Give<btVector3>(point)); };
    link = second ? new JointLink(*solid->rigid, *second->rigid, within(*solid), within(*second))
                  : new JointLink(*solid->rigid, within(*solid));
    Simulation::Library().addConstraint(&link->held, /*disableCollisionsBetweenLinkedBodies=*/true);
}

void Simulation::HoldJoints()
{
    for (Joint* joint : joints)
        if (!joint->link && !joint->IsGone())
            joint->Hold();
}

void Simulation::ReleaseJoints(const Solid& solid)
{
    for (Joint* joint : joints)
        if (joint->link &&
            (&joint->link->held.getRigidBodyA() == solid.rigid || &joint->link->held.getRigidBodyB() == solid.rigid))
            joint->Release();
}

// Replaces Bullet's own limit, which doesn't report broken joints and tests each axis separately, so that a joint
// would hold more along a diagonal.
void Simulation::NotifyBrokenJoints()
{
    static std::vector<Ref<Joint>> broken;
    broken.clear();
    for (Joint* joint : joints)
        if (joint->link)
        {
            joint->load = Length(Got(joint->link->feedback.m_appliedForceBodyA));
            if (joint->breakForce > 0 && joint->load > joint->breakForce)
                broken.emplace_back(joint);
        }
    for (const Ref<Joint>& joint : broken)
        if (joint)
        {
            joint->Release();
            joint->onBroken(*joint);
            if (joint)
                joint->Owner().Destroy(*joint);
        }
}

DESCRIBE(Joint, Component, other, anchor, breakForce);
