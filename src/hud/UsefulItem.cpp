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

void UsefulItem::OnLateFrame()
{
    UpdateInterestPoint();
    renderer->SetOn(isVisible);
    const CarScript* const car = isVisible ? Car() : nullptr;
    if (!car)
        return;
    const Vector3 place = car->Owner().Position();
    distVect = interestPoint - place;
    Owner().SetPose(place, Turn(Heading(distVect), Up));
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
