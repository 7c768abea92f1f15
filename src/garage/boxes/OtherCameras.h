#pragma once
#include "engine/core/Ref.h"
#include <vector>

class Camera;
class Object;

// Switches off all other cameras while a screen with its own 3D scene is open.
class OtherCameras
{
public:
    void Stop(const Object& screen); // root object of the screen, whose own cameras stay on
    void Resume();

private:
    std::vector<Ref<Camera>> stopped;
};
