#pragma once
#include "framework/shared_objects/ShareObject.h"

#include <optional>

struct Contact;

namespace Vek
{
// Passes new contacts of its object to a callback.
class CollisionProvider : public Component
{
public:
    using Callback = std::function<void(const Contact&)>;
    void AddCollisionEnterCallback(Callback callback) { _callback = std::move(callback); } // replaces the previous one

private:
    void OnContactBegan(const Contact& contact) override;
    Callback _callback;
};

// The ball of online matches. On slaves, each physics step corrects the ball's velocity so that it approaches the
// estimated current position of the owner's ball. For a moment after hitting a wall, the correction can't push the ball
// through that wall.
class VelocityBasedShareObject : public ShareObject
{
public:
    VelocityBasedShareObject(int uid, Object& sceneObject, IsSlaveDelegate isSlave, SendInfoDelegate sendInfo,
                             int wallLayer);
    ~VelocityBasedShareObject() override;

    void HandleWallPlane(Vector3 position, Vector3 normal);
    Vector3 WallCalibrateVelocity(Vector3 velocity) const; // removes the component perpendicular to the wall
    Vector3 WallCalibratePosition(Vector3 position) const; // moves positions behind the wall onto its plane

private:
    void OnUpdate() override;
    void ApplyInterpolationOrExtrapolation() override;
    void OnContact(const Contact& contact);
    Ref<CollisionProvider> _collisions;
    IsSlaveDelegate _isSlave;
    std::optional<State> _targetState;
    Vector3 _wallPosition{0}, _wallNormal = Up;
    float _wallHitTimer = 0; // seconds for which the last wall still has an effect
    int _wallLayer;
};
}
