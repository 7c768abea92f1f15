#pragma once
#include "engine/core/Ref.h"
#include <vector>

class Camera;
class Object;

// Those that draw the game, while a screen with a world of its own is shown over it.
class OtherCameras
{
public:
    void Stop(const Object& screen); // all that aren't below it
    void GoOn();

private:
    std::vector<Ref<Camera>> stopped;
};
