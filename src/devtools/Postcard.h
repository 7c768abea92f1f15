#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// Places cars and the camera for the images of menus and loading screens. Used by data/pictures/make.
class Postcard : public Component
{
public:
    std::string track;              // level recipe; if empty, the cars are placed here and the camera isn't moved
    int point = -1;                 // index of a road point; -1: where the road leads towards the camera
    std::vector<int> cars;          // catalogue indexes, the first car in front
    bool isMap = false;             // view from above, as during a race
    Vector3 eye{-1.2f, 2.1f, 8.5f}; // camera position relative to this object: right, up, ahead
    Vector3 look{0.2f, 0.9f, 0};
    Ref<Object> camera;

private:
    void OnStarted() override;
    void PlaceOnRoad();
    void PlaceCars() const;
};
