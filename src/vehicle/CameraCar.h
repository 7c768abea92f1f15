#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include "vehicle/DuelView.h"
#include <deque>

class Body;
class Camera;
class CarScript;

// The camera that follows the player's car in rounds and lessons. It doesn't rotate with the car, but looks along
// +z and down at 45 degrees. The faster the car, the higher the camera and the further it looks ahead.
class CameraCar : public Component
{
public:
    static inline Ref<CameraCar> current;
    Ref<CarScript> target;
    Ref<Object> audioListener; // 1 m above the car

    // --- settings
    float wMin = 10, w = 19;    // metres: height at rest, at top speed
    float miniFix = 0;          // metres added to z
    float dammingHW = 0;        // metres added to the height and z of the camera when it jumps to the car
    float velocityCrop = 0.3f;  // fraction of the top speed; below it, the camera neither rises nor looks ahead
    float approxTime = 0.2f;    // seconds that it looks ahead
    float velocityAprox = 1.5f; // factor for approxTime
    // How closely the camera follows: up to the car's top speed, and far above it.
    float cameraSpeed = 130, overSpeedImpactForce = 260;
    float avoidSphereLerpSpeed = 3;
    float duelHeight = 0; // metres; maximum when it rises to show a rival who is off screen; not used in deliveries
    Curve addonScale;     // height factor over aspect ratio; empty: default

    // --- control
    void InitPlayerCamera(); // call it after changing the target
    void UpdateAvoidSpheres();
    void UpdateFocus();
    void SetFocus(Vector3 pos) { focusPoint = pos; }
    void UpdateCameraPosition();
    void ResetPosiotion() { resetPosiotion = true; } // jumps to the car before the next frame is drawn
    static void JumpAfter(const CarScript& car);     // does nothing if the camera follows another car
    bool isInstantAvoidSphere = false; // in the next frame, the camera rises above obstacles without easing
    Vector3 focusPoint{0}, targetPosition{0};
    Vector3 myPos{0};      // the car's position in the last frame
    void StartAnimation(); // the camera rises a little and comes down again

    // Not used by the game. GetPointFromHistory returns the average of the last points, or the camera's position if
    // there are none.
    void PushPoint(Vector3 point);
    Vector3 GetPointFromHistory() const;
    std::size_t maxHistoryCount = 10;

    static void Shake(bool isHighPriority);

private:
    struct AvoidData // area above which the camera flies higher; no level has one
    {
        Vector3 position;
        float radius;
    };
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void FitScreen();
    Vector3 TowardsRoad(Vector3 car);
    Vector3 Course(Vector3 car, Vector3 velocity);
    void JumpToCar();
    float AvoidHeight(float lowest);
    void MoveShaken();
    void Approach(float constant);
    Routine FlyUp();

    Ref<Body> targRigid;
    Ref<Camera> eye;
    DuelView duel;
    float HW = 0; // height for the current speed, in metres
    float aspectAddon = 1;
    std::vector<AvoidData> avoidSpheres;
    bool avoidSpheresKnown = false;
    float avoidSpherePosition = 0;
    bool resetPosiotion = false;
    Vector3 wasPoint{0}, course{0}, towardsRoad{0};
    float shakeTime = 0; // seconds left
    RoutineHandle flight;
    std::deque<Vector3> pointHistory;
};
