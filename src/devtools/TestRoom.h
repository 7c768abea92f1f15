#pragma once
#include "modes/GameMissionController.h"

// A minimal round for driving a car: one participant with one car, and the old HUD.
class TestRoomController : public GameMissionController
{
public:
    using GameMissionController::SpawnCar;
    void SpawnCar();

private:
    void OnStarted() override;
    void OnFrame() override {} // no clock and no results
    Ref<Object> TestCar;       // template
};
