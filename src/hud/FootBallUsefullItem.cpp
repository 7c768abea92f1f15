#include "hud/FootBallUsefullItem.h"

#include "modes/FootBallItem.h"
#include "vehicle/CarScript.h"

void FootBallUsefullItem::UpdateInterestPoint()
{
    constexpr float Close = 7; // metres
    const FootBallItem* const ball = FootBallItem::instance.Get();
    const CarScript* const car = Car();
    isVisible = ball && !ball->IsHidden() && car && !car->isDestroyed &&
                Distance(Flat(car->Owner().Position()), Flat(ball->Owner().Position())) > Close;
    if (ball)
        interestPoint = Flat(ball->Owner().Position());
}

DESCRIBE(FootBallUsefullItem, UsefullItemDistance);
