#pragma once
#include "engine/core/Component.h"

class Body;
class CarScript;

// What puddles do to a car for a while. A second one of the same kind changes nothing.
class TimedDebuff : public Component
{
protected:
    void OnStarted() override;
    void OnDestroyed() override;
    virtual float Duration() const = 0; // seconds
    virtual void Begin() {}
    virtual void End() {}
    Ref<CarScript> car; // none: it never began

private:
    Routine Work();
};

class SlowPuddleDebuffScript : public TimedDebuff
{
    float Duration() const override;
    void Begin() override;
    void End() override;
    float wasDrag = 0;
};

class OilPuddleDebuffScript : public TimedDebuff
{
public:
    float time = 3; // seconds

private:
    float Duration() const override { return time; }
    void Begin() override;
    void OnFrame() override;
    void End() override;
};
