#pragma once
// What all trials of whole rounds have in common.
#include "engine/maths/Maths.h"
#include <functional>
#include <vector>

class CarScript;
class GameMissionController;

namespace Trial
{
constexpr float Frame = 1.f / 60; // seconds

float RunUntil(const std::function<bool()>& isDone, float atMost); // gives the seconds that it took

void Enter(GameMissionController& round, bool inTruck = false);
void Begin(GameMissionController& round); // enters it, taps the briefing away, and waits for the green light
void LetGoOfControls();                   // somebody else will drive the player's car

struct Habits
{
    float reaction, clumsy, patience;       // seconds; degrees; seconds that he stands before he backs out
    float sharpFrom = 180, sharpWithin = 0; // degrees, metres: he brakes for what lies so far aside and so near
};

// The eyes and hands of a person: he sees where he wants to go as it was a moment ago, and steers past it.
class Hands
{
public:
    void Slip(const Habits& habits); // in each frame, before he drives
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
