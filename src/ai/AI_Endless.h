#pragma once
#include "ai/AI_Deathmatch.h"

class EndlessModeGameController;

// Somebody on the delivery road. He follows it, slower than the truck, and whoever finds the truck beside him shoves
// it. The horn drives him off. Far behind the truck he is taken out of play.
class AI_Endless : public AI_Deathmatch
{
public:
    enum Behavior
    {
        Barrels = 1, // shoves
        Dead = 4,
        Gone = 6,
        Taxi = 7,   // only in the way
        Burning = 8 // shoves, and trails flames that heat the trailer
    };
    int behavior = 2; // no part yet: the templates give it
    float dist = 0;   // the level's: from 30 on, places that kill all others spare him in some of these parts
    bool IsSparedByZones() const;

    const CarScript* Car() const { return wasCar.Get(); }
    bool isTruck();
    bool Burns() const { return fireWeaponGameObgect && fireWeaponGameObgect->IsActive(); }
    void Begin();     // back on the road
    void ResetRope(); // he lets go of the truck, and his fire goes out
    void GoAway() override;
    // He has driven through a gate across the road, turned with the point.
    static bool IsCatchWayPointEndless(const Object& car, const WayPoint* point);

    void InitBot() override;
    void OnFrame() override;
    void CheckSituation() override;
    float CheckPosDelta() const override { return 5; }
    void CheckAbilitysUse() override {}
    void DrawWay(Blends& blends) override; // only to the next point: the road is one line

private:
    Routine WaitCar();
    bool IsLeftBehind();
    bool Shove();
    void WaitForRoad();

    Ref<EndlessModeGameController> gmc;
    Ref<Object> fireWeaponGameObgect;
    float onStartDump = 0;           // each unit takes 12 % of the truck's speed
    float shoves = 0, keepsAway = 0; // seconds
};
