#include "vehicle/CameraCar.h"

#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include <numeric>

static constexpr float ShakeTime = 0.45f, ShakeWidth = 0.35f; // seconds, metres

void CameraCar::OnCreated()
{
    current = this;
}

void CameraCar::OnStarted()
{
    FitScreen();
    LogInfo("Aspect Addon ", aspectAddon);
    myPos = wasPoint = Owner().Position();
    eye = Owner().GetBelow<Camera>();
    InitPlayerCamera();
}

void CameraCar::FitScreen()
{
    const float aspect = float(Screen::width) / float(Screen::height);
    aspectAddon = addonScale.keys.empty() ? Clamp(aspect * -0.495f + 1.88f, 1, 1.22f) : addonScale.At(aspect);
    if (eye)
        eye->fogScale = aspectAddon; // or the road would disappear in fog, because the camera is higher
}

void CameraCar::InitPlayerCamera()
{
    if (target)
        targRigid = target->cachedRigidBody();
}

void CameraCar::OnFrame()
{
    if (!target || target->isDeepDeath)
        return;
    FitScreen(); // the window size can change at any time
    if (std::exchange(resetPosiotion, false))
        JumpToCar();
    else
    {
        UpdateFocus();
        UpdateCameraPosition();
    }
    myPos = target->Owner().Position();
    MoveShaken();
}

void CameraCar::OnLateFrame()
{
    if (resetPosiotion) // the car was moved after OnFrame, and would be off screen
        OnFrame();
}

void CameraCar::UpdateFocus()
{
    if (!target)
        return;
    if (!targRigid)
        InitPlayerCamera();
    const Vector3 velocity = targRigid->Velocity();
    const float most = target->MaxSpeed(), crop = velocityCrop * most;
    // Limited, because an explosion can throw the car so fast that it would be off screen.
    const float speed = std::min(Length(velocity), most);
    const Vector3 car = target->Owner().Position();
    const Vector3 ahead = speed < crop ? Vector3(0) : Course(car, velocity) * (speed - crop);
    focusPoint = car + ahead * (approxTime * velocityAprox) + Forward + TowardsRoad(car);
    const Bounds bounds = CarServices::CameraBounds(); // there is nothing to see outside
    if (bounds.Size() != Vector3(0))
    {
        // Metres that the car may be from the centre of the screen. Further out, the HUD would cover it.
        constexpr float aside = 8, below = 3.5f, above = 10;
        const Vector3 free = focusPoint;
        focusPoint = glm::clamp(free, bounds.low, bounds.high);
        focusPoint.x = Clamp(focusPoint.x, std::min(free.x, car.x - aside), std::max(free.x, car.x + aside));
        const float middle = car.z - miniFix;
        focusPoint.z = Clamp(focusPoint.z, std::min(free.z, middle - above), std::max(free.z, middle + below));
    }
    if (eye && duelHeight > 0 && !RoundView::Now().IsDeliveryWay())
        duel.Follow(*target, *eye, focusPoint + Forward * miniFix, std::max({HW, avoidSpherePosition, wMin}),
                    duelHeight * aspectAddon);
    focusPoint += duel.lean;
    if (audioListener)
        audioListener->SetPosition(car + Up);
}

// Returns an offset towards the road, so that players at its edge or beyond see more of the road than of its
// surroundings. Not used if the round leads the car to a target.
Vector3 CameraCar::TowardsRoad(Vector3 car)
{
    constexpr float share = 0.8f, most = 7, turns = 3; // fraction of the distance, maximum in metres, change per second
    Vector3 wanted = RoundView::Now().Aim(*target) ? Vector3(0) : CarServices::OffRoad(car) * -share;
    wanted *= std::min(1.f, most / std::max(Length(wanted), 0.1f));
    return towardsRoad = Lerp(towardsRoad, wanted, std::min(1.f, turns * Clock::FrameTime()));
}

// Returns the direction to look ahead. On levels with checkpoints this is the course of the road, so that bends are
// visible early. On other levels, when the round leads the car to a target, and when the car drives the wrong way, it
// is the direction in which the car moves.
Vector3 CameraCar::Course(Vector3 car, Vector3 velocity)
{
    constexpr float sees = 1.7f, turns = 4; // seconds of driving; change per second
    const Vector3 heads = Normalized(velocity), road = CarServices::RoadAhead(car, Length(velocity) * sees) - car;
    if (Dot(road, heads) <= 0 || RoundView::Now().Aim(*target))
        return course = heads;
    return course = Lerp(course, Normalized(road), std::min(1.f, turns * Clock::FrameTime()));
}

