#pragma once
#include "devtools/TestDrivers.h"
#include <array>

// Somebody who has played for a while: his line gets better, his hand steadier, and he fires at whom he can hit.
// After some hundred rounds he drives as well as a test driver can.
class LearnedDriver : public SimpleDriver
{
public:
    int rounds = 40; // that he has played
    float Skill() const { return float(rounds) / float(rounds + 40); }

private:
    void OnStarted() override;
    void Drive(const Sight& seen) override;
    void UsePowerUps();
    float slip = 0; // degrees that he steers beside the line
    double slipsUntil = 0;
    std::array<double, 3> readyAt{}; // by slot: he needs a moment to see a chance
};

// Holds the arrow keys, sees what the camera shows of the road, up to 25 m, has never been here, and fires when he
// remembers to.
class NewcomerDriver : public TestDriver
{
public:
    NewcomerDriver() { reaction = 0.3f; }
    float sight = 25; // metres of the road that he looks at

private:
    void Drive(const Sight& seen) override;
    void OnDisabled() override;
    float SeenRoad(Vector3 place) const; // metres
    void UsePowerUps();
    std::array<float, 3> readyFor{}; // seconds, by slot
    int side = 0;                    // that he presses: -1 left, 1 right
    double holdsUntil = 0, decidesAt = 0;
};
