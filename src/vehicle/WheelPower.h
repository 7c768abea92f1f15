#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"

class Body;
class CarRayControll;
class Collider;
class Model;

// What all wheels have in common.
struct WheelConstants
{
    float wheelRadius = 0.36f;
    float maxYPosition = 0.47f, minYPosition = 0.1f; // of the visible wheel, on the car
    float speedYPosition = 50;                       // how fast it follows the ground
    float suspensionDamping = 2000;
    float backDriftSidwey = 700, frontDriftSidwey = 700;   // side grip in a full drift at top speed
    float ForwardBreak = 500;                              // forward grip while the engine does not pull
    float power = 10, powerInShop = 10;                    // of the springs
    Curve maxSidweyCurve = Curve::Linear(0, 1600, 1, 900); // side grip over relative speed

    static WheelConstants& instance();
    float MaxSidwey(float relativeSpeed) const { return maxSidweyCurve.At(Clamp01(relativeSpeed)); }
};

// A wheel: in each step one ray finds the ground and becomes spring, damper, grip and drive. It turns by itself toward
// the car's heading, and that is the steering.
class WheelPower : public Component
{
public:
    Ref<Object> visualModel; // beside it on the car; its first child spins
    Ref<Model> myFilter;     // the mesh of its rim
    bool RotateVisualModel = true;
    bool isAccelerationWheel = true; // it is driven
    bool isForwardWheel = false;

    // --- what it stands on, for tracks, dust and sounds
    Ref<Collider> trailTag; // its object's tag names the surface
    bool wasInGround = true;
    Vector3 Point{0};                     // on the ground
    void LayOnGround(Object& mark) const; // right below the wheel as it is drawn

    CarRayControll* car() const;
    Body* carRigidBody() const;
    Object& carTransform() const;
    Object& myTransform() const { return Owner(); }
    static float wheelRadius() { return WheelConstants::instance().wheelRadius; }
    static float MaxSidwey(float relativeSpeed) { return WheelConstants::instance().MaxSidwey(relativeSpeed); }
    float maxWheelAngle() const; // degrees, of its car
    void Steer();                // towards its car's heading; in each frame

    bool isRespawned = false;                                // the next step starts from where the car was put
    float SuspensionTravel() const;                          // 0: pressed in, 1: hangs in the air
    void BlanceForce(float force);                           // m/s² along its own up
    void ShopForce(float force);                             // m/s² down
    void CencelAngle() { Owner().SetLocalRotation(NoTurn); } // straight ahead
    // Another way to drift, for trials: grip against `back`, the way since the last step, which it loses the more
    // the car slides across.
    Vector3 GetU4DriftFriction(Vector3 back) const;

    // --- off and on again
    void Detach(); // the visible wheel flies away
    void Attach();

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnStep() override;
    void OnLateFrame() override;
    void Respawn();
    Vector3 SideFriction(Vector3 back) const; // against the way since the last step
    float SidweyBreak() const;
    Vector3 DriveForce() const;
    void UpdateVisualWheel();
    void TurnVisualWheel();

    Ref<CarRayControll> _car;
    Ref<Body> _body;
    Ref<Object> rotateModel;
    Ref<Collider> visualMeshCollider;
    Ref<Body> visualRigidBody; // while it is off
    Ref<Object> defaultParent;
    Vector3 defaultPosition{0};
    Quaternion defaultRotation = NoTurn;
    float hitDistance = -1; // length of the ray
    float realHitDist = 0;
    float lastdH = 0; // how far the spring was pressed in the last step, 0 to 1
    float onDriftValue = 0;
    Vector3 lastPos{0};
};
