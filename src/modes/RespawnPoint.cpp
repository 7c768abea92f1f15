#include "modes/RespawnPoint.h"

#include "modes/GameMissionController.h"

void RespawnPoint::OnCreated()
{
    if (Owner().GetAbove<GameMissionController>()) // of the round's template, not of the level
        Owner().Destroy();
}

DESCRIBE(RespawnPoint, Component, pos, respaunTreasure);
