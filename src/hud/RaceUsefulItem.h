#pragma once
#include "hud/UsefulItem.h"

class Graph;

// Points along the road ahead, and is red while the car faces the wrong way.
class RaceUsefulItem : public UsefulItem
{
private:
    void OnStarted() override;
    void UpdateInterestPoint() override;
    void OnLateFrame() override;
    void WarnOfWrongWay(const CarScript& car, Vector3 along);

    Ref<Graph> roads;
    Vector3 home{0};     // of the arrow, on the ground before the car
    float backwards = 0; // seconds that the car has faced the wrong way
};
