#include "devtools/TestRoom.h"

#include "engine/core/World.h"
#include "modes/MapInfo.h"
#include "older/GUIinGame.h"
#include "profile/DriverData.h"
#include "round/Driver.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

void TestRoomController::OnStarted()
{
    ClientDriverRegistration(std::make_unique<Driver>("", DriverData()));
    SpawnCar();
    gameState = GameState::Play; // the pause button only works in this state
}

void TestRoomController::SpawnCar()
{
    CarScript& car = *Copy(*TestCar, Up, NoTurn).Get<CarScript>();
    MapInfo::instance()->mainCamera = World::FindOne<CameraCar>();
    SetPlayerCurrentCarLocaly(0, car);
    World::FindOne<GUIinGame>()->SetPlayer(car);
}

DESCRIBE(TestRoomController, GameMissionController, TestCar);