void CameraCar::UpdateCameraPosition()
{
    const float low = wMin * aspectAddon, high = w * aspectAddon;
    const float wanted = AvoidHeight(low);
    avoidSpherePosition = std::exchange(isInstantAvoidSphere, false)
                              ? wanted
                              : Lerp(avoidSpherePosition, wanted, Clock::FrameTime() * avoidSphereLerpSpeed);

    float fast = target ? std::max(0.f, (target->relativeSpeed() - velocityCrop) / (1 - velocityCrop)) : 0;
    const float constant = Lerp(cameraSpeed, overSpeedImpactForce, fast - 1);
    fast = std::min(fast, 1.f);
    HW = Lerp(low, high, fast);
    const float height = std::max(HW, avoidSpherePosition) + duel.rise;
    targetPosition = focusPoint + Vector3(0, height, miniFix - height);

    if (Clock::Scale() == 0)
        return Owner().SetPosition(wasPoint);
    Approach(constant);
    wasPoint.y = std::max(wasPoint.y, low * 0.5f);
    Owner().SetPosition(wasPoint);
}

// Moves towards targetPosition and slows down on the way; `constant` sets the deceleration.
void CameraCar::Approach(float constant)
{
    const Vector3 position = Owner().Position(), way = targetPosition - position;
    const float time = Clock::FrameTime(), brakes = Length(way) / constant;
    if (time * time > brakes)
        wasPoint = targetPosition;
    else
        wasPoint = position + Normalized(way) * (2 * constant * std::sqrt(brakes) * time - constant * time * time);
}

void CameraCar::JumpToCar()
{
    duel = {};
    UpdateFocus();
    wasPoint = focusPoint + Vector3(0, w + dammingHW, dammingHW - w);
    Owner().SetPosition(wasPoint);
}

void CameraCar::JumpAfter(const CarScript& car)
{
    if (current && current->target == &car)
        current->ResetPosiotion();
}

void CameraCar::StartAnimation()
{
    if (!flight.IsRunning())
        flight = StartRoutine(FlyUp());
}

Routine CameraCar::FlyUp()
{
    constexpr float share = 1.3f, sinks = 1.7f; // height factor at the start, m/s of descent
    const float usual = wMin;
    for (wMin *= share; wMin > usual; wMin = std::max(usual, wMin - sinks * Clock::FrameTime()))
        co_yield NextFrame();
}

void CameraCar::PushPoint(Vector3 point)
{
    pointHistory.push_back(point);
    while (pointHistory.size() > maxHistoryCount)
        pointHistory.pop_front();
}

Vector3 CameraCar::GetPointFromHistory() const
{
    if (pointHistory.empty())
        return Owner().Position();
    return std::accumulate(pointHistory.begin(), pointHistory.end(), Vector3(0)) / float(pointHistory.size());
}

// --- areas above which the camera flies higher

void CameraCar::UpdateAvoidSpheres()
{
    avoidSpheresKnown = true;
    avoidSpheres.clear();
    for (Object* object : World::FindTagged("AvoidSphere"))
    {
        if (const SphereCollider* sphere = object->Get<SphereCollider>())
            avoidSpheres.push_back({object->Position(), sphere->Radius()});
        object->Destroy();
    }
}

float CameraCar::AvoidHeight(float lowest)
{
    if (!avoidSpheresKnown)
        UpdateAvoidSpheres();
    if (avoidSpheres.empty() || !target)
        return lowest;
    const Vector3 car = target->Owner().Position();
    const auto away = [&](const AvoidData& sphere) { return LengthSquared(sphere.position - car); };
    const AvoidData& nearest = *std::ranges::min_element(avoidSpheres, {}, away);
    const float near = 1 - Clamp01(away(nearest) / (nearest.radius * nearest.radius));
    return Clamp(std::max(lowest, aspectAddon * near * nearest.radius * 1.5f), 0, nearest.radius * aspectAddon);
}

// --- shaking

void CameraCar::Shake(bool isHighPriority)
{
    if (current && (isHighPriority || current->shakeTime <= 0))
        current->shakeTime = ShakeTime;
}

void CameraCar::MoveShaken() // the camera is attached to the first child
{
    if (shakeTime <= 0 || Owner().ChildCount() == 0)
        return;
    shakeTime = std::max(0.f, shakeTime - Clock::FrameTime());
    const float strength = ShakeWidth * (shakeTime / ShakeTime), at = shakeTime * 70;
    Owner().Child(0).SetLocalPosition(Vector3(std::sin(at), std::sin(at * 1.3f + 1), 0) * strength);
}

DESCRIBE(CameraCar, Component, target, audioListener, wMin, w, miniFix, dammingHW, velocityCrop, approxTime,
         velocityAprox, cameraSpeed, overSpeedImpactForce, avoidSphereLerpSpeed, duelHeight, addonScale);
