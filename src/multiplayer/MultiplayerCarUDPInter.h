#pragma once
#include "engine/maths/Maths.h"
#include "round/MultiplayerAgentCar.h"

#include <optional>

class Body;
class CarScript;

// How a thing moves at one moment, as its own game told it.
struct FrameData
{
    double Time = 0; // ms of the shared clock
    Vector3 pos{0}, velo{0}, avelo{0};
    Quaternion rot = NoTurn;
    float TargetSteeringAngle = 0; // degrees
    int TargetAcceleration = 0;    // -1, 0 or 1
};

// The own car tells the server how it moves; the copy of another's car is driven by his steering and drawn, by its
// velocity alone, toward where his car must be by now.
class MultiplayerCarUDPInter : public MultiplayerAgentCar
{
public:
    void SetNetworkSyncData(const FrameData& frame);
    bool IsCanAssignPhysSync() const;                          // a contact has moved it for long enough
    void MoveCarFromOutside() { isCarWasMovedOutside = true; } // the others hear of it at once
    static float RotationTuneFunc(float needSpeed, float nowSpeed) { return needSpeed - nowSpeed; } // what is missing

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnStep() override;
    void OnContactBegan(const Contact& hit) override;
    void OnContactStays(const Contact& hit) override;

    bool IsNeedToSendUpdatePosition();
    virtual void SendInfo();
    virtual float AddTorqueMultipler() const { return 0.12f; }
    // Seconds after a contact: it moves the copy, and then the other game again, more and more.
    static constexpr float DropSyncTimeZeroVal() { return 0.15f; }
    static constexpr float DropSyncTimeMax() { return 0.25f; }
    Body* LocalRigidbody() const;
    void ForgetTarget();
    void ForgetOwner(); // and the last state that the owner has sent

private:
    void TakeNewest(double now);
    void WatchSpeed(const FrameData& next);
    void DriveOn(Vector3 velocity);
    void Snap(const FrameData& to);
    void Knocked();
    bool IsKnocked(double now) const;
    FrameData Extrapolate(FrameData state, float age) const;
    void Follow(const FrameData& there);
    const CarScript* OwnCarNearby() const;
    void UpdateCrossPlane(Vector3 point, Vector3 normal);
    Vector3 AlongWall(Vector3 way) const;
    void OnInstantSync(InstantCarSyncEvent& event);

    std::optional<FrameData> _currentFrame, toState; // not looked at yet; followed
    float speeding = 0;                              // m/s²: how fast it lately got faster
    float lastUpdateTime = 0;                        // s until the next state is sent
    bool isCarWasMovedOutside = false;
    std::optional<Vector3> steered; // m/s that the last step gave it
    double knockTime = 0;           // ms: what was sent before doesn't know of it
    float dropSyncTime = 0;         // s that a contact still counts
    Vector3 crossPlanePoint{0}, crossPlaneNormal = Up;
    float crossPlaneTime = 0; // s that a wall still counts
    double _intantSyncTimeEnd = 0, _noSyncTimeEnd = 0;
    Vek::EventObserver<InstantCarSyncEvent> _onInstantSync;
};
