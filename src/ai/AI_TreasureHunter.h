#pragma once
#include "ai/AI_Deathmatch.h"

class TreasureHuntGameController;

// A bot of the treasure hunt. The state of the treasure decides what it does.
class AI_TreasureHunter : public AI_Deathmatch
{
public:
    enum class WhatIDo
    {
        walk, // drives to random points while there is no treasure, and after the round
        hunt, // chases the carrier
        drop, // delivers the treasure
        pickup
    };
    WhatIDo myState = WhatIDo::walk;
    float zeal = 0.3f; // 0: drives at its favourite speed, 1: at top speed

    AI_TreasureHunter() { aimWidth = 1; }
    std::string_view CurrentAction() const; // myState as text, for debugging

    void OnFrame() override;
    void CheckSituation() override;
    bool Stuck() override;
    bool IsCatchWayPoint(const Object& car, const WayPoint& point) const override;
    float CalculateSpeed(float firstAngle, float multipler) override;

private:
    TreasureHuntGameController* hunt() const;
    void WalkOrBlah();
    void DropTreasure();
    void Hunt();
    void PickUpTreasure();
    void Follow(WhatIDo task, Vector3 target); // along the roads, or straight if nothing is in the way
    void DriveTo(Vector3 target);
    bool IsWayFree(Vector3 target);

    bool isFree = false; // result of the last IsWayFree check
    float freeDump = 0;  // seconds until the next check
};
