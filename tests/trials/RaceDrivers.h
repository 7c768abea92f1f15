#pragma once
#include "devtools/TestDrivers.h"
#include <array>

// A player with some experience: follows the racing line more closely with every round, steers more accurately, and
// fires at cars within reach. After several hundred rounds it drives almost as well as SimpleDriver.
class LearnedDriver : public SimpleDriver
{
public:
    int rounds = 40; // rounds played so far
    float Skill() const { return float(rounds) / float(rounds + 40); }

private:
    void OnStarted() override;
    void Drive(const Sight& seen) override;
    void UsePowerUps();
    float slip = 0; // steering error in degrees
    double slipsUntil = 0;
    std::array<double, 3> readyAt{}; // by slot; includes the reaction time
};

// A beginner who steers with the arrow keys, doesn't know the track, only sees a short stretch of road on the screen,
// and fires without aiming.
class NewcomerDriver : public TestDriver
{
public:
    NewcomerDriver() { reaction = 0.3f; }
    float sight = 25; // visible distance in metres

private:
    void Drive(const Sight& seen) override;
    void OnDisabled() override;
    float SeenRoad(Vector3 place) const; // metres
    void UsePowerUps();
    std::array<float, 3> readyFor{}; // seconds, by slot
    int side = 0;                    // pressed key: -1 left, 1 right
    double holdsUntil = 0, decidesAt = 0;
};
