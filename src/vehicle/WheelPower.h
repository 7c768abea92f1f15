#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"

class Body;
class CarRayControll;
class Collider;
class Model;

// Settings shared by all wheels.
struct WheelConstants
{
    float wheelRadius = 0.36f;
    float maxYPosition = 0.47f, minYPosition = 0.1f; // limits for the height of the visible wheel
    float speedYPosition = 50;                       // how fast the visible wheel follows the ground
    float suspensionDamping = 2000;
    float backDriftSidwey = 700, frontDriftSidwey = 700;   // sideways grip while drifting at top speed
    float ForwardBreak = 500;                              // slows the car down without gas or above top speed
    float power = 10, powerInShop = 10;                    // m/s²; spring force in rounds, and in the garage
    Curve maxSidweyCurve = Curve::Linear(0, 1600, 1, 900); // sideways grip over relative speed

    static WheelConstants& instance();
    float MaxSidwey(float relativeSpeed) const { return maxSidweyCurve.At(Clamp01(relativeSpeed)); }
};

// A wheel. In each physics step a ray cast finds the ground, from which spring, damping, grip and drive are computed.
// The wheel steers by turning towards the car's target heading.
class WheelPower : public Component
{
public:
    Ref<Object> visualModel; // sibling of this object; its first child spins
    Ref<Model> myFilter;     // rim
    bool RotateVisualModel = true;
    bool isAccelerationWheel = true; // driven by the engine
    bool isForwardWheel = false;

    // --- ground contact, for trails, dust and sounds
    Ref<Collider> trailTag; // the tag of its object is the type of surface
    bool wasInGround = true;
    Vector3 Point{0};                     // contact point
    void LayOnGround(Object& mark) const; // moves the mark to the ground below the wheel

    CarRayControll* car() const;
    Body* carRigidBody() const;
    Object& carTransform() const;
    Object& myTransform() const { return Owner(); }
    static float wheelRadius() { return WheelConstants::instance().wheelRadius; }
    static float MaxSidwey(float relativeSpeed) { return WheelConstants::instance().MaxSidwey(relativeSpeed); }
    float maxWheelAngle() const; // degrees
    void Steer();                // called once per frame

    bool isRespawned = false;       // set it after moving the car, otherwise the wheel slides
    float SuspensionTravel() const; // 0: fully compressed, 1: in the air
    void BlanceForce(float force);  // m/s², along the wheel's up axis
    void ShopForce(float force);    // m/s² downwards
    void CencelAngle() { Owner().SetLocalRotation(NoTurn); }
    // Alternative friction for experiments. `back` is the reversed movement since the last step. The friction changes
    // with the angle at which the car slides sideways.
    Vector3 GetU4DriftFriction(Vector3 back) const;

    // --- wreck and respawn
    void Detach(); // the visible wheel flies off
    void Attach();

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnStep() override;
    void OnLateFrame() override;
    void Respawn();
    Vector3 SideFriction(Vector3 back) const; // back: reversed movement since the last step
    float SidweyBreak() const;
    Vector3 DriveForce() const;
    void UpdateVisualWheel();
    void TurnVisualWheel();

    Ref<CarRayControll> _car;
    Ref<Body> _body;
    Ref<Object> rotateModel;
    Ref<Collider> visualMeshCollider;
    Ref<Body> visualRigidBody; // null while the wheel is on the car
    Ref<Object> defaultParent;
    Vector3 defaultPosition{0};
    Quaternion defaultRotation = NoTurn;
    float hitDistance = -1; // length of the ray
    float realHitDist = 0;
    float lastdH = 0; // spring compression in the last step, 0 to 1
    float onDriftValue = 0;
    Vector3 lastPos{0};
};
