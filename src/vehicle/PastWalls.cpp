#include "vehicle/PastWalls.h"

#include "app/Constants.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "vehicle/CarScript.h"

// Rocks and wrecks of a hunt bar the way as walls do. What a car breaks or pushes aside has a body, and bars nothing.
static bool MeetsWall(const CarScript& car, Vector3 way, RayHit& wall)
{
    constexpr float near = 4; // metres from the car's middle
    const Vector3 from = car.Owner().Position() + Up * 0.5f;
    return Physics::Ray(from, way, near, LayersOf(Constants::LayerWalls), wall) ||
           (Physics::Ray(from, way, near, LayersOf(Constants::LayerDefault), wall) && !wall.collider->GetBody());
}

// Wheels turn nobody who stands, and there he would stay.
static void TurnOnTheSpot(Body& car, float side)
{
    constexpr float slow = 4, turns = 1.6f; // m/s, radians a second
    const Vector3 spin = car.AngularVelocity();
    if (Length(car.Velocity()) < slow && spin.y * side < turns * std::abs(side))
        car.SetAngularVelocity({spin.x, side > 0 ? turns : -turns, spin.z});
}

// A wall turns the nose of whoever steers, to the side that he steers to: with straight wheels, tyres that grip well
// would hold it there. Who steers nowhere gets no help: it would win races.
static float AlongWall(const CarScript& car, float heading)
{
    constexpr float headOn = 0.25f, steers = 3; // share of its way; degrees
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

// Who points behind the car turns by the shorter way, and where a wall bars that, by the other one.
float PastWalls::Lead(const CarScript& car, float wanted, bool isSteered)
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
