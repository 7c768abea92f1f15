#include "hud/FootBallUsefullItem.h"

#include "engine/drawing/Visible.h"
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

void FootBallUsefullItem::OnLateFrame()
{
    constexpr float Far = 50, Near = 8, Ahead = 4; // metres
    UsefulItem::OnLateFrame();
    if (!marker)
        return;
    marker->SetActive(renderer->IsOn());
    const float share = Clamp01(Length(distVect) / Far);
    marker->SetLocalScale(Vector3(Lerp(0.6f, 0.4f, share)));
    marker->SetLocalPosition(Forward * (Near + Ahead * share));
}

DESCRIBE(FootBallUsefullItem, UsefulItem, marker);
