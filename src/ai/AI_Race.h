#pragma once
#include "ai/AI_Deathmatch.h"

// Drives laps, for a bot or as the player's autopilot. Near the player, it drives at its favourite speed. Further
// away, the leader drives a little faster and each car behind a little slower, so that the field spreads out. After the
// start, the racing line keeps the field together: bots behind the player cut corners, and bots ahead leave the inside
// to the player, more so at a greater distance.
class AI_Race : public AI_Deathmatch
{
public:
    float onStartDumpTime = 10; // seconds in which cars further back start more slowly

    void InitBot() override;
    void OnFrame() override;
    void CheckSituation() override;
    bool IsCatchWayPoint(const Object& car, const WayPoint& point) const override;
    Vector3 Passing(const WayPoint& point) const override;
    virtual std::vector<Ref<Driver>> GetRacers();

protected:
    void Drive(bool withStart);     // call each frame while the car can drive; withStart: slow during onStartDumpTime
    void CheckWayEnd();             // continues to a random point at the end of the route
    void MoveCurPos() { ++curpos; } // skips the next point of the route

private:
    float ChooseSpeed();

    float personalSpeedChange = 1;
    bool isStarting = false;     // during onStartDumpTime
    int isTimeToChangeSpeed = 0; // calls of CheckSituation until it chooses another speed
};
