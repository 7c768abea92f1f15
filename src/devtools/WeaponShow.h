#pragma once
#include "devtools/TestFight.h"

// Every power-up in use, one after another, four seconds each: `--scene WeaponShow --seconds 14 --picture rocket.png`.
// They come in the catalogue's order, fired ones first; at the end cars are wrecked.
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
