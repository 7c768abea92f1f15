#pragma once
#include "engine/core/Component.h"

class Body;
class CarScript;

// Temporary effect of a puddle on a car. A second one of the same type is ignored.
class TimedDebuff : public Component
{
public:
    float time = 2; // seconds

protected:
    void OnStarted() override;
    void OnDestroyed() override;
    virtual void Begin() {}
    virtual void End() {}
    Ref<CarScript> car; // null if the effect never started

private:
    Routine Work();
};

class SlowPuddleDebuffScript : public TimedDebuff
{
    void OnDestroyed() override;
    void Begin() override;
    void End() override;
    Ref<Body> carRB;
    float wasDrag = 0;
};

class OilPuddleDebuffScript : public TimedDebuff
{
    void Begin() override;
    void OnFrame() override;
    void End() override;
};
