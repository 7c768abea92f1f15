#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// A picture of a track for menus and loading screens: cars on it, and the camera where they look good.
// data/pictures/make takes them.
class Postcard : public Component
{
public:
    std::string track;              // its recipe; none: the cars stand here, and the camera stays where it is
    int point = -1;                 // of the road; -1: where it comes toward the camera
    std::vector<int> cars;          // in the catalogue, the first one in front
    bool isMap = false;             // seen as in a race, from above
    Vector3 eye{-1.2f, 2.1f, 8.5f}; // right, up and ahead of the first car
    Vector3 look{0.2f, 0.9f, 0};
    Ref<Object> camera;

private:
    void OnStarted() override;
    void PlaceOnRoad();
    void PlaceCars() const;
};
