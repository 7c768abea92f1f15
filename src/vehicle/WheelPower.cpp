#include "vehicle/WheelPower.h"

#include "app/Constants.h"
#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Model.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "vehicle/CarEngine.h"
#include "vehicle/CarRayControll.h"

static constexpr LayerMask layerMask = LayersOf(Constants::LayerTerrain, 24);
static constexpr float tStp = 0.000625f / Clock::Step; // scales forces that depend on the movement per step
static constexpr float kDriftStateChange = 4;          // per second

WheelConstants& WheelConstants::instance()
{
    static WheelConstants loaded = []
    {
        WheelConstants constants;
        ReadTable("tables/wheelConstants.json", constants);
        return constants;
    }();
    return loaded;
}

void WheelPower::OnCreated()
{
    defaultParent = Owner().Parent();
    if (!visualModel)
        return;
    defaultPosition = visualModel->LocalPosition();
    defaultRotation = visualModel->LocalRotation();
    if (visualModel->ChildCount() > 0)
        rotateModel = visualModel->Child(0);
    visualMeshCollider = visualModel->Get<Collider>();
    if (visualMeshCollider)
        visualMeshCollider->SetOn(false); // until it flies off
}

void WheelPower::OnStarted()
{
    _car = Owner().Root().Get<CarRayControll>();
    _body = Owner().GetAbove<Body>();
    lastPos = Owner().Position();
}

CarRayControll* WheelPower::car() const
{
    return _car.Get();
}

Body* WheelPower::carRigidBody() const
{
    return _body.Get();
}

Object& WheelPower::carTransform() const
{
    return _car->Owner();
}

float WheelPower::maxWheelAngle() const
{
    return _car->maxWheelAngle();
}

void WheelPower::Respawn()
{
    lastPos = Owner().Position();
    lastdH = 0;
}

float WheelPower::SuspensionTravel() const
{
    const float radius = WheelConstants::instance().wheelRadius;
    return wasInGround ? (realHitDist - radius) / (hitDistance - radius) : 1;
}

void WheelPower::BlanceForce(float force)
{
    _body->AddAt(Owner().Up() * force, Owner().Position(), Push::Acceleration);
}

void WheelPower::ShopForce(float force)
{
    _body->AddAt(-Up * force, Owner().Position(), Push::Acceleration);
}

// Uses the wheel's current position, because the contact point from the last physics step is slightly off.
void WheelPower::LayOnGround(Object& mark) const
{
    const Vector3 here = Owner().Position();
    mark.SetPosition({here.x, Point.y, here.z});
}

// --- forces

void WheelPower::OnStep()
{
    if (!_car || !_body || _car->isDestroyed)
        return;
    const WheelConstants& constants = WheelConstants::instance();
    if (std::exchange(isRespawned, false))
        Respawn();
    onDriftValue = Clamp01(onDriftValue + (_car->isDrift() ? 1 : -1) * kDriftStateChange * Clock::Step);

    const Vector3 origin = Owner().Position();
    if (hitDistance < 0)
        hitDistance = Owner().LocalPosition().y - constants.minYPosition + constants.wheelRadius;
    realHitDist = hitDistance;
    RayHit hit;
    wasInGround = Owner().Up().y > 0 && Physics::Ray(origin, -Up, hitDistance, layerMask, hit);
    Vector3 totalForce(0);
    if (wasInGround)
    {
        realHitDist = hit.distance;
        trailTag = hit.collider;
        Point = hit.position;
        const float pressed = 1 - hit.distance / hitDistance;
        const float spring = (Screens::IsGarageShown() ? constants.powerInShop : constants.power) * pressed;
        const float damper = constants.suspensionDamping * tStp * (lastdH - pressed);
        lastdH = pressed;
        totalForce = Up * (spring - damper) + SideFriction((lastPos - origin) * tStp);
    }
    else
        lastdH = 0;
    lastPos = origin;
    if (wasInGround)
        totalForce += DriveForce();
    if (totalForce != Vector3(0))
        _body->AddAt(totalForce, origin, Push::Acceleration);
}

Vector3 WheelPower::SideFriction(Vector3 back) const
{
    const Constants& constants = Constants::instance();
    if (_car->isDrift() && constants.isHovedDrift)
        return back * SidweyBreak() * constants.hoverMultipler;
    const Vector3 right = Owner().Right(), forward = Owner().Forward();
    Vector3 friction = right * (Dot(back, right) * SidweyBreak());
    if (_car->relativeSpeed() > 1 || !_car->isAcceleration())
        friction += forward * (Dot(back, forward) * WheelConstants::instance().ForwardBreak);
    return friction;
}

Vector3 WheelPower::GetU4DriftFriction(Vector3 back) const
{
    if (!wasInGround)
        return Vector3(0);
    constexpr float straight = 500, front = 800, rear = 700, frontAtTopSpeed = 50;
    const float angle = AngleBetween(_body->Velocity(), -Owner().Forward());
    const float across = std::min(angle, 180 - angle) / 90;
    const float most = isForwardWheel ? front : rear;
    const float sliding =
        !_car->isDrift() ? 0
                         : std::min(most, most * (1 - _car->relativeSpeed()) + (isForwardWheel ? frontAtTopSpeed : 0));
    return back * Lerp(straight, sliding, across);
}

