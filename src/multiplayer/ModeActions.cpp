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

// ------------------------------------------------------------------------------------------------------------ the ball
static FootBallItem* Ball() // none in other modes
{
    return dynamic_cast<FootBallMissionController*>(GameMissionController::Instance()) ? FootBallItem::instance.Get()
                                                                                       : nullptr;
}

void HandleFootballGoal(const FootballGoalParam& action)
{
    if (Ball())
        dynamic_cast<FootBallMissionController&>(*GameMissionController::Instance())
            .Goal(action.Team.Value(), action.Driver.Value(), /*isFromNet*/ true);
}

void HandleFootballKickExplosion(const FootballKickExplosionParam& action)
{
    if (FootBallItem* ball = Ball())
        ball->ExplosionKick(PointOf(action), nullptr, action.Power.Value(), /*isFromNet*/ true,
                            {action.PositionX.Value(), action.PositionY.Value(), action.PositionZ.Value()});
}

void HandleFootballKick(const FootballKickParam& action)
{
    FootBallItem* const ball = Ball();
    if (!ball)
        return;
    const Vector3 velocity{action.VelocityX.Value(), action.VelocityY.Value(), action.VelocityZ.Value()};
    ball->Kick(velocity, Length(velocity), /*isFromNet*/ true);
    ball->Owner().SetPosition(PointOf(action));
}

void HandleFootballCatch(const FootballCatchParam& action)
{
    FootBallItem* const ball = Ball();
    if (Driver* driver = ParticipantWithCar(action.Driver.Value()); driver && ball)
        ball->PickUp(*driver, /*isFromNet*/ true);
}

// -------------------------------------------------------------------------------------------------------- the treasure
static TreasureHuntGameController* Hunt() // none in other modes
{
    TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
    return hunt && hunt->treasure ? hunt : nullptr;
}

void HandleHuntingEndGame()
{
    TreasureHuntGameController* const hunt = Hunt();
    if (!hunt)
        return;
    for (const auto& driver : hunt->players)
        hunt->SettleResult(*driver);
    hunt->EndGameLocaly();
}

void HandleHuntingSpawn(const HuntingSpawnParam& action)
{
    TreasureHuntGameController* const hunt = Hunt();
    if (!hunt || !hunt->FallsAt(PointOf(action))) // nobody could get there; who decides next lets another one fall
        return;
    hunt->treasure->Drop(PointOf(action), /*isWithDelay*/ true);
    hunt->treasure->respauntID = action.RespawnId.Value();
}

void HandleHuntingCatch(const HuntingCatchParam& action)
{
    TreasureHuntGameController* const hunt = Hunt();
    if (const Driver* driver = ParticipantWithCar(action.DriverId.Value()); driver && hunt)
        hunt->CarCatchedTreasure(*driver->currentCar, action.RespawnId.Value(), /*isFromNet*/ true);
}

void HandleHuntingDeathDrop(const HuntingDeathDropParam& action)
{
    if (TreasureHuntGameController* hunt = Hunt())
        hunt->treasure->Drop(PointOf(action), /*isWithDelay*/ false);
}

void HandleHuntingOwnerChange(const HuntingOwnerChangeParam& action)
{
    TreasureHuntGameController* const hunt = Hunt();
    if (Driver* driver = ParticipantWithCar(action.DriverId.Value()); driver && hunt)
        hunt->treasure->ApplyOwnerDriver(*driver, /*isFromServer*/ true);
}

void HandleHuntingCollect(const HuntingCollectParam& action)
{
    TreasureHuntGameController* const hunt = Hunt();
    if (const Driver* driver = ParticipantWithCar(action.DriverId.Value()); driver && hunt)
        hunt->CarCollectTreasure(*driver->currentCar);
}
