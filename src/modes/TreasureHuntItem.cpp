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
    explosionEffect->SetParent(nullptr); // so that it stays behind when the treasure moves on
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
    pendingCarrier = nullptr;
}

void TreasureHuntItem::Say(const char* name) const
{
    sound->PlayOnce(name);
}

// ------------------------------------------------------------------------------------------------------------- falling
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
    constexpr float height = 50, heard = 3; // metres; seconds before the impact
    dropIndicator->SetActive(true);
    TreasureHuntGameController::Instance()->ShowTreasureRespawnPoint();
    RoundHud::ShowTimer(dropDeleyTime - dropMeteorTime, Texts::Get("ID_ui_treasure_lands", "ui")); // appears 3 s late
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
        if (!TreasureHuntGameController::Instance()) // the player has left the round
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
    explosionEffect->SetActive(false); // restarts the effect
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
    TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
    if (!hunt || !hunt->IsPlay())
        return;
    if (buffModel->IsActive() && (!ownerCar || (ownerCar->isDestroyed && ownerCar->isMy())))
        LeaveWreck();
    if (IsOnMap())
        CheckPickup(*hunt);
}

// Cars that respawn on top of the treasure pick it up too.
void TreasureHuntItem::CheckPickup(TreasureHuntGameController& hunt)
{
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
        if (std::exchange(pendingCarrier, car) == car)
            continue;
        LogInfo("Handle HuntItem");
        LogInfo("Handle HuntItem not my car");
    }
}

void TreasureHuntItem::LeaveWreck()
{
    const Vector3 place = RoundView::Now().OnRoad(Owner().Position());
    if (OnlineRound* online = OnlineRound::Now(); online && ownerCar) // other clients wait for this message
        online->THDropOnDeathItem(place);
    Drop(place, /*isWithDelay*/ false);
}

// ------------------------------------------------------------------------------------------------------------ on a car
void TreasureHuntItem::Buff(CarScript& car)
{
    if (IsMeteorMode() && !OnlineRound::Now()) // online, the treasure may have landed earlier on the other client
        return;
    TreasureHuntGameController& hunt = *TreasureHuntGameController::Instance();
    if (hunt.MyCar() && ownerCar == hunt.MyCar() && !(ownerCar == &car))
        Say("treasure_lost");
    Hide();
    ownerCar = car;
    buffModel->SetActive(true);
    OnLateFrame();
    if (const Driver* driver = hunt.GetDriverByCar(&car))
        ShowCarrier(*driver);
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

void TreasureHuntItem::ShowCarrier(const Driver& driver)
{
    const std::string_view gets = Texts::Get("ID_message_Hunt_Gets_treasure");
    LogInfo(" ", driver.name, " ", gets);
    RoundHud::ShowNews(driver, gets, "treasure");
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
    if (ownerCar && car && !car->isDestroyed) // the treasure may have been delivered in the meantime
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

    // If the new carrier is already a wreck after a ram, the attacker gets the treasure. OnFrame handles other deaths.
    const DamagerRootNode* const health = car->GetRootNode();
    if (!isFromServer || !health || !health->IsDead() || !car->isMy() || health->lastDamageType != DamageType::car)
        return;
    Driver* const killer = GameMissionController::Player(health->lastDamageCar);
    if (killer && killer->currentCar && !killer->currentCar->isDestroyed)
        ApplyOwnerDriver(*killer, /*isFromServer*/ false);
}

DESCRIBE(TreasureHuntItem, Component, reach, dropModel, buffModel, buffMeteor, dropIndicator, meteorObject, dropCounter,
         explosionEffect, explosion, sound);
