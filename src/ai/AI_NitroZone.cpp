#include "ai/AI_NitroZone.h"

#include "ai/AI_TutorialPlayer.h"
#include "combat/BuffPowerUps.h"
#include "combat/DamagerRootNode.h"
#include "engine/physics/Contact.h"
#include "modes/RaceMissionController.h"
#include "vehicle/CarScript.h"

static bool IsWorthIt(const PowerUpsManager& powerups) // nitro, stealth or a shield; a teleport leads backwards
{
    using Manager = PowerUpsManager;
    const Manager::PowerUp* buff = powerups.powerups[int(PowerUpType::Buff)].get();
    return powerups.IsCanUseAbility(int(PowerUpType::Buff)) &&
           (dynamic_cast<const Manager::Shield*>(buff) || dynamic_cast<const Manager::NitroWithInvul*>(buff) ||
            dynamic_cast<const Manager::AgresivNitro*>(buff));
}

void AI_NitroZone::OnTriggerEntered(const Trigger& entry)
{
    GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = round ? round->GetCarByCollider(entry.other) : nullptr;
    AI_Deathmatch* const bot = car ? car->GetRootNode()->aiWatcher.Get() : nullptr;
    const Driver* const driver = round ? round->GetDriverByCar(car) : nullptr;
    if (!bot || !driver || dynamic_cast<const AI_TutorialPlayer*>(bot)) // spares the player's power-ups
        return;
    if (dynamic_cast<const RaceMissionController*>(round) &&
        (round->GetRacers().front() == driver || bot->IsOnLastLap()))
        return;
    if (!IsWorthIt(*driver->powerups))
        return;
    round->CarActivateAnility(int(PowerUpType::Buff), driver->index);
    bot->OnNitroStart();
}

DESCRIBE(AI_NitroZone, Component);
