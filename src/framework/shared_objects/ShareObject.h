#pragma once
#include "engine/core/Object.h"
#include "engine/physics/Body.h"
#include "framework/timing/Timing.h"

#include <deque>
#include <functional>

namespace Vek
{
class ShareObject;

// Position and movement of a shared object at one moment.
struct State
{
    int Uid = 0;
    std::int64_t Timestamp = 0; // ms on the shared clock
    Vector3 Position{0};
    Quaternion Rotation = NoTurn;
    Vector3 Velocity{0};        // m/s
    Vector3 AngularVelocity{0}; // rad/s

    static State Of(const ShareObject& object);
    static State Lerp(const State& start, const State& end, float t);
    void ExtrapolateViaVelocity(float seconds); // moves and turns it; AngularVelocity.y bends its path
};

// A physics object that all clients of a round simulate and one client owns. Every client sends its states of the
// object, but the other clients (slaves) only follow those of the owner, with a short delay. The only shared object in
// the game is the ball, which follows without that delay: see VelocityBasedShareObject.
class ShareObject
{
public:
    using IsSlaveDelegate = std::function<bool()>;
    using SendInfoDelegate = std::function<void(const State&)>;
    const int ObjectUID;

    ShareObject(int uid, Object& sceneObject, IsSlaveDelegate isSlave, SendInfoDelegate sendInfo);
    virtual ~ShareObject() = default;
    ShareObject(const ShareObject&) = delete;
    ShareObject& operator=(const ShareObject&) = delete;
    void Start();
    void Stop();

    void OnStateRecieved(const State& state);
    void AddState(const State& state); // ignores states older than the latest one
    void ClearBuffer() { _statesBuffer.clear(); }
    void Suspend(float seconds); // doesn't follow the owner for this many seconds of game time
    void StopLerping() { _flagDontLerp = true; }
    void RestartLerping() { _flagSkipLerp = _flagSkipLerp || _flagDontLerp; }
    void Teleport(std::int64_t ownerTimestamp, Vector3 position, const Quaternion& rotation);

    // Estimated time on the owner's clock, in ms.
    std::int64_t ApproximateNetworkTimeOnOwner() const;
    void AdjustOwnerTime(std::int64_t milliseconds);

    Object& GetSceneObject() const { return *_sceneObject; }
    Vector3 GetPosition() const { return _sceneObject->Position(); }
    Quaternion GetRotation() const { return _sceneObject->Rotation(); }
    Vector3 GetLinearVelocity() const;
    Vector3 GetAngularVelocity() const;
    void SetPose(Vector3 position, const Quaternion& rotation, bool isTeleporting);

    static double GetNetworkSendInterval(); // seconds
    bool ShouldSendPosition() const;
    bool ShouldSendRotation() const;
    bool ShouldSendVelocity() const;
    bool ShouldSendAngularVelocity() const;

protected:
    virtual void OnUpdate();
    virtual void OnFixedUpdate();
    virtual void ApplyInterpolationOrExtrapolation();
    Body* GetBody() const;           // null if the object has none
    std::deque<State> _statesBuffer; // newest first

private:
    State InterpolateAt(std::int64_t time) const;
    bool ExtrapolateTo(std::int64_t time, State& state) const; // returns false if the time or the distance is too long

    Ref<Object> _sceneObject;
    mutable Ref<Body> _body;
    TimingUpdate _updateTiming;
    TimingFixedUpdate _fixedTiming;
    State _lastSent;
    std::int64_t _lastTeleportOwnerTime = 0;   // states up to this time are from before a teleport
    double _lastTimeStateWasSent = -1;         // seconds of real time
    double _lastTimeOwnerTimeWasSet = 0;       // seconds of real time
    double _synchronizationSuspendTimeEnd = 0; // seconds of game time
    std::int64_t _mastersTimestamp = 0;
    bool _flagSkipLerp = false; // the next physics step moves the object to its target at once
    bool _flagDontLerp = false; // the object isn't moved until the next state arrives
    IsSlaveDelegate _isSlaveCallback;
    SendInfoDelegate _sendInfoCallback;
};
}
