#pragma once
#include "ai/AI_Deathmatch.h"

class EndlessModeGameController;

// Drives along the road in the first lesson. Either it drives the player's car until they take over, or a car beside it
// that waits for the player and catches up. It never reverses and has no weapons.
class AI_Tutorial : public AI_Deathmatch
{
public:
    enum Behavior
    {
        Autopilot,
        KeepsPace,
        Steady,
        Gone = 6
    };
    int behavior = Steady;

    float distance() const;           // to the player, squared metres
    float CheckWith(bool left) const; // metres from the player to the wall on this side; 100 if there is none
    void GoAway() override;           // drives on only to its next way point

    void OnFrame() override;
    void CheckSituation() override;
    bool Stuck() override { return false; }
    bool IsCatchWayPoint(const Object& car, const WayPoint& point) const override;
    void CheckAbilitysUse() override {}

private:
    void OnStarted() override;
    Routine WaitCar();
    void RunByWay(const CarScript& player);
    float Gas(float distance) const; // returns the throttle; distance: metres to the player

    Ref<EndlessModeGameController> gmc;
    std::optional<Vector3> lastWay; // set by GoAway: drives only to this point
};
