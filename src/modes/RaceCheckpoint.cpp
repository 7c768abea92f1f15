#include "modes/RaceCheckpoint.h"

#include "ai/AI_Autonom.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "modes/RaceMissionController.h"
#include "vehicle/CarScript.h"

void RaceCheckpoint::OnCreated()
{
    myPos = Owner().Position();
    myDir = Owner().Forward();
}

void RaceCheckpoint::OnTriggerEntered(const Trigger& entry)
{
    CarScript* car = entry.body ? entry.body->Owner().Get<CarScript>() : nullptr;
    if (!car)
        return;
    if (AI_Autonom* bot = car->Owner().Get<AI_Autonom>(); bot && bot->IsOn())
        return bot->EnteredCheckpoint(*this);
    onCarEnter(*car, *this);
    if (GameMissionController* round = GameMissionController::Instance(); round && car->isMy())
        round->CarEnterCheckpoint(*car, *this);
}

DESCRIBE(RaceCheckpoint, Component, racePosition, isArch);
