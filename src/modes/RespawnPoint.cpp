#include "modes/RespawnPoint.h"

#include "modes/TreasureHuntDropPlace.h"
#include "modes/TreasureHuntGameController.h"

void RespawnPoint::OnCreated()
{
    if (Owner().GetAbove<GameMissionController>()) // part of the round's template, not of the level
        Owner().Destroy();
}

void RespawnPoint::OnStarted()
{
    if (TreasureHuntGameController* hunt = TreasureHuntGameController::Instance(); hunt && !DropPlace.empty())
        hunt->AddTreausreRespawnPoint(*this);
}

DESCRIBE(RespawnPoint, Component, pos, DropPlace, respaunTreasure);
