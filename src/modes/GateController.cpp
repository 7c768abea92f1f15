#include "modes/GateController.h"

#include "engine/core/Clock.h"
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
    if (auto* const delivery = dynamic_cast<EndlessModeGameController*>(GameMissionController::Instance()))
        delivery->Arrive();
    Play();
}

void GateController::Play()
{
    if (particleWall)
        particleWall->SetActive(true);
    StartRoutine(Open());
    ShakeCamera();
}

Routine GateController::Open()
{
    for (float share = 0; share < 1;)
    {
        const float step = std::min(Clock::FrameTime() / openTime, 1 - share);
        share += step;
        for (std::size_t i = 0; i < leaves.size(); ++i)
        {
            const float turn = step * openAngle * (i % 2 ? -1.f : 1.f);
            leaves[i]->SetLocalRotation(leaves[i]->LocalRotation() * FromEuler(0, turn, 0));
        }
        co_yield NextFrame();
    }
}

void GateController::ShakeCamera()
{
    CameraCar::Shake(true);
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

DESCRIBE(GateController, Component, leaves, openAngle, openTime, particleWall, particleRoad);
