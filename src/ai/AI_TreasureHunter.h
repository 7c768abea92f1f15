#pragma once
#include "ai/AI_Deathmatch.h"

class TreasureHuntGameController;

// A bot of the treasure hunt. Where the treasure is decides what it does.
class AI_TreasureHunter : public AI_Deathmatch
{
public:
    enum class WhatIDo
    {
        walk, // anywhere: there is nothing to have
        hunt, // whoever has it
        drop, // brings it home
        pickup
    };
    WhatIDo myState = WhatIDo::walk;
    float zeal = 0.3f; // nobody saves his motor here: so far from its favourite speed to the top speed

    AI_TreasureHunter() { aimWidth = 1; }
    std::string_view CurrentAction() const; // myState, for developers

    void OnFrame() override;
    void CheckSituation() override;
    bool Stuck() override;
    bool IsCatchWayPoint(const Object& car, const WayPoint& point) const override;
    float CalculateSpeed(float firstAngle, float multipler) override;

private:
    TreasureHuntGameController* hunt() const;
    void WalkOrBlah();
    void DropTreasure(); // at home
    void Hunt();         // whoever has it
    void PickUpTreasure();
    void Follow(WhatIDo task, Vector3 target); // by the roads, and straight on as soon as nothing is in between
    void DriveTo(Vector3 target);
    bool IsWayFree(Vector3 target);

    bool isFree = false; // the way, at the last look
    float freeDump = 0;  // seconds to the next one
};
