#pragma once
#include "engine/core/Component.h"

class EndlessModeGameController;

// A fire on the delivery road or behind a burning car. Driving the truck through it heats the trailer, once per
// activation.
class FireObject : public Component
{
private:
    void OnStarted() override;
    void OnEnabled() override { enabledObject = true; }
    void OnTriggerEntered(const Trigger& entry) override;
    Ref<Object> warningFirePrefab; // not set in any scene; template of a warning sign
    bool enabledObject = true;
};

// Water that cools the trailer, once per activation. Each activation moves it to the left, middle or right lane.
class FireObjectWaterfall : public Component
{
public:
    Ref<Object> steam; // template: steam from the hot trailer

private:
    void OnEnabled() override;
    void OnTriggerEntered(const Trigger& entry) override;
    void RandomPosition();
    void WaterCool(EndlessModeGameController& round) const;
    bool isEnabled = true;
};
