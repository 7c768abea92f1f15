#include "hud/RaceUsefulItem.h"

#include "ai/Graph.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Model.h"
#include "modes/GameMissionController.h"
#include "modes/RoundHud.h"
#include "vehicle/CarScript.h"

static constexpr float WrongWay = 100; // degrees from the road

void RaceUsefulItem::OnStarted()
{
    roads = World::FindOne<Graph>();
    home = renderer->Owner().LocalPosition();
}

void RaceUsefulItem::UpdateInterestPoint()
{
    constexpr int Ahead = 2;     // way points
    constexpr float Follows = 6; // shares a second: way points lie in steps
    constexpr float Far = 40;    // metres: the car was put back
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = Car();
    isVisible = round && round->IsPlay() && !round->IsDriverFinished(round->me) && car && !car->isDestroyed && roads;
    const WayPoint* point = isVisible ? roads->Point(roads->FindClosestPoint(car->Owner().Position())) : nullptr;
    if (!point)
        return;
    WarnOfWrongWay(*car, point->Owner().Forward());
    for (int i = 0; i < Ahead && !point->OutWays().empty(); ++i)
        point = roads->Point(point->OutWays().front().bIndex);
    const Vector3 place = point->Owner().Position();
    const bool isFar = Distance(place, interestPoint) > Far;
    interestPoint = isFar ? place : Lerp(interestPoint, place, Follows * Clock::FrameTime());
}

void RaceUsefulItem::OnLateFrame()
{
    UsefulItem::OnLateFrame();
    if (!renderer->IsOn())
        return;
    Owner().SetRotation(LookAlong(distVect)); // the road may climb
    const float aside = AngleBetween(Flat(distVect), Flat(Car()->Owner().Forward()));
    constexpr Vector3 aboveDust{0, 2.1f, 0.8f}; // that the car raises behind it
    renderer->Owner().SetLocalPosition(aside > WrongWay ? home + aboveDust : home);
    renderer->Owner().Get<Model>()->OwnMaterial().cover = Color::Hex(0xFF3030, aside > WrongWay);
}

// Checkpoints warn too, but they lie far apart. Also whoever stands is told: he is about to drive off.
void RaceUsefulItem::WarnOfWrongWay(const CarScript& car, Vector3 along)
{
    constexpr float Patience = 1; // seconds: who only spins sees it himself
    const bool facesBack = AngleBetween(car.Owner().Forward(), along) > WrongWay;
    if (!facesBack && backwards > Patience)
        RoundHud::HideWrongWay();
    backwards = facesBack ? backwards + Clock::FrameTime() : 0;
    if (backwards > Patience)
        RoundHud::ShowWrongWay();
}

DESCRIBE(RaceUsefulItem, UsefulItem);
