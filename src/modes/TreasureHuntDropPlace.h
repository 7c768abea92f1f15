#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class CarScript;

// A place to deliver treasures. It becomes active when a car takes a treasure that belongs here, and stays
// active until the delivery.
class TreasureHuntDropPlace : public Component
{
public:
    float reach = 3.9f; // metres from its centre
    Vector3 myPosition() const { return _myPos; }

private:
    void OnCreated() override;
    void OnFrame() override;
    Vector3 _myPos{0};
};

bool Touches(const CarScript& car, Vector3 place, float reach); // true if any part of the car is within reach
