#include "combat/Wrek.h"

#include "app/Constants.h"
#include "combat/ObjectCache.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "round/RoundView.h"

static constexpr float maxBurnTime = 3; // seconds
static constexpr const char* shaderXval = "_Cutoff";

void Wrek::OnCreated()
{
    if (Body* own = Owner().Get<Body>()) // the car already has a body
        Owner().Destroy(*own);
    if (Collider* own = Owner().Get<Collider>())
        Owner().Destroy(*own);
    if (parent)
        parentRigidbody = parent->Get<Body>();
    localRenderer->SetOn(false); // in the garage, nothing else hides it
}

void Wrek::WrekOff()
{
    if (!parentRigidbody)
        return;
    SetRigidbodyParams(RigidbodySet::alive);
    Detach(false);
    localRenderer->SetOn(false);
    if (particles)
        particles->StopTree();
}

void Wrek::WrekOn()
{
    WrekOff();
    localRenderer->SetOn(true);
    if (particles)
        particles->PlayTree();
    SetRigidbodyParams(RigidbodySet::dead);
    if (burnParticles)
        burnParticles->StopTree();
    StopRoutines();
    localRenderer->OwnMaterial().Set(shaderXval, 0);
    StartRoutine(LifeTime());
}

void Wrek::WrekDetach()
{
    Detach(true);
    SetRigidbodyParams(RigidbodySet::alive);
}

void Wrek::Detach(bool away)
{
    if (away)
        return Owner().SetParent(nullptr);
    Owner().SetParent(parent.Get(), false);
    Owner().SetLocalPosition(Vector3(0));
    Owner().SetLocalRotation(NoTurn);
}

void Wrek::SetRigidbodyParams(RigidbodySet kind)
{
    if (!parentRigidbody)
        return;
    static constexpr float drags[] = {0.1f, 0.5f, 5.5f}, turnDrags[] = {0.5f, 1.5f, 2};
    parentRigidbody->drag = drags[int(kind)];
    parentRigidbody->angularDrag = turnDrags[int(kind)];
    if (kind != RigidbodySet::water)
        parentRigidbody->SetMass(kind == RigidbodySet::alive ? 2000 : 200);
}

void Wrek::SetLayer(int layer)
{
    Owner().SetLayer(layer);
    if (deathCarCollider)
        deathCarCollider->SetLayer(layer);
}

Routine Wrek::LifeTime()
{
    const Constants& constants = Constants::instance();
    const float inTheWay = RoundView::Now().HasTeams() ? 0 : constants.wreckColliderLifeTime;
    StartRoutine(ReserDrag());
    if (RoundView::Now().WrecksAreSolid())
    {
        SetLayer(Constants::LayerDeathCar);
        co_yield Seconds(inTheWay);
    }
    SetLayer(Constants::LayerInvul);
    SetRigidbodyParams(RigidbodySet::alive);
    co_yield Seconds(std::max(0.f, constants.wreckLifeTime - inTheWay));

    if (burnParticles)
        burnParticles->PlayTree();
    if (particles)
        particles->StopTree();
    for (float left = maxBurnTime; left > 0; co_yield NextFrame())
    {
        left -= Clock::FrameTime() * Clock::Scale();
        localRenderer->OwnMaterial().Set(shaderXval, (1 - left / maxBurnTime) * 1.5f);
    }
    if (burnParticles)
        burnParticles->StopTree();
}

Routine Wrek::ReserDrag()
{
    co_yield Seconds(0.75f);
    SetRigidbodyParams(RigidbodySet::alive);
}

void Wrek::WaterDragStart()
{
    ObjectCache::WaterDeath(Owner().Position() + Up);
    SetRigidbodyParams(RigidbodySet::water);
}

DESCRIBE(Wrek, Component, deathCarCollider, localRenderer, parent, particles, burnParticles);
