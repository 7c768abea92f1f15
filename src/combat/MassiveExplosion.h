#pragma once
#include "combat/Damage.h"
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;
class Collider;

// Reusable explosion. Pushes the bodies in its trigger and can damage them, but each only once. Spares kinematic bodies
// and invulnerable cars.
class MassiveExplosion : public Component
{
public:
    float damage = 0;
    float velocityPower = 0;  // m/s
    Ref<Object> craterObject; // optional
    int owner = -1;           // participant who gets the credit, or -1
    DamageType damageType = DamageType::barrel;

    void InitThis(); // finds the collider; called automatically, repeated calls do nothing
    void Explose(bool withEffect);
    // Puts a crater on the ground and leaves it there. Does nothing if `crater` is null or there is no ground
    // within 3 m below.
    static void CreateCrator(Object* crater, Vector3 below);

private:
    void OnCreated() override { InitThis(); }
    void OnTriggerEntered(const Trigger& entry) override;
    void Hurt(Body& body) const;
    Routine DelayDisable();
    static constexpr float explosionLifeTime = 1; // seconds for which the explosion also hits bodies that enter later
    Ref<Collider> myCollider;
    std::vector<Ref<Body>> whiteSet; // bodies that were already hit
};
