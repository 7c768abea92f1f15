#pragma once
#include "ai/AI_Deathmatch.h"

class EndlessModeGameController;

// Drives along the road that is being laid: the newcomer's own car until he has the wheel, or one beside him that waits
// for him and hurries after him. It never backs out of anything, and carries no weapons.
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
    float CheckWith(bool left) const; // from the player to the wall beside him, metres; 100: there is none
    void GoAway() override;           // to the point that he has before him, and no further

    void OnFrame() override;
    void CheckSituation() override;
    bool Stuck() override { return false; }
    bool IsCatchWayPoint(const Object& car, const WayPoint& point) const override;
    void CheckAbilitysUse() override {}

private:
    void OnStarted() override;
    Routine WaitCar();
    void RunByWay(const CarScript& player);
    float Gas(float distance) const; // metres to the player

    Ref<EndlessModeGameController> gmc;
    std::optional<Vector3> lastWay; // he drives only there
};
