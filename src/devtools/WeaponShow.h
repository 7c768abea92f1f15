#pragma once
#include "devtools/TestFight.h"

// Shows each power-up of the shop for four seconds, in the order of the catalogue. At the end, two cars are wrecked.
// For screenshots: `--scene WeaponShow --seconds 11 --picture rocket.png`.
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
