#pragma once
#include "engine/maths/Maths.h"
#include "round/MultiplayerAgentCar.h"

#include <optional>

class Body;
class CarScript;

// State of a moving object at one moment, as sent by the client that owns it.
struct FrameData
{
    double Time = 0; // ms on the shared clock
    Vector3 pos{0}, velo{0}, avelo{0};
    Quaternion rot = NoTurn;
    float TargetSteeringAngle = 0; // degrees
    int TargetAcceleration = 0;    // -1, 0 or 1
};

// Synchronises a car. The player's own car sends its state. The copy of a remote car steers like the original, and its
// velocity is corrected towards the place where the original must be by now.
class MultiplayerCarUDPInter : public MultiplayerAgentCar
{
public:
    void SetNetworkSyncData(const FrameData& frame);
    bool IsCanAssignPhysSync() const; // returns false right after a knock, while only physics moves the copy
    void MoveCarFromOutside() { isCarWasMovedOutside = true; } // sends the state with the next frame
    static float RotationTuneFunc(float needSpeed, float nowSpeed) { return needSpeed - nowSpeed; }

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
    // Seconds after a contact: first only physics moves the copy, then the synchronisation fades in again.
    static constexpr float DropSyncTimeZeroVal() { return 0.15f; }
    static constexpr float DropSyncTimeMax() { return 0.25f; }
    Body* LocalRigidbody() const;
    void ForgetTarget();
    void ForgetOwner(); // also drops the last state that the owner has sent

private:
    void TakeNewest(double now);
    void EstimateAcceleration(const FrameData& next);
    void DriveOn(Vector3 velocity);
    void Snap(const FrameData& to);
    void Knocked();
    bool IsKnocked(double now) const;
    FrameData Extrapolate(FrameData state, float age) const;
    void Follow(const FrameData& target);
    void FollowPosition(const FrameData& target, float blend); // blend: 0 to 1, how strongly
    void FollowRotation(const FrameData& target, float blend);
    Vector3 Correction(const FrameData& target, float maxSpeed) const;
    const CarScript* OwnCarNearby() const;
    void UpdateCrossPlane(Vector3 point, Vector3 normal);
    Vector3 AlongWall(Vector3 way) const;
    void OnInstantSync(InstantCarSyncEvent& event);

    std::optional<FrameData> _currentFrame, toState; // latest state that was received, and the one being followed
    float acceleration = 0;                          // m/s², recent acceleration
    float lastUpdateTime = 0;                        // seconds until the next state is sent
    bool isCarWasMovedOutside = false;
    std::optional<Vector3> correctedVelocity; // m/s, set by the last physics step
    double knockTime = 0;   // ms, time of the last knock; for a moment, states from before it are ignored
    float dropSyncTime = 0; // seconds for which the last contact still has an effect
    Vector3 crossPlanePoint{0}, crossPlaneNormal = Up;
    float crossPlaneTime = 0; // seconds for which the last wall still has an effect
    double _intantSyncTimeEnd = 0, _noSyncTimeEnd = 0;
    Vek::EventObserver<InstantCarSyncEvent> _onInstantSync;
};
