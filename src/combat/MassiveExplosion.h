#pragma once
#include "combat/Damage.h"
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;
class Collider;

// A blast that throws and hurts whatever is within its trigger, each body once. It can go off again.
class MassiveExplosion : public Component
{
public:
    float damage = 0;
    float velocityPower = 0;  // m/s
    Ref<Object> craterObject; // optional
    int owner = -1;           // participant
    DamageType damageType = DamageType::barrel;

    void InitThis(); // once; before its first use at the latest
    void Explose(bool withEffect);
    // Lays a crater onto the ground below, and leaves it there. Hidden where there is none within 3 m.
    static void CreateCrator(Object* crater, Vector3 below);

private:
    void OnCreated() override { InitThis(); }
    void OnTriggerEntered(const Trigger& entry) override;
    void Hurt(Body& body) const;
    Routine DelayDisable();
    static constexpr float explosionLifeTime = 1; // seconds
    Ref<Collider> myCollider;
    std::vector<Ref<Body>> whiteSet; // those that it has thrown
};
