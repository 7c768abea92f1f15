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
    constexpr float jump = 6.5f; // metres from its middle to where its side comes to
    RayHit wall;
    return Physics::Ray(truck.Position() + Up, truck.Right() * (isRight ? 1.f : -1.f), jump,
                        LayersOf(Constants::LayerWalls), wall);
}

// The one that throws the truck past a fire.
int ButtonHint::UsefulJump(const GameMissionController& round, const CarScript& truck) const
{
    constexpr float furthest = 45, aside = 2.5f;  // metres: at full speed it is in the picture half a second later
    const float nearest = shown == None ? 25 : 0; // there is time to read
    for (const FireObject* fire : World::FindAll<FireObject>())
    {
        if (fire->Owner().GetAbove<CarScript>())
            continue; // somebody tows it: for him there is the horn
        const Vector3 place = truck.Owner().ToLocal(fire->Owner().Position());
        if (place.z < nearest || place.z > furthest || std::abs(place.x) > aside)
            continue;
        const float lean = shown == int(PowerUpType::Buff) ? 1 : shown == None ? 0 : -1; // straight ahead, both ways do
        const bool wantsRight = place.x < lean;
        const bool isRight = wantsRight != IsWallBeside(truck.Owner(), wantsRight);
        const int slot = int(isRight ? PowerUpType::Buff : PowerUpType::Drop);
        if (round.Me()->powerups->powerups[std::size_t(slot)]->delay <= 0)
            return slot;
    }
    return None;
}

// Whoever trails flames before the truck lets go of them when he hears it.
int ButtonHint::UsefulHorn(const GameMissionController& round, const CarScript& truck) const
{
    constexpr float furthest = 45, aside = 8;     // metres
    const float nearest = shown == None ? 12 : 0; // there is time to read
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

// Whoever heads for his own net would kick the ball into it.
static bool HeadsForRivals(const GameMissionController& round, const CarScript& car)
{
    const auto* const match = dynamic_cast<const FootBallMissionController*>(&round);
    const auto* const mine = match ? match->TeamByIndex(round.Me()->teamIndex) : nullptr;
    return mine && mine->gate && Dot(car.Owner().Forward(), mine->gate->Owner().Position()) < 0;
}

int ButtonHint::UsefulSlot() const
{
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = round && round->IsPlay() && IsRead() ? round->MyCar() : nullptr;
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
    constexpr float rest = 5, reading = 1; // seconds
    since += Clock::FrameTime();
    if (shown == None && since < rest)
        return;
    const int useful = UsefulSlot();
    if (useful == shown)
        return;
    if (shown != None) // the ball is gone, or the fire behind him: now it would be wrong
    {
        left += since < reading;
        return Hide();
    }
    if (std::ranges::any_of(World::FindAll<ButtonHint>(), &ButtonHint::IsShown))
        return; // one thing at a time
    if (--left < 0)
        return SetOn(false);
    Point(useful);
}

DESCRIBE(ButtonHint, AbilityHint, told, isHorn);
