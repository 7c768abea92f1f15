#pragma once
#include "devtools/TestFight.h"

// Shows every power-up for four seconds, for screenshots: `--scene WeaponShow --seconds 11 --picture rocket.png`. The
// order is that of the catalogue, starting with the fire power-ups. At the end, cars are wrecked.
class WeaponShow : public TestFight
{
public:
    static constexpr float TimeOfEach = 4; // seconds
    void BotsPreregisterAction() override;
    void StartGame() override;
    void OnFrame() override;

private:
    Routine Show();
    void Place();
    void Drive();
    bool isRunning = false, isOver = false;
};