float WheelPower::SidweyBreak() const
{
    const WheelConstants& constants = WheelConstants::instance();
    const float speed = _car->relativeSpeed(), normal = MaxSidwey(speed);
    if (onDriftValue == 0)
        return normal;
    const bool leads = isForwardWheel != _car->isBackRiding();
    const float slowest = Constants::instance().driftExitVelocity;
    const float drift =
        Lerp(normal, leads ? constants.frontDriftSidwey : constants.backDriftSidwey, (speed - slowest) / (1 - slowest));
    return Lerp(normal, drift, onDriftValue);
}

Vector3 WheelPower::DriveForce() const
{
    if (!isAccelerationWheel)
        return Vector3(0);
    const Vector3 force = Owner().Forward() * _car->wheelForce;
    const bool brakes = !_car->isBackRiding() && _car->isBackApply();
    return !brakes ? force : isForwardWheel ? Vector3(0) : force * 2.f;
}

// --- steering and visible wheel

void WheelPower::OnLateFrame()
{
    if (!_car || _car->isDestroyed || !_car->isOnScreen() || !visualModel)
        return;
    UpdateVisualWheel();
    if (RotateVisualModel)
        TurnVisualWheel();
}

// Limits an angle of 0 to 360 degrees to `limit` on either side of 0.
static float Limited(float angle, float limit)
{
    return angle > 180 ? Clamp(angle - 360, -limit, 0) : Clamp(angle, 0, limit);
}

void WheelPower::Steer()
{
    if (!_car || _car->isDestroyed)
        return;
    if (isForwardWheel == _car->isWheelsBackAngle())
        return CencelAngle();
    const Quaternion turned = Blend(Owner().Rotation(), Turn(_car->targetAngle(), Up),
                                    Clock::FrameTime() * Constants::instance().whealYawSpeed);
    const float yaw = ToYaw(Inverse(Owner().Parent()->Rotation()) * turned);
    Owner().SetLocalRotation(Turn(Limited(yaw, _car->turnWheelAngleMax()), Up));
}

void WheelPower::UpdateVisualWheel()
{
    const WheelConstants& constants = WheelConstants::instance();
    const float height = Clamp(constants.wheelRadius + Owner().LocalPosition().y - realHitDist, constants.minYPosition,
                               constants.maxYPosition);
    Vector3 place = visualModel->LocalPosition();
    place.y = Lerp(place.y, height, constants.speedYPosition * Clock::Step);
    visualModel->SetLocalPosition(place);

    if (!rotateModel)
        return;
    constexpr float wheelSpin = 40; // rad/s, of spinning rear wheels
    const float along = std::abs(Dot(_body->Velocity(), _car->Owner().Forward()));
    float spin = along / constants.wheelRadius * (_car->isBackRiding() ? -1.f : 1.f);
    if (!isForwardWheel && _car->isAcceleration())
        spin = _car->isBackRiding() || _car->relativeSpeed() < 0.5f ? wheelSpin : std::abs(spin);
    else if (!isForwardWheel && _car->isBackApply())
        spin = !_car->isBackRiding() || _car->relativeSpeed() < 0.5f ? -wheelSpin : -std::abs(spin);
    rotateModel->SetLocalRotation(rotateModel->LocalRotation() * Turn(spin * Clock::FrameTime() * ToDegrees, Right));
}

void WheelPower::TurnVisualWheel()
{
    Quaternion follows = Owner().LocalRotation();
    if (_car->isWheelsBackAngle())
        follows = Turn(-ToYaw(_car->Wheels[3]->Owner().LocalRotation()), Up);
    const Vector3 now = ToEuler(visualModel->LocalRotation());
    const float yaw = ToYaw(Blend(visualModel->LocalRotation(), follows, Clock::FrameTime() * 10));
    visualModel->SetLocalRotation(FromEuler(now.x, Limited(yaw, Constants::instance().CarWheelMaxAngle), now.z));
}

// --- wreck and respawn

void WheelPower::Detach()
{
    if (!visualModel || visualRigidBody)
        return;
    constexpr float mass = 15, push = 500, turn = 10;
    const auto someWay = []
    { return Vector3{Dice::Float(-0.5f, 0.5f), Dice::Float(0, 0.8f), Dice::Float(-0.5f, 0.5f)}; };
    visualModel->SetLayerOfTree(Constants::LayerTrashInMap); // the wheel still overlaps the car, and would push it away
    visualModel->SetParent(nullptr);
    if (visualMeshCollider)
        visualMeshCollider->SetOn(true);
    visualRigidBody = visualModel->Add<Body>();
    visualRigidBody->SetMass(mass);
    visualRigidBody->drag = 1; // without drag it would be fast enough to fall through the ground
    visualRigidBody->Add(someWay() * push, Push::Impulse);
    visualRigidBody->SetAngularVelocity(someWay() * (turn * Constants::instance().RocketPushPower));
}

void WheelPower::Attach()
{
    if (!visualModel)
        return;
    if (visualMeshCollider)
        visualMeshCollider->SetOn(false);
    if (visualRigidBody)
        visualModel->Destroy(*visualRigidBody);
    visualRigidBody = nullptr;
    visualModel->SetParent(defaultParent.Get());
    visualModel->SetLocalPosition(defaultPosition);
    visualModel->SetLocalRotation(defaultRotation);
    visualModel->SetLayerOfTree(Owner().Layer());
}

DESCRIBE_RECORD(WheelConstants, wheelRadius, maxYPosition, minYPosition, speedYPosition, suspensionDamping,
                backDriftSidwey, frontDriftSidwey, ForwardBreak, power, powerInShop, maxSidweyCurve);
DESCRIBE(WheelPower, Component, visualModel, myFilter, RotateVisualModel, isAccelerationWheel, isForwardWheel);
