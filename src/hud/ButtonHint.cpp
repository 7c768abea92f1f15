#include "hud/ButtonHint.h"

#include "ai/AI_Endless.h"
#include "app/Constants.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/physics/Physics.h"
#include "engine/storage/Preferences.h"
#include "hud/GUIinGame2.h"
#include "hud/UI_FootballInterface.h"
#include "modes/FireObject.h"
#include "modes/FootballGate.h"
#include "modes/FootBallMissionController.h"
#include "vehicle/CarScript.h"

void ButtonHint::OnStarted()
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud || Preferences::GetInt(told))
        return Owner().Destroy();
    hud->onAbilityActivation.Add(this, &ButtonHint::Pressed);
}

void ButtonHint::Pressed(int slot, int)
{
    if (slot != shown)
        return;
    Preferences::SetInt(told, 1);
    Owner().Destroy();
}

static bool IsWallBeside(const Object& truck, bool isRight)
{
    constexpr float jump = 6.5f; // metres from the truck's centre to where its side will be after a jump
    RayHit wall;
    return Physics::Ray(truck.Position() + Up, truck.Right() * (isRight ? 1.f : -1.f), jump,
                        LayersOf(Constants::LayerWalls), wall);
}

// Returns the slot of the jump that takes the truck past a fire, or None.
int ButtonHint::UsefulJump(const GameMissionController& round, const CarScript& truck) const
{
    // `furthest` is out of view, so that the hint appears before the fire.
    constexpr float furthest = 45;                // metres
    const float nearest = shown == None ? 25 : 0; // leaves time to read a new hint
    const float aside = shown == None ? 2.5f : 5; // keeps the hint while the truck sways
    for (const FireObject* fire : World::FindAll<FireObject>())
    {
        if (fire->Owner().GetAbove<CarScript>())
            continue; // towed by a car: there the horn helps
        const Vector3 place = truck.Owner().ToLocal(fire->Owner().Position());
        if (place.z < nearest || place.z > furthest || std::abs(place.x) > aside)
            continue;
        const bool wantsRight = place.x < 0;
        const bool isRight = wantsRight != IsWallBeside(truck.Owner(), wantsRight);
        const int slot = int(isRight ? PowerUpType::Buff : PowerUpType::Drop);
        if (round.Me()->powerups->powerups[std::size_t(slot)]->delay <= 0)
            return slot;
    }
    return None;
}

// A car that drags flames in front of the truck releases them when it hears the horn.
int ButtonHint::UsefulHorn(const GameMissionController& round, const CarScript& truck) const
{
    constexpr float furthest = 45, aside = 8;     // metres
    const float nearest = shown == None ? 12 : 0; // leaves time to read a new hint
    for (const AI_Endless* bot : World::FindAll<AI_Endless>())
    {
        const CarScript* const car = bot->Car();
        if (!car || !car->Owner().IsActive() || car->isDestroyed || !bot->Burns())
            continue;
        const Vector3 place = truck.Owner().ToLocal(car->Owner().Position());
        if (place.z > nearest && place.z < furthest && std::abs(place.x) < aside &&
            round.Me()->powerups->powerups[std::size_t(PowerUpType::Fire)]->delay <= 0)
            return int(PowerUpType::Fire);
    }
    return None;
}

// Returns false if the car faces its own goal: the kick would send the ball there.
static bool HeadsForRivals(const GameMissionController& round, const CarScript& car)
{
    const auto* const match = dynamic_cast<const FootBallMissionController*>(&round);
    const auto* const mine = match ? match->TeamByIndex(round.Me()->teamIndex) : nullptr;
    return mine && mine->gate && Dot(car.Owner().Forward(), mine->gate->Owner().Position()) < 0;
}

int ButtonHint::UsefulSlot() const
{
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = round && round->IsPlay() && IsHudVisible() ? round->MyCar() : nullptr;
    if (!car || car->isDestroyed)
        return None;
    if (!round->TruckCar())
        return round->CarriesBall(*round->Me()) && HeadsForRivals(*round, *car) &&
                       !GUIinGame2::instance->footballPart->ShowsGoal()
                   ? int(PowerUpType::Fire)
                   : None;
    return isHorn ? UsefulHorn(*round, *car) : UsefulJump(*round, *car);
}

void ButtonHint::OnFrame()
{
    // Seconds. Without the last two, the hint would flash in a scrum for the ball, or while the truck sways.
    constexpr float rest = 5, steady = 0.25f, reading = 1;
    const int useful = UsefulSlot();
    since += Clock::FrameTime();
    usefulFor = useful == None ? 0 : usefulFor + Clock::FrameTime();
    if (shown == None ? since < rest || usefulFor < steady : since < reading && IsHudVisible())
        return;
    if (useful == shown)
        return;
    if (useful == None) // for example because the fire is behind the truck
        return Hide();
    if (shown == None)
    {
        if (std::ranges::any_of(World::FindAll<ButtonHint>(), &ButtonHint::IsShown))
            return; // one hint at a time
        if (--left < 0)
            return SetOn(false);
    }
    Point(useful);
}

DESCRIBE(ButtonHint, AbilityHint, told, isHorn);
