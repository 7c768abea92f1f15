#pragma once
#include "vehicle/ButtonClickReciver.h"

class Collider;

// A plain gun for scenes of their own: a button fires bullets that have a body. They never hit the gun's own car.
class CarGun : public ButtonClickReciver
{
public:
    Ref<Object> gunOwner, firePoint;
    float startBulletSpeed = 50; // m/s
    Ref<Object> bulletPrefab;    // template, with a body and a collider
    Ref<Object> fireButtn;

    void ReciveClick(Component& sender) override;
    void Fire();

private:
    static void ClearCollisions(const Object& root, Collider& bullet);
};
