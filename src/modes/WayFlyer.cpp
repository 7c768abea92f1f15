#include "modes/WayFlyer.h"

#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "modes/MapInfo.h"
#include "modes/RoundHud.h"
#include "round/RoundView.h"
#include "vehicle/CameraCar.h"

// ----------------------------------------------------------------------------------------------- along the checkpoints
static Vector3 Toward(Vector3 from, Vector3 to)
{
    const float length = Distance(from, to);
    return length > 0 ? (to - from) / length : Vector3(0);
}

WayFlyerAnimate::WayPart::WayPart(Vector3 before, Vector3 start, Vector3 end, Vector3 after)
{
    const float third = Distance(start, end) / 3;
    points[0] = start;
    points[1] = start + Toward(before, end) * third;
    points[2] = end + Toward(after, start) * third;
    points[3] = end;
}

void WayFlyerAnimate::WayPart::SetAvgDistance(float average)
{
    speed = average / std::max(Distance(points[0], points[3]), 1.f);
}

Vector3 WayFlyerAnimate::WayPart::GetPosition(float t) const
{
    const float s = 1 - t;
    return s * s * s * points[0] + 3 * s * s * t * points[1] + 3 * s * t * t * points[2] + t * t * t * points[3];
}

void WayFlyerAnimate::OnStarted()
{
    if (!WayFlyerController::current)
        return;
    WayFlyerController::current->RunFly(*Owner().Get<CameraCar>());
    SetOn(false);
}

void WayFlyerAnimate::SetPath(const std::vector<Vector3>& points)
{
    const std::size_t count = points.size();
    way.clear();
    float length = 0;
    for (std::size_t i = 0; i < count; ++i)
    {
        way.emplace_back(points[i], points[(i + 1) % count], points[(i + 2) % count], points[(i + 3) % count]);
        length += Distance(points[i], points[(i + 1) % count]);
    }
    for (WayPart& part : way)
        part.SetAvgDistance(length / float(count));
    nowTime = float(count) - 3;
}

void WayFlyerAnimate::OnFrame()
{
    constexpr Vector3 shift = {0, 20, -15}; // the camera looks down and along z
    if (way.empty())
        return;
    nowTime += Clock::UnscaledFrameTime() * 0.3f * nowSpeed * pace;
    Owner().SetPosition(PlaceAt(nowTime) + shift);
    nowSpeed = PartAt(nowTime).GetSpeed();
}

const WayFlyerAnimate::WayPart& WayFlyerAnimate::PartAt(float parts) const
{
    return way[std::size_t(Repeat(std::floor(parts), float(way.size())))];
}

Vector3 WayFlyerAnimate::PlaceAt(float parts) const
{
    return PartAt(parts).GetPosition(parts - std::floor(parts));
}

// ------------------------------------------------------------------------------------------------ defined by the level
void WayFlyerController::RunFly(CameraCar& camera)
{
    ownView = camera.Owner().GetBelow<Camera>()->fieldOfView;
    if (std::ranges::none_of(presets, &AnimationPreset::isEnabled))
        return LogInfo("No enabled Presets Found");
    StartRoutine(Loop(camera));
}

Routine WayFlyerController::Loop(Ref<CameraCar> camera)
{
    for (std::size_t i = 0;; i = (i + 1) % presets.size())
        if (presets[i].isEnabled)
            co_yield StartRoutine(Play(presets[i], camera));
}

Routine WayFlyerController::Play(AnimationPreset preset, Ref<CameraCar> camera)
{
    Camera& eye = *camera->Owner().GetBelow<Camera>();
    for (float t = 0; t < preset.time;)
    {
        t = std::min(t + Clock::FrameTime(), preset.time);
        const float share = preset.moveLerp.At(t / preset.time);
        const Object &a = *preset.posA, &b = *preset.posB;
        camera->Owner().SetPose(LerpUnclamped(a.Position(), b.Position(), share),
                                glm::slerp(a.Rotation(), b.Rotation(), share));
        eye.fieldOfView = preset.fieldOfView.At(share);
        co_yield NextFrame();
    }
}

void WayFlyerController::FinalFly(CameraCar& camera)
{
    StopRoutines();
    StartRoutine(Land(camera));
}

Routine WayFlyerController::Land(Ref<CameraCar> camera)
{
    Object& target = NewObject("FlyTarget", &Owner());
    target.SetPose(camera->targetPosition, FromEuler(45, 0, 0));
    final.posB = target;
    co_yield StartRoutine(Play(final, camera));
    camera->Owner().GetBelow<Camera>()->fieldOfView = ownView;
    RoundView::Now().FirstTap();
    TakeBack(*camera);
    Owner().Destroy();
}

void WayFlyerController::TakeBack(CameraCar& camera)
{
    camera.SetOn(true);
    camera.UpdateFocus();
    camera.UpdateCameraPosition();
    if (camera.Owner().ChildCount() > 0)
    {
        camera.Owner().Child(0).SetLocalPosition({0, 0, 0});
        camera.Owner().Child(0).SetLocalRotation(NoTurn);
    }
    camera.Owner().SetLocalRotation(FromEuler(45, 0, 0));
    RoundHud::ShowMap(true);
}

DESCRIBE(WayFlyerAnimate, Component);
DESCRIBE_RECORD(WayFlyerController::AnimationPreset, isEnabled, time, posA, posB, moveLerp, fieldOfView);
DESCRIBE(WayFlyerController, Component, presets, final);
