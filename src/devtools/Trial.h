#pragma once
// What all trials of whole rounds have in common.
#include <functional>

class GameMissionController;

namespace Trial
{
constexpr float Frame = 1.f / 60; // seconds

float RunUntil(const std::function<bool()>& isDone, float atMost); // gives the seconds that it took

void Enter(GameMissionController& round, bool inTruck = false);
void Begin(GameMissionController& round); // enters it, taps the briefing away, and waits for the green light
void LetGoOfControls();                   // somebody else will drive the player's car
}
