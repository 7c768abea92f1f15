#include "engine/interface/OverObject.h"
#include "engine/core/Object.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Rectangle.h"

void OverObject::Show(float share)
{
    Fade* const fade = Owner().Get<Fade>();
    (fade ? *fade : Owner().Add<Fade>()).alpha = share;
}

void OverObject::OnLateFrame()
{
    const Camera* const camera = Camera::First();
    const bool isThere = camera && target && target->IsActive();
    const Vector3 place = isThere ? camera->ToScreen(target->Position() + Vector3(0, height, 0)) : Vector3(0, 0, -1);
    Show(place.z > 0 ? alpha : 0); // hidden while the target is behind the camera
    if (place.z <= 0)
        return;
    Rectangle& r = Rectangle::Of(Owner());
    r.SetAnchors({0, 0});
    r.SetAnchoredPosition(Canvas::ToUnits(Vector2(place)));
}

DESCRIBE(OverObject, Component, target, height);
