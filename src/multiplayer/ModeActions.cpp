#include "multiplayer/ModeActions.h"

#include "modes/FootBallItem.h"
#include "modes/FootBallMissionController.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "vehicle/CarScript.h"

using namespace Dromvex::Network;
using ActionType = ActionInfoParam::Type;

static Driver* ParticipantWithCar(int index)
{
    Driver* const driver = GameMissionController::Player(index);
    return driver && driver->currentCar ? driver : nullptr;
}

void HandleFootball(const ActionInfoParam::MainParam& action)
{
    auto* const match = dynamic_cast<FootBallMissionController*>(GameMissionController::Instance());
    FootBallItem* const ball = FootBallItem::instance.Get();
    if (!match || !ball)
        return;
    switch (action.ActionType())
    {
    case ActionType::FootballGoal:
        return match->Goal(As<FootballGoalParam>(action).Team.Value(), As<FootballGoalParam>(action).Driver.Value(),
                           /*isFromNet*/ true);
    case ActionType::FootballKickExplosion:
    {
        const auto& kick = As<FootballKickExplosionParam>(action);
        return ball->ExplosionKick(PointOf(kick), nullptr, kick.Power.Value(), /*isFromNet*/ true,
                                   {kick.PositionX.Value(), kick.PositionY.Value(), kick.PositionZ.Value()});
    }
    case ActionType::FootballKick:
    {
        const auto& kick = As<FootballKickParam>(action);
        const Vector3 velocity{kick.VelocityX.Value(), kick.VelocityY.Value(), kick.VelocityZ.Value()};
        ball->Kick(velocity, Length(velocity), /*isFromNet*/ true);
        ball->Owner().SetPosition(PointOf(kick));
        return;
    }
    case ActionType::FootballCatch:
        if (Driver* driver = ParticipantWithCar(As<FootballCatchParam>(action).Driver.Value()))
            ball->PickUp(*driver, /*isFromNet*/ true);
        return;
    default:
        return;
    }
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
        for (const auto& driver : hunt->players)
            hunt->SettleResult(*driver);
        return hunt->EndGameLocaly();
    case ActionType::HuntingSpawn:
    {
        const auto& spawn = As<HuntingSpawnParam>(action);
        if (!hunt->FallsAt(PointOf(spawn))) // nobody could get there; who decides next lets another one fall
            return;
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
