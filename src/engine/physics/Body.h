#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

struct Solid; // the simulation's own

// How a push counts. Force and Acceleration last for one step and are given in each; the others act at once.
enum class Push
{
    Force,        // N, or N m: heavy things move less
    Impulse,      // N s
    Acceleration, // m/s², whatever the mass
    Velocity      // m/s
};

// Something that moves by forces. The colliders on its object and below it, down to the next body, are its shape.
// Placing its object teleports it. Mass, centre and inertia belong to the body, never to its colliders.
class Body : public Component
{
public:
    float drag = 0; // share of the speed lost in a second; 10 stops within a few steps
    float angularDrag = 0.05f;
    float maxTurning = 7; // rad/s

    // Speeds are those of the centre of mass, in m/s and rad/s about the world's axes.
    Vector3 Velocity() const;
    void SetVelocity(Vector3 velocity);
    Vector3 AngularVelocity() const;
    void SetAngularVelocity(Vector3 velocity);
    Vector3 VelocityAt(Vector3 point) const;

    void Add(Vector3 amount, Push as = Push::Force);
    void AddAt(Vector3 amount, Vector3 point, Push as = Push::Force); // turns the body too, through its inertia
    void AddTurn(Vector3 amount, Push as = Push::Force);              // Acceleration and Velocity ignore inertia

    float Mass() const { return mass; }
    void SetMass(float kilograms);
    Vector3 MassCenter() const; // from the object's own place, in its own axes
    void SetMassCenter(Vector3 center);
    void SetInertia(Vector3 perMass); // m²: about x, y and z. So a new mass keeps the handling

    bool IsKinematic() const { return kinematic; }
    void SetKinematic(bool on); // moved by its object or by MoveTo, pushes others, is pushed by none
    void MoveTo(Vector3 position, const Quaternion& rotation); // arrives in the next step, with the speed it takes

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
    void SetFrozen(int axes); // a sum of Axes

private:
    friend class Simulation;
    void OnEnabled() override;
    void OnDisabled() override;
    void Reconfigure();
    float mass = 1;                        // kg
    Vector3 massCenter{NAN}, inertia{NAN}; // while nobody gives them: guessed from the first colliders
    bool kinematic = false, gravity = true, sleeps = true;
    int frozen = 0;
    Solid* solid = nullptr; // none while it is switched off
};
