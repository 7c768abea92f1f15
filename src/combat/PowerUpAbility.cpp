#include "combat/PowerUpAbility.h"

#include "combat/BuffPowerUps.h"
#include "combat/Damage.h"
#include "combat/ItemRespawner.h"
#include "combat/ObjectCache.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/sound/AudioSource.h"
#include "profile/Library.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"

static CarScript* LivingCar(const Body* body)
{
    CarScript* const car = body ? body->Owner().Get<CarScript>() : nullptr;
    return car && !car->isDestroyed ? car : nullptr;
}

// --- orb

void PowerUpAbility::OCShow()
{
    _used = false;
    Owner().SetActive(true);
}

void PowerUpAbility::OCHide()
{
    Owner().SetActive(false);
    onPickUp.Clear();
}

void PowerUpAbility::OnTriggerEntered(const Trigger& entry)
{
    CarScript* const car = LivingCar(entry.body);
    if (_used || !car || !RoundView::Now().TakesPowerUps(*car))
        return;
    _used = true;
    static constexpr const char* sounds[] = {"orb_fire", "orb_drop", "orb_buff"};
    if (Object* flash = ObjectCache::TakeWeapons(Owner().Position()))
        flash->Get<AudioSource>()->PlayOnce(sounds[int(ability)]);
    car->SetAbility(int(ability));
    onPickUp();
    if (myRespawner)
        myRespawner->Consumed();
    OCHide();
}

void PowerUpAbility::ReciveNetMessage(const std::string&)
{
    if (myRespawner)
        myRespawner->Consumed();
    OCHide();
}

// --- nitro bottle

void PowerUpNitro::OnTriggerEntered(const Trigger& entry)
{
    CarScript* const car = LivingCar(entry.body);
    if (!car || !Damage::IsAppliedHere(car))
        return;
    // A bottle is as strong as the first nitro at level 0.
    const ShopPowerUp& nitro = Library::instance().shop_PowerUpBuff.front();
    PowerUpsManager::AddEffects::ApplyNitro(*car, nitro.ProfileAtLevel(0).ability);
    if (car->localAudio)
        car->localAudio->Say("pick_nitro");
    Owner().Destroy();
}

DESCRIBE(PowerUpAbility, ObjectCacheNetItem, ability);
DESCRIBE(PowerUpNitro, Component);
