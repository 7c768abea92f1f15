#pragma once
#include "ai/AI_Deathmatch.h"

// Drives laps, for a bot or for a player who has finished. Near the player it goes at its favourite speed; far from him
// the leader goes a little faster and each one behind a little slower, so that the field draws apart. After the start,
// its line holds the field together: whoever is behind the player cuts the bends, and whoever is ahead leaves him the
// inside, the more the further away. That is worth up to 10 % of pace, and nobody drives faster than his car can.
class AI_Race : public AI_Deathmatch
{
public:
    float onStartDumpTime = 10; // seconds in which those further back start slower

    void InitBot() override;
    void OnFrame() override;
    void CheckSituation() override;
    bool IsCatchWayPoint(const Object& car, const WayPoint& point) const override;
    Vector3 Passing(const WayPoint& point) const override;
    virtual std::vector<Ref<Driver>> GetRacers();

protected:
    void Drive(bool withStart); // what it does in each frame in which it may
    void CheckWayEnd();         // goes on to anywhere
    void MoveCurPos() { ++curpos; }

private:
    float ChooseSpeed();

    float personalSpeedChange = 1;
    float onStartDump = 0;       // above 0 while it starts
    int isTimeToChangeSpeed = 0; // looks at the situation until it chooses another speed
};
