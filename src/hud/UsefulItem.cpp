#include "hud/UsefulItem.h"

#include "engine/drawing/Visible.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"

CarScript* UsefulItem::Car()
{
    if (!me)
        me = RoundView::Now().MyCar();
    return me.Get();
}

// Returns how far to move the arrow away from the car, in metres. If it points up the screen, the player's name would
// cover it.
static float DistanceFromName(Vector3 way)
{
    constexpr float beyond = 2.8f, from = 0.7f, whole = 0.9f; // metres; cosines of the angle to the screen's vertical
    return beyond * Clamp01((Dot(way, Forward) - from) / (whole - from));
}

void UsefulItem::OnLateFrame()
{
    UpdateInterestPoint();
    renderer->SetOn(isVisible);
    const CarScript* const car = isVisible ? Car() : nullptr;
    if (!car)
        return;
    const Vector3 place = car->Owner().Position();
    distVect = interestPoint - place;
    const Quaternion way = Turn(Heading(distVect), Up);
    Owner().SetPose(place + way * Forward * DistanceFromName(way * Forward), way);
}

void UsefullItemDistance::UpdateInterestPoint()
{
    const CarScript* const car = Car();
    isVisible = isVisible && !(car && car->isDestroyed);
}

void UsefullItemDistance::OnLateFrame()
{
    UsefulItem::OnLateFrame();
    const float share = Clamp01(Length(distVect) / maxDst);
    distanceSprite->SetActive(renderer->IsOn());
    distanceSprite->SetLocalScale(Vector3(Lerp(minScale, maxScale, share)));
    distanceSprite->SetLocalPosition(Forward * Lerp(minDistance, maxDistance, share));
}

DESCRIBE(UsefulItem, Component, renderer);
DESCRIBE(UsefullItemDistance, UsefulItem, distanceSprite, minScale, maxScale, minDistance, maxDistance);
