#include "modes/RaceCheckpoint.h"

void RaceCheckpoint::OnCreated()
{
    myPos = Owner().Position();
    myDir = Owner().Forward();
}

DESCRIBE(RaceCheckpoint, Component, racePosition);
