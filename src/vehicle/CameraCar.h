#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include "vehicle/DuelView.h"
#include <deque>

class Body;
class Camera;
class CarScript;

// The camera over a race. It never turns: it looks from behind and above along the world's own axes, higher and further
// ahead the faster the car drives.
class CameraCar : public Component
{
public:
    static inline Ref<CameraCar> current;
    Ref<CarScript> target;
    Ref<Object> audioListener; // 1 m above the car

    // --- of the level
    float wMin = 10, w = 19;                             // height at rest and at top speed
    float miniFix = 0;                                   // metres further ahead
    float dammingHW = 0;                                 // more of both when it jumps to the car
    float velocityCrop = 0.3f;                           // share of the top speed that changes nothing
    float approxTime = 0.2f;                             // looks so many seconds ahead
    float velocityAprox = 1.5f;                          // times that
    float cameraSpeed = 130, overSpeedImpactForce = 260; // how closely it follows, up to the top speed and beyond
    float avoidSphereLerpSpeed = 3;
    float duelHeight = 0; // up to which it opens up for a rival beyond the picture's edge; 0: it looks for none
    Curve addonScale;     // heights over width / height of the screen; empty: the usual ones

    // --- moving it from outside
    void InitPlayerCamera(); // after a new target
    void UpdateAvoidSpheres();
    void UpdateFocus();
    void SetFocus(Vector3 pos) { focusPoint = pos; }
    void UpdateCameraPosition();
    void ResetPosiotion() { resetPosiotion = true; } // jumps to the car before the next picture
    static void JumpAfter(const CarScript& car);     // if it follows that one
    bool isInstantAvoidSphere = false;               // rises at once over what is in the way
    Vector3 focusPoint{0}, targetPosition{0};
    Vector3 myPos{0};      // of the car, in the last frame
    void StartAnimation(); // flies up a little and comes down again

    // The middle of the last few points, for a calmer focus; without any, where the camera is.
    void PushPoint(Vector3 point);
    Vector3 GetPointFromHistory() const;
    std::size_t maxHistoryCount = 10;

    static void Shake(bool isHighPriority);

private:
    struct AvoidData // a place over which it flies higher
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
    float HW = 0; // the last height, without a duel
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

// Shakes the camera when it is switched on, if that is near enough.
class CameraShaker : public Component // placed by nobody
{
public:
    bool isPriority = false;
    static void Shake(Vector3 position, bool isPriority = false);

private:
    void OnEnabled() override;
};
