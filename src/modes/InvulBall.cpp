#include "modes/InvulBall.h"

#include "app/Constants.h"
#include "combat/InvulCar.h"
#include "engine/drawing/Model.h"

void InvulBall::StartInvul(float seconds, Effect effect)
{
    LogInfo(">>> BALL IS ONVUL");
    handling = true;
    StopRoutines();
    myMesh.clear();
    for (Model* mesh : Owner().GetAllBelow<Model>(/*inactiveToo*/ true))
        myMesh.emplace_back(mesh);
    StartRoutine(LifeTime(seconds, effect));
}

Routine InvulBall::LifeTime(float seconds, Effect effect)
{
    constexpr float CheckInterval = 0.25f; // seconds
    isInvulEffect = true;
    if (!std::exchange(isOnInvul, true))
        InvulCar::SetLayerRecursively(Owner(), effect == Effect::Hide ? Constants::LayerNitro : Constants::LayerInvul,
                                      LayersOf(Constants::LayerFootball));
    if (effect == Effect::Hide)
        SwitchMeshEnable(false);
    else
        StartRoutine(MeshAnimator(Constants::instance().InvulSpeed));
    co_yield Seconds(seconds);
    while (handling)
        co_yield Seconds(CheckInterval);
    ForceStopInvul();
}

Routine InvulBall::MeshAnimator(float interval)
{
    while (isInvulEffect && !myMesh.empty())
    {
        SwitchMeshEnable(!(myMesh[0] && myMesh[0]->IsOn()));
        co_yield Seconds(interval);
    }
}

void InvulBall::SwitchMeshEnable(bool shown)
{
    for (const Ref<Model>& mesh : myMesh)
        if (mesh)
            mesh->SetOn(shown);
}

void InvulBall::ForceStopInvul()
{
    if (!isOnInvul)
        return;
    isInvulEffect = isOnInvul = false;
    SwitchMeshEnable(true);
    InvulCar::SetLayerRecursively(Owner(), Constants::LayerFootball,
                                  LayersOf(Constants::LayerNitro, Constants::LayerInvul));
    StopRoutines();
}

DESCRIBE(InvulBall, Component);
