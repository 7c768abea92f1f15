#include "hud/PursuitDelay.h"

void PursuitDelay::OnStarted()
{
    offset = Owner().LocalPosition();
    target = Owner().Parent();
    Owner().SetParent(nullptr);
    Owner().SetRotation(NoTurn);
}

void PursuitDelay::OnLateFrame()
{
    if (target)
        Owner().SetPosition(target->Position() + offset);
}

DESCRIBE(PursuitDelay, Component, rotatePursuit);
