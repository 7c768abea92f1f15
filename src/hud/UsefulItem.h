#pragma once
#include "engine/core/Component.h"

class CarScript;
class Visible;

// An arrow on the ground at the player's car that points to a place.
class UsefulItem : public Component
{
public:
    void SetInterestPoint(Vector3 point) { interestPoint = point; }

    Ref<Visible> renderer;

protected:
    virtual void UpdateInterestPoint() {} // each frame, first of all
    void OnLateFrame() override;
    CarScript* Car(); // the player's

    Vector3 interestPoint{0}, distVect{0}; // the place, and the way to it
    bool isVisible = true;

private:
    Ref<CarScript> me;
};

// With a marker in front of it that goes further out the further away the place is.
class UsefullItemDistance : public UsefulItem
{
public:
    Ref<Object> distanceSprite;                 // the marker
    float minScale = 1, maxScale = 0.6f;        // of the marker, when near and far
    float minDistance = -0.5f, maxDistance = 5; // metres in front, when near and far
    static constexpr float maxDst = 50;         // metres to the place: far

protected:
    void UpdateInterestPoint() override; // without the car there is nothing to point to any more
    void OnLateFrame() override;
};
