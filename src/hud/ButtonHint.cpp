#include "hud/ButtonHint.h"

#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/storage/Preferences.h"
#include "hud/GUIinGame2.h"
#include "modes/FireObject.h"
#include "modes/GameMissionController.h"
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

// The one that throws the truck past a fire.
int ButtonHint::UsefulJump(const GameMissionController& round, const CarScript& truck)
{
    constexpr float nearest = 15, furthest = 45, aside = 2.5f; // metres ahead: there is time to read
    for (const FireObject* fire : World::FindAll<FireObject>())
    {
        const Vector3 place = truck.Owner().ToLocal(fire->Owner().Position());
        const int slot = int(place.x < 0 ? PowerUpType::Buff : PowerUpType::Drop);
        if (place.z > nearest && place.z < furthest && std::abs(place.x) < aside &&
            round.Me()->powerups->powerups[std::size_t(slot)]->delay <= 0)
            return slot;
    }
    return None;
}

int ButtonHint::UsefulSlot()
{
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = round && round->IsPlay() ? round->MyCar() : nullptr;
    if (!car || car->isDestroyed)
        return None;
    if (!round->TruckCar())
        return round->CarriesBall(*round->Me()) ? int(PowerUpType::Fire) : None;
    return UsefulJump(*round, *car);
}

void ButtonHint::OnFrame()
{
    constexpr float least = 3, rest = 5; // seconds
    since += Clock::FrameTime();
    if (since < (shown == None ? rest : least))
        return;
    const int useful = UsefulSlot();
    if (useful == shown)
        return;
    if (shown != None)
        return Hide();
    if (--left < 0)
        return SetOn(false);
    Point(useful);
}

DESCRIBE(ButtonHint, AbilityHint, told);
