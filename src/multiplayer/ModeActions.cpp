#include "multiplayer/ModeActions.h"

#include "modes/FootBallItem.h"
#include "modes/FootBallMissionController.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "vehicle/CarScript.h"

using namespace Dromvex::Network;

static Driver* ParticipantWithCar(int index)
{
    Driver* const driver = GameMissionController::Player(index);
    return driver && driver->currentCar ? driver : nullptr;
}

void EndForAll(GameMissionController& round)
{
    for (const auto& driver : round.players)
        round.SettleResult(*driver);
    round.EndGameLocaly();
}

// ---------------------------------------------------------------------------------------------------------------- ball
static FootBallItem* Ball(GameMissionController& round) // null in other modes
{
    return dynamic_cast<FootBallMissionController*>(&round) ? FootBallItem::instance.Get() : nullptr;
}

void HandleFootballGoal(GameMissionController& round, const FootballGoalParam& action)
{
    if (auto* match = dynamic_cast<FootBallMissionController*>(&round); match && FootBallItem::instance)
        match->Goal(action.Team.Value(), action.Driver.Value(), /*isFromNet*/ true);
}

void HandleFootballKickExplosion(GameMissionController& round, const FootballKickExplosionParam& action)
{
    if (FootBallItem* ball = Ball(round))
        ball->ExplosionKick(PointOf(action), nullptr, action.Power.Value(), /*isFromNet*/ true,
                            {action.PositionX.Value(), action.PositionY.Value(), action.PositionZ.Value()});
}

void HandleFootballKick(GameMissionController& round, const FootballKickParam& action)
{
    FootBallItem* const ball = Ball(round);
    if (!ball)
        return;
    const Vector3 velocity{action.VelocityX.Value(), action.VelocityY.Value(), action.VelocityZ.Value()};
    ball->Kick(velocity, Length(velocity), /*isFromNet*/ true);
    ball->Owner().SetPosition(PointOf(action));
}

void HandleFootballCatch(GameMissionController& round, const FootballCatchParam& action)
{
    FootBallItem* const ball = Ball(round);
    if (Driver* driver = ParticipantWithCar(action.Driver.Value()); driver && ball)
        ball->PickUp(*driver, /*isFromNet*/ true);
}

// ------------------------------------------------------------------------------------------------------------ treasure
static TreasureHuntGameController* Hunt(GameMissionController& round) // null in other modes
{
    auto* const hunt = dynamic_cast<TreasureHuntGameController*>(&round);
    return hunt && hunt->treasure ? hunt : nullptr;
}

void HandleHuntingEndGame(GameMissionController& round)
{
    if (Hunt(round))
        EndForAll(round);
}

void HandleHuntingSpawn(GameMissionController& round, const HuntingSpawnParam& action)
{
    TreasureHuntGameController* const hunt = Hunt(round);
    // Ignore positions that aren't spawn points: players might not reach them. Another treasure will fall after
    // a while.
    if (!hunt || !hunt->FallsAt(PointOf(action)))
        return;
    hunt->treasure->Drop(PointOf(action), /*isWithDelay*/ true);
    hunt->treasure->respauntID = action.RespawnId.Value();
}

void HandleHuntingCatch(GameMissionController& round, const HuntingCatchParam& action)
{
    TreasureHuntGameController* const hunt = Hunt(round);
    if (const Driver* driver = ParticipantWithCar(action.DriverId.Value()); driver && hunt)
        hunt->CarCatchedTreasure(*driver->currentCar, action.RespawnId.Value(), /*isFromNet*/ true);
}

void HandleHuntingDeathDrop(GameMissionController& round, const HuntingDeathDropParam& action)
{
    if (TreasureHuntGameController* hunt = Hunt(round))
        hunt->treasure->Drop(PointOf(action), /*isWithDelay*/ false);
}

void HandleHuntingOwnerChange(GameMissionController& round, const HuntingOwnerChangeParam& action)
{
    TreasureHuntGameController* const hunt = Hunt(round);
    if (Driver* driver = ParticipantWithCar(action.DriverId.Value()); driver && hunt)
        hunt->treasure->ApplyOwnerDriver(*driver, /*isFromServer*/ true);
}

void HandleHuntingCollect(GameMissionController& round, const HuntingCollectParam& action)
{
    TreasureHuntGameController* const hunt = Hunt(round);
    if (const Driver* driver = ParticipantWithCar(action.DriverId.Value()); driver && hunt)
        hunt->CarCollectTreasure(*driver->currentCar);
}
