#pragma once
#include "ai/AI_Deathmatch.h"
#include "vehicle/CarScript.h"

class EndlessModeGameController;

// A bot on the delivery road. It drives more slowly than the truck and, except for taxis, rams the truck when they are
// side by side. The truck's horn scares it away. Far behind the truck, it is taken out of play.
class AI_Endless : public AI_Deathmatch
{
public:
    enum Behavior
    {
        Barrels = 1, // rams the truck
        Unset = 2,
        Dead = 4,
        Gone = 6,
        Taxi = 7,   // just an obstacle
        Burning = 8 // rams the truck, and its flames heat the trailer
    };
    int behavior = Unset; // set by the template, then by the round when it puts the bot on the road
    float dist = 0;       // for IsSparedByZones; 0 in all templates
    bool IsSparedByZones() const;

    const CarScript* Car() const { return wasCar.Get(); }
    bool isTruck();
    bool Burns() const { return fireWeaponGameObgect && fireWeaponGameObgect->IsActive(); }
    void Begin();     // call when the car is back on the road
    void ResetRope(); // stops ramming the truck for a while, and puts out the bot's own flames
    void GoAway() override;
    // True if the car is passing the way point, anywhere across the road.
    static bool IsCatchWayPointEndless(const Object& car, const WayPoint* point);

    void InitBot() override;
    void OnFrame() override;
    void CheckSituation() override;
    float CheckPosDelta() const override { return 5; }
    void CheckAbilitysUse() override {}
    void DrawWay(Blends& blends) override; // draws only the way to the next point

private:
    Routine WaitCar();
    bool IsLeftBehind();
    bool Shove();
    void WaitForRoad();

    Ref<EndlessModeGameController> gmc;
    Ref<Object> fireWeaponGameObgect;
    float onStartDump = 0;           // each unit reduces the speed by 12% of the truck's top speed
    float shoves = 0, keepsAway = 0; // seconds spent ramming, and seconds left to keep away
};
