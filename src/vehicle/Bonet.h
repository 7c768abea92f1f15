#pragma once
#include "engine/core/Component.h"

class Body;

// Loose part of a car that swings like an unlocked bonnet. Acceleration throws it open.
class Bonet : public Component // not used in any scene
{
public:
    float minAngle = -40, maxAngle = 0; // degrees: open, closed
    float initPosition = 0;             // 0 closed, 1 open

private:
    void Init();
    void OnCreated() override;
    void OnEnabled() override;
    void OnStep() override;
    Ref<Body> body;
    float nowAngle = 1;
    float speed = 0;
    float wasVelocity = 0;
};
