#include "modes/TuckTrailer.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Model.h"
#include "engine/physics/Body.h"
#include "engine/physics/Joint.h"
#include "modes/EndlessModeGameController.h"
#include "rendering/TankHeat.h"
#include "vehicle/CarScript.h"

void TuckTrailer::OnStarted()
{
    car = Owner().Root().Get<CarScript>();
    body = Owner().Get<Body>();
    atRest = Owner().LocalPosition();
    Owner().SetParent(nullptr); // only the joint connects it to the truck
    EndlessModeGameController* const round = EndlessModeGameController::Instance();
    if (round && car && round->truck() == car)
        round->SetTruckTrailer(this);
}

// Keeps the trailer straight when the truck reverses. Otherwise it would jackknife. A folded trailer is left alone,
// because it would tip over at the next wall.
void TuckTrailer::OnStep()
{
    constexpr float folded = 45, pull = 30, calm = 10, backwards = -0.5f; // degrees, 1/s², 1/s, m/s
    if (!car)
        return;
    const Body& truck = *car->cachedRigidBody();
    const float bend = DeltaAngle(car->currentRotation(), Owner().Yaw());
    const float turning = body->AngularVelocity().y - truck.AngularVelocity().y;
    if (Dot(truck.Velocity(), car->Owner().Forward()) < backwards && std::abs(bend) < folded)
        body->AddTurn(Up * -(pull * bend * ToRadians + calm * turning), Push::Acceleration);
}

Body& TuckTrailer::cachedRigidbody() const
{
    return *body;
}

void TuckTrailer::Respawn()
{
    const Object& truck = car->Owner();
    Owner().SetPose(truck.ToWorld(atRest), truck.Rotation());
    body->SetVelocity(Vector3(0));
    body->SetAngularVelocity(Vector3(0));
}

void TuckTrailer::Explode(const Object* effect)
{
    constexpr float slower = 0.6f, up = 7, tumble = 2.5f; // fraction of its speed, m/s, rad/s
    StopRoutines();                                       // stops heating and cooling
    if (Joint* hitch = Owner().Get<Joint>())
        hitch->SetOn(false);
    body->SetVelocity(body->Velocity() * slower + Up * up);
    body->AddTurn(Owner().Right() * tumble + Up, Push::Velocity);
    if (TankHeat* glow = Owner().Get<TankHeat>())
        glow->SetOn(false);
    if (materialBurn)
        materialBurn->OwnMaterial().Set("_Cover", Color{0.08f, 0.06f, 0.07f, 0.85f});
    if (effect)
        Copy(*effect, &Owner());
}

// ---------------------------------------------------------------------------------------------------------------- heat
void TuckTrailer::Heat()
{
    StartRoutine(TemperatureChange(4 * Constants::instance().addBarrelTemp));
}

void TuckTrailer::Cold()
{
    StartRoutine(TemperatureChange(-Constants::instance().waterPipeTemp));
}

Routine TuckTrailer::TemperatureChange(float dTemp)
{
    // Change per second. `full` counts as 1, because adding 0.2 five times gives slightly less.
    constexpr float perSecond = 0.1f, full = 0.9995f;
    while (dTemp != 0)
    {
        co_yield NextFrame();
        const float most = Clock::FrameTime() * perSecond;
        const float step = std::clamp(dTemp, -most, most);
        dTemp -= step;
        _temperature = Clamp01(_temperature + step);
        if (_temperature > full)
            _temperature = 1;
        if (materialBurn)
            materialBurn->OwnMaterial().Set("_B", _temperature);
        if (_temperature >= 1)
            onExplode();
        else
            onTemperatureChange(_temperature);
    }
}

DESCRIBE(TuckTrailer, Component, materialBurn, gudokTime);
