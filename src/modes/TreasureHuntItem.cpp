#include "modes/TreasureHuntItem.h"

#include "ai/Graph.h"
#include "combat/DamagerRootNode.h"
#include "combat/MassiveExplosion.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"
#include "engine/sound/AudioSource.h"
#include "engine/storage/Texts.h"
#include "modes/RoundHud.h"
#include "modes/TreasureHuntDropPlace.h"
#include "modes/TreasureHuntGameController.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

void TreasureHuntItem::OnCreated()
{
    explosionEffect->SetParent(nullptr); // it burns on when the treasure is already on its way
    Hide();
}

bool TreasureHuntItem::IsMeteorMode() const
{
    return dropIndicator->IsActive();
}

bool TreasureHuntItem::IsOnMap() const
{
    return dropModel->IsActive();
}

void TreasureHuntItem::Hide()
{
    falling.Stop();
    for (const Ref<Object>& part : {dropModel, buffModel, dropIndicator, meteorObject})
        part->SetActive(false);
    ownerCar = nullptr;
    awaited = nullptr;
}

void TreasureHuntItem::Say(const char* name) const
{
    sound->PlayOnce(name);
}

// -------------------------------------------------------------------------------------------------- out of the sky
void TreasureHuntItem::Drop(Vector3 place, bool isWithDelay)
{
    Hide();
    Owner().SetPose(place, NoTurn);
    if (isWithDelay)
        falling = StartRoutine(DropCoroutine(place));
    else
        Lie();
}

Routine TreasureHuntItem::DropCoroutine(Vector3 place)
{
    constexpr float height = 50, heard = 3; // metres, and seconds before it strikes
    dropIndicator->SetActive(true);
    TreasureHuntGameController::Instance()->ShowTreasureRespawnPoint();
    RoundHud::ShowTimer(dropDeleyTime - dropMeteorTime, Texts::Get("ID_ui_treasure_lands", "ui")); // comes 3 s late
    int shown = 0;
    bool isHeard = false;
    for (float left = dropDeleyTime + 2; left > 0; left -= Clock::FrameTime())
    {
        if (const int seconds = int(std::ceil(left)); std::exchange(shown, seconds) != seconds)
            dropCounter->SetText(Join(seconds));
        if (left < heard && !std::exchange(isHeard, true))
            Say("treasure_fall");
        if (left < dropMeteorTime)
        {
            meteorObject->SetPosition(place + Up * (height * left / dropMeteorTime));
            meteorObject->SetActive(true);
        }
        co_yield NextFrame();
        if (!TreasureHuntGameController::Instance()) // the round was left meanwhile
            co_return;
    }
    Strike();
    Lie();
}

void TreasureHuntItem::Strike()
{
    meteorObject->SetActive(false);
    dropIndicator->SetActive(false);
    explosionEffect->SetPosition(Owner().Position());
    explosionEffect->SetActive(false); // all of it begins anew
    explosionEffect->SetActive(true);
    explosion->Explose(/*withEffect*/ false);
    GameMissionController::ShackeCamera(Owner().Position(), /*highPriority*/ true);
    TreasureHuntGameController::Instance()->ChooseDropPlace(respauntID);
}

void TreasureHuntItem::Lie()
{
    const TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
    if (!hunt || !hunt->IsPlay())
        return Hide();
    DropFromCar();
}

void TreasureHuntItem::DropFromCar()
{
    ownerCar = nullptr;
    dropModel->SetActive(true);
    buffModel->SetActive(false);
}

// ------------------------------------------------------------------------------------------------------- on the ground
void TreasureHuntItem::OnFrame()
{
    const TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
    if (!hunt || !hunt->IsPlay())
        return;
    if (buffModel->IsActive() && (!ownerCar || (ownerCar->isDestroyed && ownerCar->isMy())))
        LeaveWreck();
    if (IsOnMap())
        CheckPickup();
}

