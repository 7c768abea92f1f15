#pragma once
#include "engine/core/Component.h"

class Trail;
class WheelPower;

// The skid mark of a single wheel that slides aside. The cars of others have these; the player's has TailsManager.
class TrailManagerVer : public Component
{
public:
    Ref<Trail> trailsPrefab; // its own, moved along

private:
    void OnStarted() override;
    void OnStep() override;
    bool Slides() const;
    Ref<WheelPower> myWheel;
};
