#include "older/CarGun.h"

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

void CarGun::ReciveClick(Component& sender)
{
    if (fireButtn == &sender.Owner())
        Fire();
}

void CarGun::Fire()
{
    Object& bullet = Copy(*bulletPrefab, firePoint->Position(), firePoint->Rotation());
    bullet.Get<Body>()->SetVelocity(firePoint->Forward() * startBulletSpeed);
    ClearCollisions(*gunOwner, *bullet.Get<Collider>());
}

void CarGun::ClearCollisions(const Object& root, Collider& bullet)
{
    if (!root.IsActive())
        return;
    if (Collider* part = root.Get<Collider>(); part && part->IsOn())
        part->Ignore(bullet);
    for (int i = 0; i < root.ChildCount(); ++i)
        ClearCollisions(root.Child(i), bullet);
}

DESCRIBE(CarGun, ButtonClickReciver, gunOwner, firePoint, startBulletSpeed, bulletPrefab, fireButtn);
