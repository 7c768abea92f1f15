#include "garage/boxes/OtherCameras.h"

#include "engine/drawing/Camera.h"

void OtherCameras::Stop(const Object& screen)
{
    for (Camera* camera : std::vector(Camera::All())) // a copy, because the list changes in the loop
        if (!camera->Owner().IsBelow(screen))
        {
            camera->SetOn(false);
            stopped.emplace_back(camera);
        }
}

void OtherCameras::Resume()
{
    for (const Ref<Camera>& camera : std::exchange(stopped, {}))
        if (camera)
            camera->SetOn(true);
}
