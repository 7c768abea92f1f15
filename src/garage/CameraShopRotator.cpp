#include "garage/CameraShopRotator.h"

#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Pointer.h"
#include "garage/BoxholdWindowTimer.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageBar.h"
#include "profile/ShopItemObj.h"

using Boxhold::DromvexShopController;
using namespace BoxholdUI;

CameraPresetShift CameraPreset::At(float aspect) const
{
    return {Lerp(shiftWide.shiftAtDown, shiftTablet.shiftAtDown, aspect),
            Lerp(shiftWide.shiftAtUp, shiftTablet.shiftAtUp, aspect),
            Lerp(shiftWide.clipAtDown, shiftTablet.clipAtDown, aspect),
            Lerp(shiftWide.clipAtUp, shiftTablet.clipAtUp, aspect)};
}

float CameraShopRotator::AspectAddon()
{
    constexpr float wide = 16 / 9.f, tablet = 4 / 3.f;
    return InverseLerp(wide, tablet, float(Screen::width) / float(Screen::height));
}

void CameraShopRotator::OnEnabled()
{
    DromvexShopController::onEnterRoot.Add(this, &CameraShopRotator::OnRoot);
    DromvexShopController::onSelectObject.Add(this, &CameraShopRotator::SelectItem);
    BoxholdWindowTimer::onPreAnimationCall.Add(this, &CameraShopRotator::PreAnimation);
    isOnRotation = false;
    autorotateTimer = autorotateDelay;
}

void CameraShopRotator::OnDisabled()
{
    DromvexShopController::onEnterRoot.RemoveAll(this);
    DromvexShopController::onSelectObject.RemoveAll(this);
    BoxholdWindowTimer::onPreAnimationCall.RemoveAll(this);
    if (std::exchange(isOnDrag, false)) // EndDrag() won't be called
        onDrag(false);
}

void CameraShopRotator::OnStarted()
{
    SetCameraPreset(defaultPreset, false);
}

// ------------------------------------------------------------------------------------------------------------- presets
void CameraShopRotator::SetCameraPreset(const CameraPreset& cp, bool isOnlyShift)
{
    if (cp.name.empty())
        return;
    if (!isOnlyShift)
    {
        targetPreset.rotationHoris = cp.rotationHoris;
        targetPreset.rotationVert = cp.rotationVert;
    }
    targetPreset.shiftWide = cp.shiftWide;
    targetPreset.shiftTablet = cp.shiftTablet;
    targetPreset.isCanRotate = cp.isCanRotate;
    targetPreset.isCanAutoRotate = cp.isCanAutoRotate;
    targetPreset.isUseDynamicClipPlane = cp.isUseDynamicClipPlane;
}

void CameraShopRotator::RotateTo(int indx, bool isShiftOnly, int frames)
{
    currentCameraPreset = indx;
    waitFeamesRoutine.Stop();
    if (frames > 0)
        waitFeamesRoutine = StartRoutine(WaitFrames(indx, isShiftOnly, frames));
    else
        ApplyPreset(indx, isShiftOnly);
}

Routine CameraShopRotator::WaitFrames(int indx, bool isShiftOnly, int frames)
{
    for (; frames > 0; --frames)
        co_yield EndOfFrame();
    ApplyPreset(indx, isShiftOnly);
}

void CameraShopRotator::ApplyPreset(int indx, bool isShiftOnly)
{
    if (indx >= 0 && indx < int(cameraPresets.size()))
        SetCameraPreset(cameraPresets[std::size_t(indx)], isShiftOnly);
    if (isShift && indx != 0)
        ApplyPreset(0, /*isShiftOnly*/ true);
}

void CameraShopRotator::RotateToDefault(bool isShiftOnly)
{
    currentCameraPreset = -1;
    SetCameraPreset(defaultPreset, isShiftOnly);
}

void CameraShopRotator::SelectItem(const ShopItemObj* obj)
{
    if (!obj)
        return;
    SelectType(int(obj->type));
}

void CameraShopRotator::PreAnimation(BoxholdCommands command)
{
    if (command == BoxholdCommands::cars)
        SelectType(int(ShopItemTypes::car));
}

bool CameraShopRotator::isTargetRotateNow() const
{
    return hRot->LocalRotation() == FromEuler(targetPreset.rotationVert, 0, 0) &&
           target->LocalRotation() == FromEuler(0, targetPreset.rotationHoris, 0);
}

// ------------------------------------------------------------------------------------------------------------ dragging
void CameraShopRotator::StartDrag()
{
    autorotateTimer = autorotateDelay;
    isOnRotation = false;
    if (!targetPreset.isCanRotate || !GarageBar::AreShown()) // nothing in the older garage hides during a drag
        return;
    isOnDrag = true;
    onDrag(true);
}

