#include "vehicle/WallAssist.h"

#include "app/Constants.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "vehicle/CarScript.h"

// Finds a wall or another fixed obstacle. Objects that a car breaks or pushes aside have a body, and don't count.
static bool MeetsWall(const CarScript& car, Vector3 way, RayHit& wall)
{
    constexpr float near = 4; // metres from the car's middle
    const Vector3 from = car.Owner().Position() + Up * 0.5f;
    return Physics::Ray(from, way, near, LayersOf(Constants::LayerWalls), wall) ||
           (Physics::Ray(from, way, near, LayersOf(Constants::LayerDefault), wall) && !wall.collider->GetBody());
}

// Turns a car that hardly moves. Steering has no effect without speed, so the car would remain stuck.
static void TurnOnTheSpot(Body& car, float side)
{
    constexpr float slow = 4, turns = 1.6f; // m/s, rad/s
    const Vector3 spin = car.AngularVelocity();
    if (Length(car.Velocity()) < slow && spin.y * side < turns * std::abs(side))
        car.SetAngularVelocity({spin.x, side > 0 ? turns : -turns, spin.z});
}

// Returns the heading along the wall, on the side to which the player steers. Otherwise the grip of the tyres would
// hold the car against the wall. Only used while the player steers: walls must not steer for players who don't.
static float AlongWall(const CarScript& car, float heading)
{
    constexpr float headOn = 0.25f, steers = 3; // fraction of the movement that is along the wall; degrees
    const Vector3 nose = car.Owner().Forward(), way = Turn(heading, Up) * Forward;
    RayHit wall;
    if (!MeetsWall(car, nose, wall))
        return heading;
    const Vector3 out = Normalized(Flat(wall.normal)), along = way - out * std::min(0.f, Dot(way, out));
    const float now = car.currentRotation(), wish = DeltaAngle(now, heading);
    if (std::abs(wish) > steers && !car.isDestroyed)
        TurnOnTheSpot(*car.cachedRigidBody(), wish);
    const bool isOtherSide = std::abs(wish) > steers && wish * DeltaAngle(now, Heading(along)) < 0;
    if (isOtherSide)
        return Heading(-along);
    return Length(along) > headOn ? Heading(along) : heading;
}

// If the target heading is behind the car, the car takes the shorter turn, or the longer one if a wall blocks the
// shorter.
float WallAssist::CorrectHeading(const CarScript& car, float wanted, bool isSteered)
{
    constexpr float behind = 120, sharp = 90; // degrees
    const float now = car.currentRotation(), way = DeltaAngle(now, wanted), side = way < 0 ? -1.f : 1.f;
    const Vector3 aside = Normalized(car.Owner().Forward() + car.Owner().Right() * side);
    RayHit wall;
    if (std::abs(way) < behind)
        barredSide = 0;
    else if (MeetsWall(car, aside, wall))
        barredSide = side;
    if (barredSide == side)
        return now - side * sharp;
    return isSteered ? AlongWall(car, wanted) : wanted;
}
