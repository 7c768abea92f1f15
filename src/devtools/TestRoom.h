#pragma once
#include "modes/GameMissionController.h"

// The least that a car needs to be driven in a round: one participant and his car, with the older panel.
class TestRoomController : public GameMissionController
{
public:
    using GameMissionController::SpawnCar;
    void SpawnCar();

private:
    void OnStarted() override;
    void OnFrame() override {} // no clock, no results
    Ref<Object> TestCar;       // template
};
