#pragma once
#include "engine/core/Component.h"

class CarScript;
class Visible;

// Arrow on the ground at the player's car that points to a position.
class UsefulItem : public Component
{
public:
    void SetInterestPoint(Vector3 point) { interestPoint = point; }

    Ref<Visible> renderer;

protected:
    virtual void UpdateInterestPoint() {} // called first in OnLateFrame
    void OnLateFrame() override;
    CarScript* Car(); // the player's

    Vector3 interestPoint{0}, distVect{0}; // the position, and the vector from the car to it
    bool isVisible = true;

private:
    Ref<CarScript> me;
};

// UsefulItem with a marker in front of the arrow. The further away the position, the further out the marker.
class UsefullItemDistance : public UsefulItem
{
public:
    Ref<Object> distanceSprite;                 // the marker
    float minScale = 1, maxScale = 0.6f;        // scale of the marker, when near and far
    float minDistance = -0.5f, maxDistance = 5; // metres in front, when near and far
    static constexpr float maxDst = 50;         // metres; from this distance on, the position counts as far

protected:
    void UpdateInterestPoint() override; // hides the arrow once the car is destroyed
    void OnLateFrame() override;
};
