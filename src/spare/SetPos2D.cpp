#include "spare/SetPos2D.h"

#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "flow/Preloader.h"
#include "profile/Library.h"

void SetPos2D::OnStarted()
{
    const float aspect = float(Screen::width) / float(Screen::height);
    constexpr float guiScale = 0.58f;
    if (enableGUIscale)
        Owner().SetLocalScale(Vector3(guiScale * (isTabletopScaleApply ? Library::instance().IsTabletop() : 1)));
    const Object* place = World::Find("CameraGUI");
    if (!place)
        return Preloader::LoadBoxhold();
    if (const Camera* camera = place->Get<Camera>())
        Owner().SetPosition({2 * camera->size * aspect * (posOnScreen.x - 0.5f),
                             2 * camera->size * (posOnScreen.y - 0.5f), Owner().Position().z});
}

DESCRIBE(SetPos2D, Component, posOnScreen, enableGUIscale, isTabletopScaleApply);
