#pragma once
#include "modes/RaceMissionController.h"

// A race without an end, on any level, in which nobody steers by hand and everybody uses all power-ups of the
// catalogue, one after the other. For finding what breaks after ten minutes, and for pictures.
class TestFight : public RaceMissionController
{
public:
    int GetLaps() const override { return 1 << 20; }
    void InitTutorial() override {} // whoever looks at it knows the mode
    void BotsPreregisterAction() override;
    const Object& GetRespawnForPlayer(int index) override;
    void StartGame() override;

private:
    void OnDestroyed() override; // tells how it went
};

// Uses a driver's power-ups. What was used is replaced by the next of its kind.
class PowerUpTester : public Component
{
    void OnFrame() override;
    void Use(Driver& driver, int slot);
    double nextUse = 0;
    int slot = 0, used[3] = {0, 0, 0};
};
