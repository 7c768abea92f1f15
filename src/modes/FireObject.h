#pragma once
#include "engine/core/Component.h"

class EndlessModeGameController;

// Burns on the delivery road. Whoever drives the truck through it heats the trailer, once until it is switched on anew.
class FireObject : public Component
{
private:
    void OnStarted() override;
    void OnEnabled() override { enabledObject = true; }
    void OnTriggerEntered(const Trigger& entry) override;
    Ref<Object> warningFirePrefab; // template: a sign that stands there
    bool enabledObject = true;
};

// Water that cools the trailer, once. It lies on the left, in the middle or on the right, each time it is switched on.
class FireObjectWaterfall : public Component
{
public:
    Ref<Object> steam; // template: what rises from the hot trailer

private:
    void OnEnabled() override;
    void OnTriggerEntered(const Trigger& entry) override;
    void RandomPosition();
    void WaterCool(EndlessModeGameController& round) const;
    bool isEnabled = true;
};
