#pragma once
// Helpers for playing whole rounds without user input, for tests and the option --drive.
#include "engine/maths/Maths.h"
#include <functional>
#include <vector>

class CarScript;
class GameMissionController;

namespace Trial
{
constexpr float Frame = 1.f / 60; // seconds

float RunUntil(const std::function<bool()>& isDone, float atMost); // returns the elapsed seconds

void Enter(GameMissionController& round, bool inTruck = false);
void Begin(GameMissionController& round);        // enters the round and skips the briefing
void SkipBriefing(GameMissionController& round); // waits until the round has loaded, then until it starts
void DisableControls();                          // ignores the player's steering and pedals

struct Habits
{
    float reaction, clumsy, patience;       // seconds; degrees; seconds stuck before reversing
    float sharpFrom = 180, sharpWithin = 0; // brakes for targets further aside (degrees) and closer (metres) than this
};

// Drives a car like a human: reacts to its target with a delay and steers inaccurately.
class SimulatedPlayer
{
public:
    void Slip(const Habits& habits); // call in each frame before Drive
    void Drive(CarScript& car, Vector3 target, const Habits& habits);

private:
    struct Sight
    {
        double time;
        Vector3 target;
    };
    std::vector<Sight> seen;
    double slipsUntil = 0, backsUntil = 0;
    float slip = 0, standing = 0;
};
}
