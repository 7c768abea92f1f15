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
    constexpr float Follows = 6; // rate per second at which the arrow's target moves on to the next way point
    constexpr float Far = 40;    // metres; a longer step means that the car has been moved
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = Car();
    const bool wasVisible = isVisible; // false after a respawn
    isVisible = round && round->IsPlay() && !round->IsDriverFinished(round->me) && car && !car->isDestroyed && roads;
    const WayPoint* point = isVisible ? roads->Point(roads->FindClosestPoint(car->Owner().Position())) : nullptr;
    if (!point)
        return;
    WarnOfWrongWay(*car, point->Owner().Forward());
    for (int i = 0; i < Ahead && !point->OutWays().empty(); ++i)
        point = roads->Point(point->OutWays().front().bIndex);
    const Vector3 place = point->Owner().Position();
    const bool leaps = !wasVisible || Distance(place, interestPoint) > Far;
    interestPoint = leaps ? place : Lerp(interestPoint, place, Follows * Clock::FrameTime());
}

void RaceUsefulItem::OnLateFrame()
{
    UsefulItem::OnLateFrame();
    if (!renderer->IsOn())
        return;
    Owner().SetRotation(LookAlong(distVect)); // the road may slope
    const float aside = AngleBetween(Flat(distVect), Flat(Car()->Owner().Forward()));
    constexpr Vector3 aboveDust{0, 2.1f, 0.8f}; // metres; the car raises dust behind it
    renderer->Owner().SetLocalPosition(aside > WrongWay ? home + aboveDust : home);
    renderer->Owner().Get<Model>()->OwnMaterial().cover = Color::Hex(0xFF3030, aside > WrongWay);
}

// Checkpoints also warn of the wrong way, but they are far apart. This warning includes standing cars, because they are
// about to drive off.
void RaceUsefulItem::WarnOfWrongWay(const CarScript& car, Vector3 along)
{
    constexpr float Patience = 1; // seconds; drivers who only spin notice it themselves
    const bool facesBack = AngleBetween(car.Owner().Forward(), along) > WrongWay;
    if (!facesBack && backwards > Patience)
        RoundHud::HideWrongWay();
    backwards = facesBack ? backwards + Clock::FrameTime() : 0;
    if (backwards > Patience)
        RoundHud::ShowWrongWay();
}

DESCRIBE(RaceUsefulItem, UsefulItem);
