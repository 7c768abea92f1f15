#pragma once
#include "vehicle/ButtonClickReciver.h"

class Collider;

// Simple gun for test scenes: a button fires physical bullets, which don't collide with the gun's own car.
class CarGun : public ButtonClickReciver
{
public:
    Ref<Object> gunOwner, firePoint;
    float startBulletSpeed = 50; // m/s
    Ref<Object> bulletPrefab;    // template, needs a body and a collider
    Ref<Object> fireButtn;

    void ReciveClick(Component& sender) override;
    void Fire();

private:
    static void ClearCollisions(const Object& root, Collider& bullet);
};
