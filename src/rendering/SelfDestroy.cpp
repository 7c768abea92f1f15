#include "rendering/SelfDestroy.h"

Routine SelfDestroy::Wait()
{
    co_yield Seconds(selfDestroyTime);
    Owner().Destroy();
}

DESCRIBE(SelfDestroy, Component, selfDestroyTime);
