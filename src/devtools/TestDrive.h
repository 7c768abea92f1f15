#pragma once
#include "devtools/TestDrivers.h"
#include "round/RoundView.h"

class CarScript;

// Cars on a level without a game mode. LaunchOptions::cars sets their number. The player controls the first one, unless
// LaunchOptions::drive makes all of them drive by themselves.
class TestDrive : public Component, public RoundView
{
public:
    std::vector<Ref<CarScript>> cars;
    const Object& StartPlace(int number) const;

    bool IsRound() const override { return true; }
    CarScript* MyCar() const override;
    void RespawnCar(CarScript& car) override; // at the nearest road point, if the level has any

private:
    void OnCreated() override;
    void OnStarted() override;
    void AddCar(int number);
    void ShowControls();
};
