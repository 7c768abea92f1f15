#include "vehicle/TrailerWheel.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "vehicle/WheelPower.h"

void TrailerWheel::OnStarted()
{
    body = Owner().GetAbove<Body>();
}

void TrailerWheel::OnStep()
{
    constexpr float way = 0.3f; // metres of spring travel
    const Vector3 place = Owner().Position();
    const float reach = WheelConstants::instance().wheelRadius + way;
    RayHit ground;
    if (Owner().Up().y <= 0 || !Physics::Ray(place, -Up, reach, LayersOf(Constants::LayerTerrain, 24), ground))
        return;
    const Vector3 velocity = body->VelocityAt(place), right = Owner().Right();
    const float pressed = 1 - ground.distance / reach;
    body->AddAt(Up * std::max(0.f, spring * pressed - damping * velocity.y) - right * (Dot(velocity, right) * grip),
                place, Push::Acceleration);
}

void TrailerWheel::OnFrame()
{
    if (!visualModel)
        return;
    const float along = Dot(body->VelocityAt(Owner().Position()), Owner().Forward());
    const float turn = along / WheelConstants::instance().wheelRadius * Clock::FrameTime() * ToDegrees;
    visualModel->SetLocalRotation(visualModel->LocalRotation() * Turn(turn, Right));
}

DESCRIBE(TrailerWheel, Component, visualModel, spring, damping, grip);
