#include "tutorial/WeaponHints.h"

#include "combat/ObjectCacheBullet.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"
#include "engine/physics/Body.h"
#include "engine/storage/Preferences.h"
#include "hud/GUIinGame2.h"
#include "modes/GameMissionController.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

static constexpr const char* OpenHints = "weaponHints";

void WeaponHints::Begin()
{
    Preferences::SetInt(OpenHints, (1 << PowerUpsManager::Count) - 1);
}

void WeaponHints::OnStarted()
{
    open = Preferences::GetInt(OpenHints);
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!open || !hud || RoundView::Now().isTutorialRound() || OnlineRound::Now())
        return Owner().Destroy();
    hud->onAbilityActivation.Add(this, &WeaponHints::Pressed);
}

void WeaponHints::Pressed(int slot, int)
{
    open &= ~(1 << slot);
    Preferences::SetInt(OpenHints, open);
    if (shown == slot)
        Hide();
}

void WeaponHints::OnFrame()
{
    constexpr float seen = 5, rest = 5; // seconds
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car =
        round && round->IsPlay() && IsHudVisible() && !round->IsDriverFinished(round->me) ? round->MyCar() : nullptr;
    since += Clock::FrameTime();
    if (shown != None)
    {
        if (!car || car->isDestroyed || since > seen)
            Hide();
        return;
    }
    if (!car || car->isDestroyed || since < rest)
        return;
    for (int slot = 0; slot < PowerUpsManager::Count; ++slot)
    {
        const PowerUpsManager::PowerUp& weapon = *round->Me()->powerups->powerups[std::size_t(slot)];
        const bool isBeginners = weapon.index == 0; // the texts only describe the first weapon of each slot
        if (open & 1 << slot && left[std::size_t(slot)] > 0 && isBeginners && weapon.count >= 1 && weapon.delay <= 0 &&
            IsMoment(slot, *car))
            return Show(slot);
    }
}

bool WeaponHints::IsMoment(int slot, const CarScript& car)
{
    const Object& mine = car.Owner();
    if (slot == int(PowerUpType::Fire))
        return bool(Rocket::FindTarget(mine).target);
    if (slot == int(PowerUpType::Buff))
        return car.relativeSpeed() > 0.7f && std::abs(DeltaAngle(car.currentRotation(), car.targetAngle())) < 3;
    constexpr float near = 14, aside = 3; // metres
    return std::ranges::any_of(RoundView::Now().Drivers(),
                               [&](const auto& driver)
                               {
                                   const CarScript* const other = driver->currentCar.Get();
                                   if (!other || other == &car || other->isDestroyed)
                                       return false;
                                   const Vector3 place = mine.ToLocal(other->Owner().Position());
                                   return place.z < 0 && place.z > -near && std::abs(place.x) < aside;
                               });
}

void WeaponHints::Show(int slot)
{
    constexpr const char* texts[] = {"ID_intro_tutor_rocket", "ID_intro_tutor_mine", "ID_intro_tutor_nitro"};
    words->SetKeyOf(texts[slot], "tutor");
    Point(slot);
    --left[std::size_t(slot)];
}

DESCRIBE(WeaponHints, AbilityHint, words);
