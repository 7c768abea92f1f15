#pragma once
#include "hud/UsefulItem.h"

class Graph;

// Arrow along the road ahead. Red while the car faces the wrong way.
class RaceUsefulItem : public UsefulItem
{
private:
    void OnStarted() override;
    void UpdateInterestPoint() override;
    void OnLateFrame() override;
    void WarnOfWrongWay(const CarScript& car, Vector3 along);

    Ref<Graph> roads;
    Vector3 home{0};     // usual place of the arrow, on the ground in front of the car
    float backwards = 0; // seconds that the car has faced the wrong way
};
