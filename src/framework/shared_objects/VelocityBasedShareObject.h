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

// The ball of online matches. On slaves, each physics step corrects its velocity so that it approaches the position
// that the owner's ball must have by now, and keeps it from passing through a wall that it has just hit.
class VelocityBasedShareObject : public ShareObject
{
public:
    VelocityBasedShareObject(int uid, Object& sceneObject, IsSlaveDelegate isSlave, SendInfoDelegate sendInfo,
                             int wallLayer);
    ~VelocityBasedShareObject() override;

    void HandleWallPlane(Vector3 position, Vector3 normal);
    Vector3 WallCalibrateVelocity(Vector3 velocity) const; // removes the part towards the wall or away from it
    Vector3 WallCalibratePosition(Vector3 position) const; // moves it to this side of the wall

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
