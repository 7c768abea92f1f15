#include "combat/PassingEffect.h"

void PassingEffect::OnStarted()
{
    StartRoutine(Pass());
}

Routine PassingEffect::Pass()
{
    co_yield Seconds(time);
    Owner().Destroy();
}

DESCRIBE(PassingEffect, Component, time);
