#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class CarScript;

// Where a treasure is wanted. It is lit, and counts, only while somebody carries one that belongs here.
class TreasureHuntDropPlace : public Component
{
public:
    float reach = 3.9f; // metres from its middle
    Vector3 myPosition() const { return _myPos; }

private:
    void OnCreated() override;
    void OnFrame() override;
    Vector3 _myPos{0};
};

bool Touches(const CarScript& car, Vector3 place, float reach); // with any corner of it
