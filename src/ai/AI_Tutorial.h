#pragma once
#include "ai/AI_Deathmatch.h"

class EndlessModeGameController;

// Drives in `endlessTutorial`, a practice delivery that players can't reach. It drives either the player's car, before
// the green light and at the end, or another car that waits for the player and catches up. It doesn't reverse out of
// walls and has no weapons.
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

    float distance() const;           // squared distance to the player's car, m²
    float CheckWith(bool left) const; // metres from the player's car to the wall on this side, up to 6; otherwise 100
    void GoAway() override;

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
    std::optional<Vector3> lastWay; // set by GoAway, for a Steady car: drives only to this point
};
