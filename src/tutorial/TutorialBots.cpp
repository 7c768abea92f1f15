#include "tutorial/TutorialBots.h"

#include "round/Driver.h"
#include "tutorial/TutorialController.h"
#include "vehicle/CarScript.h"

void AI_TutorialMine::OnStarted()
{
    car()->AImaxSpeedLimit = 1.3f;
    car()->SetAcceleration(true, false);
}

void AI_TutorialMine::OnFrame()
{
    CarScript* const mine = car();
    if (mine && !mine->isDestroyed && _target)
        mine->SetTargetAngle(NeedAngle(_target->Position()));
}

void AI_TutorialRocket::Take(Driver& driver, Graph* roads, Vector3 goal)
{
    botPlayerIndex = driver;
    SetPublucGraph(roads);
    if (car())
        BuildWayTo(goal);
}

int AI_TutorialRocket::CompareDrivers(const Driver& a, const Driver& b)
{
    return b.lastCheckpoint + TutorialController::instance->lastCheckpoint() * (b.laps - a.laps) - a.lastCheckpoint;
}

void AI_TutorialRocket::OnStarted()
{
    player = *TutorialController::instance->Me();
}

void AI_TutorialRocket::OnFrame()
{
    CarScript* const mine = car();
    const CarScript* const pupil = player->currentCar.Get();
    if (!mine || mine->isDestroyed || !pupil)
        return;
    // Metres. Beyond `far` the bot slows down until the player catches up. Below `near` it speeds up, otherwise the
    // player would push it along.
    constexpr float far = 13, near = 9;
    const float distance = Distance(mine->Owner().Position(), pupil->Owner().Position());
    mine->AImaxSpeedLimit = distance < near ? 1.2f : 1;
    RunByWay();
    if (distance > far)
        mine->SetAcceleration(mine->relativeSpeed() < 0.7f, false);
}

DESCRIBE(AI_TutorialMine, AI_Race);
DESCRIBE(AI_TutorialRocket, AI_Race);
