#include "modes/GateController.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "modes/EndlessModeGameController.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

static CarScript* FirstCar()
{
    GameMissionController* round = GameMissionController::Instance();
    return round && !round->GetRacers().empty() ? round->GetRacers().front()->currentCar.Get() : nullptr;
}

void GateController::OnTriggerEntered(const Trigger& entry)
{
    const CarScript* car = FirstCar();
    if (!car || !entry.body || car->cachedRigidBody() != entry.body || std::exchange(isOpen, true))
        return;
    if (EndlessModeGameController* delivery = EndlessModeGameController::Instance())
        delivery->Arrive();
    Play();
}

void GateController::Play()
{
    if (anim)
        anim->Play();
    if (particleWall)
        particleWall->SetActive(true);
    ShakeCamera();
}

void GateController::ShakeCamera()
{
    CameraCar::Shake(true);
    if (shakeAnim)
        shakeAnim->Play();
    if (particleRoad)
        particleRoad->SetActive(true);
    StartRoutine(EndRound());
}

Routine GateController::EndRound()
{
    co_yield Seconds(1);
    if (CarScript* car = FirstCar())
        car->Owner().SetActive(false);
    if (GameMissionController* round = GameMissionController::Instance())
        round->EndGameActions();
}

DESCRIBE(GateController, Component, anim, shakeAnim, particleWall, particleRoad);
