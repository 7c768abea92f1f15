#include "modes/TreasureHuntDropPlace.h"

#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

bool Touches(const CarScript& car, Vector3 place, float reach)
{
    constexpr Vector3 half{1, 1, 2.1f}; // of a car
    const Vector3 seen = car.Owner().ToLocal(place);
    return LengthSquared(seen - glm::clamp(seen, -half, half)) < reach * reach;
}

void TreasureHuntDropPlace::OnCreated()
{
    if (Owner().GetAbove<GameMissionController>()) // of the round's template, not of the level
        return Owner().Destroy();
    _myPos = Owner().Position();
    if (TreasureHuntGameController* hunt = TreasureHuntGameController::Instance())
        hunt->AddHuntDropPlace(*this);
    else
        Owner().SetActive(false);
}

// Looked at in each frame: whoever takes the treasure while he stands here has brought it, too.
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
    online->THCollectItem(driver->index); // it counts when the server says so: else he might count it alone
}

DESCRIBE(TreasureHuntDropPlace, Component, reach);
