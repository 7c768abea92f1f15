#include "modes/TreasureHuntDropPlace.h"

#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

bool Touches(const CarScript& car, Vector3 place, float reach)
{
    constexpr Vector3 half{1, 1, 2.1f}; // half the size of a car, metres
    const Vector3 seen = car.Owner().ToLocal(place);
    return LengthSquared(seen - glm::clamp(seen, -half, half)) < reach * reach;
}

void TreasureHuntDropPlace::OnCreated()
{
    if (Owner().GetAbove<GameMissionController>()) // part of the round's template, not of the level
        return Owner().Destroy();
    _myPos = Owner().Position();
    if (TreasureHuntGameController* hunt = TreasureHuntGameController::Instance())
        hunt->AddHuntDropPlace(*this);
    else
        Owner().SetActive(false);
}

// Checked in each frame, because a car may already be here when it takes the treasure.
void TreasureHuntDropPlace::OnFrame()
{
    TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
    CarScript* const carrier = hunt && hunt->IsPlay() && hunt->treasure ? hunt->treasure->ownerCar.Get() : nullptr;
    if (!carrier || carrier->isDestroyed || !carrier->isMy() || !Touches(*carrier, _myPos, reach))
        return;
    const Driver* const driver = hunt->GetDriverByCar(carrier);
    OnlineRound* const online = OnlineRound::Now();
    if (!online || !driver)
        return hunt->CarCollectTreasure(*carrier);
    hunt->treasure->Hide();
    online->THCollectItem(driver->index); // counts when the server confirms it, so that all clients agree
}

DESCRIBE(TreasureHuntDropPlace, Component, reach);
