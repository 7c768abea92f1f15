#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

struct Solid;

// How a push is applied. Force and Acceleration only last for the next step, so repeat them in every step. Impulse and
// Velocity change the velocity immediately. For AddTurn, the units are N m, N m s, rad/s² and rad/s.
enum class Push
{
    Force,        // N
    Impulse,      // N s
    Acceleration, // m/s², independent of mass
    Velocity      // m/s, independent of mass
};

// A rigid body. Its shape consists of the colliders on its object and below, except triggers and colliders that
// belong to bodies further down. Moving its object teleports it. Adding or removing colliders later doesn't change its
// mass, centre of mass or inertia.
class Body : public Component
{
public:
    float drag = 0; // per second: at 10, the body loses a fifth of its speed in each step of 0.02 s
    float angularDrag = 0.05f;
    float maxTurning = 7; // rad/s

    // In world space, m/s and rad/s. Velocity is that of the centre of mass, VelocityAt that of a point of the body.
    Vector3 Velocity() const;
    void SetVelocity(Vector3 velocity);
    Vector3 AngularVelocity() const;
    void SetAngularVelocity(Vector3 velocity);
    Vector3 VelocityAt(Vector3 point) const;

    void Add(Vector3 amount, Push as = Push::Force);
    void AddAt(Vector3 amount, Vector3 point, Push as = Push::Force); // also turns the body
    void AddTurn(Vector3 amount, Push as = Push::Force);              // Acceleration and Velocity ignore inertia

    float Mass() const { return mass; }
    void SetMass(float kilograms);
    Vector3 MassCenter() const; // relative to the object, in its axes
    void SetMassCenter(Vector3 center);
    // Inertia divided by mass, about x, y and z, in m²; so changing the mass keeps the handling.
    void SetInertia(Vector3 perMass);

    bool IsKinematic() const { return kinematic; }
    void SetKinematic(bool on); // moved only by its object and MoveTo: pushes other bodies, but is never pushed
    // Kinematic bodies only: moves there in the next step, with the velocity needed to arrive.
    void MoveTo(Vector3 position, const Quaternion& rotation);

    bool HasGravity() const { return gravity; }
    void SetGravity(bool on);

    enum Axes
    {
        MoveX = 2,
        MoveY = 4,
        MoveZ = 8,
        TurnX = 16,
        TurnY = 32,
        TurnZ = 64,
        All = 126
    };
    int Frozen() const { return frozen; }
    void SetFrozen(int axes); // a combination of Axes

private:
    friend class Simulation;
    void OnEnabled() override;
    void OnDisabled() override;
    void Reconfigure();
    float mass = 1;                        // kg
    Vector3 massCenter{NAN}, inertia{NAN}; // NAN until they are set or computed from the first colliders
    bool kinematic = false, gravity = true,
         sleeps = true; // `sleeps`: if false, it is simulated even at rest, like cars
    int frozen = 0;
    Solid* solid = nullptr; // null while the body is switched off, and until Sync adds it
};
