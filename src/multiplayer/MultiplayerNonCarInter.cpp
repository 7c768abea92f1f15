#include "multiplayer/MultiplayerNonCarInter.h"

#include "combat/DamagerRootBarrel.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "multiplayer/MultiplayerController.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "round/SendTasks.h"
#include "vehicle/CarScript.h"

void MultiplayerNonCarInter::OnStarted()
{
    InitNetwork(-1, NetState::None);
    StartRoutine(Register());
}

Routine MultiplayerNonCarInter::Register()
{
    co_yield Seconds(2); // until then, messages about the object are ignored
    MultiplayerController::Instance().RegisterStaticNetItem(*this, _networkSyncIndex);
}

bool MultiplayerNonCarInter::IsMyObject() const
{
    return MultiplayerController::Instance().IsThisMyMasterObject(_ownerNetID);
}

void MultiplayerNonCarInter::SetNewOwner(int owner)
{
    _ownerNetID = owner;
    InitNetwork(owner, IsMyObject() ? NetState::Master : NetState::Slave);
    if (!IsMyObject())
        ForgetOwner();
}

void MultiplayerNonCarInter::Take()
{
    MultiplayerController::Instance().SetStaticNetObjectOwner(*this);
    SetNewOwner(MultiplayerController::Instance().myNetID());
}

void MultiplayerNonCarInter::OnFrame()
{
    constexpr float moves = 0.5f; // m/s
    if (currentState() != NetState::None)
        MultiplayerCarUDPInter::OnFrame();
    else if (RoundView::Now().IsPlay() && Length(LocalRigidbody()->Velocity()) > moves)
        Take(); // moved by an explosion or a remote car, maybe only here: one client has to decide where it goes
}

void MultiplayerNonCarInter::OnContactBegan(const Contact& hit)
{
    const CarScript* const car = hit.body ? hit.body->Owner().Get<CarScript>() : nullptr;
    const Driver* const me = MultiplayerController::me();
    if (car && me && me->currentCar == car && !IsMyObject())
        Take();
}

void MultiplayerNonCarInter::SendInfo()
{
    Dromvex::Client::Launch<Dromvex::Client::SendObjectInfoTask>(_networkSyncIndex, *LocalRigidbody());
}

void MultiplayerNonCarInter::SendNonCarMessageIfCan(std::string_view keyMessage)
{
    if (!IsMyObject()) // the event happened here, no matter who touched the object last
        Take();
    MultiplayerController::Instance().SendImportentEventFromNonCar(keyMessage, *this);
}

void MultiplayerNonCarInter::ReciveMessage(const std::string& message, float age, int newOwner)
{
    if (DamagerRootBarrel* barrel = Owner().Get<DamagerRootBarrel>(); barrel && message == "barrelFire")
        barrel->StartFireFromNetwork(age, newOwner);
}

DESCRIBE(MultiplayerNonCarInter, MultiplayerCarUDPInter);
