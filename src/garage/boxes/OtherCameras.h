#pragma once
#include "engine/core/Ref.h"
#include <vector>

class Camera;
class Object;

// The cameras of the game. They are switched off while a screen with its own 3D scene is open.
class OtherCameras
{
public:
    void Stop(const Object& screen); // all that aren't below `screen`, except the one of the interface
    void Resume();

private:
    std::vector<Ref<Camera>> stopped;
};
