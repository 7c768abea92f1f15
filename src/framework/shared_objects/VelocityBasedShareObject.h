#pragma once
#include "framework/shared_objects/ShareObject.h"

#include <optional>

struct Contact;

namespace Vek
{
// Hands the beginning contacts of its object to somebody else.
class CollisionProvider : public Component
{
public:
    using Callback = std::function<void(const Contact&)>;
    void AddCollisionEnterCallback(Callback callback) { _callback = std::move(callback); } // in place of the last one

private:
    void OnContactBegan(const Contact& contact) override;
    Callback _callback;
};

// For a ball: each step steers its velocity toward where the owner's ball must be by now, and keeps it from going
// through a wall that it has just hit.
class VelocityBasedShareObject : public ShareObject
{
public:
    VelocityBasedShareObject(int uid, Object& sceneObject, IsSlaveDelegate isSlave, SendInfoDelegate sendInfo,
                             int wallLayer);
    ~VelocityBasedShareObject() override;

    void HandleWallPlane(Vector3 position, Vector3 normal);
    Vector3 WallCalibrateVelocity(Vector3 velocity) const; // without what goes into the wall or away from it
    Vector3 WallCalibratePosition(Vector3 position) const; // on this side of the wall

private:
    void OnUpdate() override;
    void ApplyInterpolationOrExtrapolation() override;
    void OnContact(const Contact& contact);
    Ref<CollisionProvider> _collisions;
    IsSlaveDelegate _isSlave;
    std::optional<State> _targetState;
    Vector3 _wallPosition{0}, _wallNormal = Up;
    float _wallHitTimer = 0; // s that the last wall still counts
    int _wallLayer;
};
}
