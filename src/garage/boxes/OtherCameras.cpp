#include "garage/boxes/OtherCameras.h"

#include "engine/drawing/Camera.h"

void OtherCameras::Stop(const Object& screen)
{
    if (stopped.empty())
        for (Camera* camera : Camera::All())
            if (!camera->Owner().IsBelow(screen))
                stopped.emplace_back(camera);
    for (const Ref<Camera>& camera : stopped)
        if (camera)
            camera->SetOn(false);
}

void OtherCameras::Resume()
{
    for (const Ref<Camera>& camera : std::exchange(stopped, {}))
        if (camera)
            camera->SetOn(true);
}
