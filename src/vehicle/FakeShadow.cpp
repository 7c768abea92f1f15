#include "vehicle/FakeShadow.h"

#include "app/Constants.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Visible.h"
#include "engine/physics/Physics.h"
#include "round/RoundView.h"

void FakeShadowCaster::OnCreated()
{
    if (!shadowObject)
        return Owner().Destroy();
    direction = RoundView::GetFakeShadowVector();
    Object& made = Copy(*shadowObject, Owner().Position(), NoTurn, &Owner());
    made.SetLocalScale(shadowScale);
    for (Visible* flat : made.GetAllBelow<Visible>())
        flat->sortingLayer = int(SortingLayers::shadow);
    _shadowTransform = made;
    _wasPos = Owner().Position();
    CalculateShadowPos();
}

void FakeShadowCaster::OnFrame()
{
    if (!Drawing::IsOn() || Owner().Position() == _wasPos)
        return;
    _wasPos = Owner().Position();
    CalculateShadowPos();
}

void FakeShadowCaster::CalculateShadowPos()
{
    if (!_shadowTransform)
        return;
    constexpr float above = 0.5f; // metres; the object may be slightly below the ground
    RayHit hit;
    if (!Physics::Ray(_wasPos - direction * above, direction, maxDistance + above, layers, hit))
        return _shadowTransform->SetActive(false);
    const Object* parrent = Owner().Parent();
    if (!parrent || (parrent->Layer() != Constants::LayerInvul && parrent->Layer() != Constants::LayerNitro))
        _shadowTransform->SetActive(true);
    const Vector3 axis = Cross(Up, hit.normal);
    const Quaternion onto = Length(axis) > 1e-4f ? Turn(AngleBetween(Up, hit.normal), Normalized(axis)) : NoTurn;
    _shadowTransform->SetPose(hit.position + hit.normal * upPos, Turn(Owner().Yaw() + 180, hit.normal) * onto);
}

void FakeShadowCaster::OnDestroyed()
{
    if (_shadowTransform)
        _shadowTransform->Destroy();
}

DESCRIBE(FakeShadowCaster, Component, shadowObject, maxDistance, layers, upPos, shadowScale);
