#include "hud/FootBallUsefullItem.h"

#include "modes/FootBallItem.h"
#include "modes/GameMissionController.h"
#include "vehicle/CarScript.h"

void FootBallUsefullItem::UpdateInterestPoint()
{
    constexpr float Close = 7; // metres
    const FootBallItem* const ball = FootBallItem::instance.Get();
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = Car();
    isVisible = ball && !ball->IsHidden() && round && round->IsPlay() && car && !car->isDestroyed &&
                !(ball->owner && ball->owner == round->Me()) &&
                Distance(Flat(car->Owner().Position()), Flat(ball->Owner().Position())) > Close;
    if (ball)
        interestPoint = Flat(ball->Owner().Position());
}

DESCRIBE(FootBallUsefullItem, UsefullItemDistance);