void CameraShopRotator::RotateCamera()
{
    if (!targetPreset.isCanRotate)
        return;
    if (isShift)
        ApplyPreset(0, true);
    else
        SetCameraPreset(defaultPreset, true);
    const Vector2 moved = PointerTrigger::Now().moved * (768.f / float(Screen::height) * rotationSpeed);
    targetPreset.rotationVert -= moved.y;
    targetPreset.rotationHoris += moved.x;
}

void CameraShopRotator::EndDrag()
{
    autorotateTimer = autorotateDelay;
    isOnRotation = false;
    if (currentCameraPreset > 0)
        RotateTo(currentCameraPreset, false, 2);
    else
        RotateToDefault(false);
    if (std::exchange(isOnDrag, false))
        onDrag(false);
}

// ---------------------------------------------------------------------------------------------------------- each frame
void CameraShopRotator::OnFrame()
{
    if (isCanAutorotate && targetPreset.isCanAutoRotate)
    {
        autorotateTimer -= Clock::FrameTime();
        if (autorotateTimer < 0 && Input::Touches().empty())
            isOnRotation = true;
    }
    if (isOnRotation && targetPreset.isCanAutoRotate)
        targetPreset.rotationHoris =
            Repeat(targetPreset.rotationHoris + 360 / fullRotationTime * Clock::FrameTime(), 360);
    else if (isOnRotation)
    {
        isOnRotation = false;
        autorotateTimer = autorotateDelay;
    }

    const bool isSlow = Clock::FrameTime() > 0.04f && !isOnRotation; // avoids a jump after a slow frame
    if (!isSlow || Clock::FrameTime() <= 0.1f)
        LerpToPreset(targetPreset, isSlow ? 0.5f : 1);
}

void CameraShopRotator::LerpToPreset(CameraPreset& cp, float speedK)
{
    cp.rotationVert = std::clamp(cp.rotationVert, minRotationY, maxRotationY);
    const float pitch = ToEuler(hRot->LocalRotation()).x;
    const float tilt = std::clamp(pitch > 180 ? pitch - 360 : pitch, minRotationY, maxRotationY);
    const float t = InverseLerp(minRotationY, maxRotationY, tilt);
    const CameraPresetShift shift = cp.At(AspectAddon());
    const Vector3 offset = Lerp(shift.shiftAtDown, shift.shiftAtUp, t);
    const float clip = cp.isUseDynamicClipPlane ? Lerp(shift.clipAtDown, shift.clipAtUp, t) : shift.clipAtDown;
    const float near = Lerp(cam->near, clip, Clock::UnscaledFrameTime() * lerpSpeed * speedK);
    for (const Ref<Camera>& camera : camsForClipping)
        camera->near = near;

    const float f = Clamp01(Clock::FrameTime() * Clock::Scale() * lerpSpeed * speedK);
    cameraPos->SetLocalPosition(Lerp(cameraPos->LocalPosition(), offset, f));
    hRot->SetLocalRotation(glm::slerp(hRot->LocalRotation(), FromEuler(cp.rotationVert, 0, 0), f));
    target->SetLocalRotation(glm::slerp(target->LocalRotation(), FromEuler(0, cp.rotationHoris, 0), f));
}

// ------------------------------------------------------------------------------------------------ hiding during a drag
void HideOnDrag::OnEnabled()
{
    CameraShopRotator::onDrag.Add(this, [this](bool isRot) { OnRotator(isRot); });
}

void HideOnDrag::OnDisabled()
{
    CameraShopRotator::onDrag.RemoveAll(this);
}

// Changes the alpha instead of switching the canvas, because a change of screens can switch the canvas during the drag.
void HideOnDragCanvas::OnRotator(bool isRot)
{
    Fade* fade = Owner().Get<Fade>();
    (fade ? *fade : Owner().Add<Fade>()).alpha = isRot ? 0 : 1;
}

DESCRIBE_RECORD(CameraPresetShift, shiftAtDown, shiftAtUp, clipAtDown, clipAtUp);
DESCRIBE_RECORD(CameraPreset, name, isCanRotate, isCanAutoRotate, shiftWide, shiftTablet, rotationVert, rotationHoris,
                isUseDynamicClipPlane);
DESCRIBE(CameraShopRotator, Component, minRotationY, maxRotationY, lerpSpeed, fullRotationTime, isShift,
         isCanAutorotate, cam, camsForClipping, target, hRot, cameraPos, defaultPreset, cameraPresets, StartDrag,
         RotateCamera, EndDrag);
DESCRIBE(HideOnDrag, Component);
DESCRIBE(HideOnDragCanvas, HideOnDrag);
