#include "combat/InvulCar.h"

#include "app/Constants.h"
#include "combat/ObjectCacheItem.h"
#include "engine/drawing/Model.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

static constexpr float TooClose = 2.5f; // metres
static constexpr float Faint = 0.5f;    // opacity of a blinking car

void InvulCar::OnStarted()
{
    if (!RoundView::Now().SpawnProtects())
        return SetOn(false);
    invulTime = Constants::instance().InvulLifeTime;
}

void InvulCar::InitInvul()
{
    SwitchMeshSolid(true);
    myMesh.clear();
    const auto add = [this](const Object* tree)
    {
        if (tree)
            for (Model* mesh : tree->GetAllBelow<Model>(true))
                if (mesh->IsOn())
                    myMesh.push_back({*mesh, nullptr, nullptr});
    };
    add(Owner().Find("bodyRotPoint"));
    for (const Ref<WheelPower>& wheel : cs->Wheels) // separately: after a respawn, they aren't attached to the car yet
        if (wheel)
            add(wheel->visualModel.Get());
    myLights.clear();
    for (const Ref<Object>& tree : {cs->lightBeam, cs->shadowDecal})
        if (tree)
            for (Visible* light : tree->GetAllBelow<Visible>(true))
                if (light->IsOn())
                    myLights.emplace_back(light);
}

void InvulCar::StartInvul(float seconds, Effect effect, bool networkProblem)
{
    if (!IsOn())
        return;
    isNetworkProblems = networkProblem;
    StopRoutines();
    cs = Owner().Get<CarScript>();
    if (!isOnInvul) // InitInvul ignores disabled meshes, and stealth disables them
        InitInvul();
    DropEffect();
    lifeTimeRoutine = StartRoutine(Lifeime(seconds, effect));
}

void InvulCar::DropEffect()
{
    const Ref<Object> shown = std::exchange(cs->myEffectObject, {});
    if (ObjectCacheItem* item = shown ? shown->Get<ObjectCacheItem>() : nullptr)
        item->OCHide();
}

Routine InvulCar::Lifeime(float seconds, Effect effect)
{
    const bool isStealth = effect == Effect::Stealth;
    if (!std::exchange(isOnInvul, true))
        SetLayerRecursively(Owner(), isStealth ? Constants::LayerNitro : Constants::LayerInvul,
                            LayersOf(Constants::LayerPlayerCars));
    SwitchMeshSolid(true);
    SwitchMeshEnable(!isStealth);
    if (!isStealth)
        StartRoutine(MeshAnimator(Constants::instance().InvulSpeed));
    if (RoundView::Now().IsRound())
        co_yield Seconds(seconds);
    while (isNetworkProblems || CheckAroudSituation())
        co_yield Seconds(1);
    ForceStopInvul();
}

bool InvulCar::CheckAroudSituation() const
{
    return std::ranges::any_of(Physics::Sphere(Owner().Position(), TooClose, LayersOf(Constants::LayerPlayerCars)),
                               [this](const Collider* near)
                               {
                                   const Body* body = near->GetBody();
                                   const CarScript* other = body ? body->Owner().Get<CarScript>() : nullptr;
                                   return other && !(cs == other);
                               });
}

Routine InvulCar::MeshAnimator(float interval)
{
    while (isOnInvul && !myMesh.empty())
    {
        SwitchMeshSolid(isFaint);
        co_yield Seconds(interval);
    }
}

void InvulCar::SwitchMeshEnable(bool shown)
{
    for (const Blinking& each : myMesh)
        if (each.mesh)
            each.mesh->SetOn(shown);
    for (const Ref<Visible>& light : myLights)
        if (light)
            light->SetOn(shown);
}

void InvulCar::SwitchMeshSolid(bool solid)
{
    for (Blinking& each : myMesh)
    {
        if (!each.mesh)
            continue;
        if (isFaint && each.mesh->SharedMaterial() == each.faint) // otherwise the car has been repainted
            each.mesh->SetSharedMaterial(each.solid);
        if (solid)
            continue;
        each.solid = each.mesh->SharedMaterial();
        if (!each.faint)
            each.faint = std::make_shared<Material>();
        *each.faint = each.solid ? *each.solid : Material();
        each.faint->alpha *= Faint;
        each.mesh->SetSharedMaterial(each.faint);
    }
    isFaint = !solid;
}

void InvulCar::ForceStopInvul()
{
    if (!IsOn() || !cs)
        return;
    SwitchMeshSolid(true);
    SwitchMeshEnable(true);
    DropEffect();
    SetLayerRecursively(Owner(), Constants::LayerPlayerCars,
                        LayersOf(Constants::LayerNitro) | LayersOf(Constants::LayerInvul));
    isOnInvul = false;
    std::exchange(lifeTimeRoutine, {}).Stop();
}

void InvulCar::SetLayerRecursively(Object& tree, int layer, LayerMask from)
{
    if ((LayersOf(tree.Layer()) & from) && tree.Tag() != "softBody")
        tree.SetLayer(layer);
    for (int i = 0; i < tree.ChildCount(); ++i)
        SetLayerRecursively(tree.Child(i), layer, from);
}

DESCRIBE(InvulCar, Component);
