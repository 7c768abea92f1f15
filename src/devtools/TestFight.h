#pragma once
#include "modes/RaceMissionController.h"

// An endless race on any level, in which all cars drive by themselves and use all power-ups of the catalogue in turn.
// Helps to find faults that only show after a while, and to take screenshots.
class TestFight : public RaceMissionController
{
public:
    int GetLaps() const override { return 1 << 20; }
    void InitTutorial() override {}
    void BotsPreregisterAction() override;
    const Object& GetRespawnForPlayer(int index) override;
    void StartGame() override;

private:
    void OnDestroyed() override; // prints the results
};

// Uses the driver's power-ups in turn. Before each use, it equips the next power-up of that slot from the catalogue.
class PowerUpTester : public Component
{
    void OnFrame() override;
    void Use(Driver& driver, int slot);
    double nextUse = 0;
    int slot = 0, used[3] = {0, 0, 0};
};
