#include "multiplayer/ModeActions.h"

#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "vehicle/CarScript.h"

using namespace Dromvex::Network;
using ActionType = ActionInfoParam::Type;

template <class T>
static const T& As(const ActionInfoParam::MainParam& action)
{
    return static_cast<const T&>(action);
}

template <class T>
static Vector3 PointOf(const T& action)
{
    return {action.PointX.Value(), action.PointY.Value(), action.PointZ.Value()};
}

static Driver* ParticipantWithCar(int index)
{
    Driver* const driver = GameMissionController::Player(index);
    return driver && driver->currentCar ? driver : nullptr;
}

void HandleHunt(const ActionInfoParam::MainParam& action)
{
    TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
    if (!hunt || !hunt->treasure)
        return;
    TreasureHuntItem& treasure = *hunt->treasure;
    switch (action.ActionType())
    {
    case ActionType::HuntingEndGame:
        return hunt->EndGameLocaly();
    case ActionType::HuntingSpawn:
    {
        const auto& spawn = As<HuntingSpawnParam>(action);
        treasure.Drop(PointOf(spawn), /*isWithDelay*/ true);
        treasure.respauntID = spawn.RespawnId.Value();
        return;
    }
    case ActionType::HuntingCatch:
    {
        const auto& caught = As<HuntingCatchParam>(action);
        if (const Driver* driver = ParticipantWithCar(caught.DriverId.Value()))
            hunt->CarCatchedTreasure(*driver->currentCar, caught.RespawnId.Value(), /*isFromNet*/ true);
        return;
    }
    case ActionType::HuntingDeathDrop:
        return treasure.Drop(PointOf(As<HuntingDeathDropParam>(action)), /*isWithDelay*/ false);
    case ActionType::HuntingOwnerChange:
        if (Driver* driver = ParticipantWithCar(As<HuntingOwnerChangeParam>(action).DriverId.Value()))
            treasure.ApplyOwnerDriver(*driver, /*isFromServer*/ true);
        return;
    case ActionType::HuntingCollect:
        if (const Driver* driver = ParticipantWithCar(As<HuntingCollectParam>(action).DriverId.Value()))
            hunt->CarCollectTreasure(*driver->currentCar);
        return;
    default:
        return;
    }
}
