#include "modes/FireObject.h"

#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/storage/Texts.h"
#include "modes/EndlessModeGameController.h"
#include "modes/TuckTrailer.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"

// Returns the round if its truck has entered, otherwise null.
static EndlessModeGameController* Entered(const Trigger& entry)
{
    EndlessModeGameController* const round = EndlessModeGameController::Instance();
    const CarScript* const truck = round ? round->truck() : nullptr;
    return truck && round->trailer && !round->fail && entry.body == truck->cachedRigidBody() ? round : nullptr;
}

void FireObject::OnStarted()
{
    if (!warningFirePrefab)
        return;
    Object& sign = Copy(*warningFirePrefab, &Owner());
    sign.SetLocalPosition({0, 0, 0});
    sign.SetLocalRotation(NoTurn);
}

void FireObject::OnTriggerEntered(const Trigger& entry)
{
    EndlessModeGameController* const round = Entered(entry);
    if (!round || !round->IsPlay() || round->trailer->isOnGudok() || !std::exchange(enabledObject, false))
        return;
    round->HeatTrailer();
}

void FireObjectWaterfall::OnEnabled()
{
    isEnabled = true;
    RandomPosition();
}

void FireObjectWaterfall::RandomPosition()
{
    constexpr float lane = 4; // metres
    Owner().SetLocalPosition({lane * float(Dice::Int(-1, 2)), 0, 0});
}

void FireObjectWaterfall::OnTriggerEntered(const Trigger& entry)
{
    EndlessModeGameController* const round = Entered(entry);
    if (round && std::exchange(isEnabled, false))
        WaterCool(*round);
}

void FireObjectWaterfall::WaterCool(EndlessModeGameController& round) const
{
    round.trailer->Cold();
    round.truck()->localAudio->Say("pick_water");
    round.Message(Texts::Get("ID_message_Delivery_Water"), 0, "drop");
    if (steam)
        Copy(*steam, round.trailer->Owner().ToWorld({0, 1, -2}), steam->LocalRotation());
}

DESCRIBE(FireObject, Component, warningFirePrefab);
DESCRIBE(FireObjectWaterfall, Component, steam);