// Whoever comes back to life on it has it as well as who drives there.
void TreasureHuntItem::CheckPickup()
{
    TreasureHuntGameController& hunt = *TreasureHuntGameController::Instance();
    for (const auto& driver : hunt.players)
    {
        CarScript* const car = driver->currentCar.Get();
        if (!car || car->isDestroyed || !Touches(*car, Owner().Position(), reach))
            continue;
        if (!OnlineRound::Now() || driver->IsHero())
        {
            LogInfo("Handle HuntItem");
            return hunt.CarCatchedTreasure(*car, hunt.GetCurrentDropPlace(), /*isFromNet*/ false);
        }
        if (std::exchange(awaited, car) == car)
            continue;
        LogInfo("Handle HuntItem");
        LogInfo("Handle HuntItem not my car"); // its own game tells whether it has it
    }
}

void TreasureHuntItem::LeaveWreck()
{
    const Vector3 place = RoundView::Now().OnRoad(Owner().Position());
    if (OnlineRound* online = OnlineRound::Now(); online && ownerCar) // it came to a wreck: nobody else knows
        online->THDropOnDeathItem(place);
    Drop(place, /*isWithDelay*/ false);
}

// ------------------------------------------------------------------------------------------------------------ on a car
void TreasureHuntItem::Buff(CarScript& car)
{
    if (IsMeteorMode() && !OnlineRound::Now()) // there it may have landed sooner in the other's game
        return;
    TreasureHuntGameController& hunt = *TreasureHuntGameController::Instance();
    if (hunt.MyCar() && ownerCar == hunt.MyCar() && !(ownerCar == &car))
        Say("treasure_lost");
    Hide();
    ownerCar = car;
    buffModel->SetActive(true);
    OnLateFrame();
    ShowCarrier();
    Say("treasure_take");
    hunt.FreezeMeteorChange();
}

void TreasureHuntItem::OnLateFrame()
{
    if (!ownerCar)
        return;
    const Object& car = ownerCar->Owner();
    Owner().SetPose(car.Position(), car.Rotation());
    if (const Object* roof = ownerCar->locTreasure.Get())
        buffMeteor->SetPose(roof->Position(), roof->Rotation());
}

void TreasureHuntItem::ShowCarrier() const
{
    const Driver* const driver = TreasureHuntGameController::Instance()->GetDriverByCar(ownerCar.Get());
    if (!driver)
        return;
    const std::string_view gets = Texts::Get("ID_message_Hunt_Gets_treasure");
    LogInfo(" ", driver->name, " ", gets);
    RoundHud::ShowNews(*driver, gets, "treasure");
}

void TreasureHuntItem::ToChange(Driver& driver)
{
    if (TreasureHuntGameController::IsOnMeteorFreez())
        return;
    willReciveDriver = driver;
    if (!toChangeRoutine.IsRunning())
        toChangeRoutine = StartRoutine(ToChangeRoutine());
}

Routine TreasureHuntItem::ToChangeRoutine()
{
    co_yield NextFrame();
    const CarScript* const car = willReciveDriver ? willReciveDriver->currentCar.Get() : nullptr;
    if (ownerCar && car && !car->isDestroyed) // it may have been brought home meanwhile
        ApplyOwnerDriver(*willReciveDriver, /*isFromServer*/ false);
}

void TreasureHuntItem::ApplyOwnerDriver(Driver& driver, bool isFromServer)
{
    CarScript* const car = driver.currentCar.Get();
    if (!car)
        return;
    if (OnlineRound* online = OnlineRound::Now(); online && !isFromServer)
        online->THChangeOwnerItem(driver.index);
    Buff(*car);

    // Told late: the new carrier has died meanwhile. Whoever rammed him has it; OnFrame sees to all other deaths.
    const DamagerRootNode* const health = car->GetRootNode();
    if (!isFromServer || !health || !health->IsDead() || !car->isMy() || health->lastDamageType != DamageType::car)
        return;
    Driver* const killer = GameMissionController::Player(health->lastDamageCar);
    if (killer && killer->currentCar && !killer->currentCar->isDestroyed)
        ApplyOwnerDriver(*killer, /*isFromServer*/ false);
}

DESCRIBE(TreasureHuntItem, Component, reach, dropModel, buffModel, buffMeteor, dropIndicator, meteorObject, dropCounter,
         explosionEffect, explosion, sound);
