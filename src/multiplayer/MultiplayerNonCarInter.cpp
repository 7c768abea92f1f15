#include "multiplayer/MultiplayerNonCarInter.h"

#include "combat/DamagerRootBarrel.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "framework/network/NetworkEngine.h"
#include "modes/GameMissionController.h"
#include "multiplayer/MultiplayerController.h"
#include "protocol/Messages.h"
#include "vehicle/CarScript.h"

void MultiplayerNonCarInter::OnStarted()
{
    InitNetwork(-1, NetState::None);
    StartRoutine(Register());
}

Routine MultiplayerNonCarInter::Register()
{
    co_yield Seconds(2); // all games have theirs by then
    MultiplayerController::Instance().RegisterStaticNetItem(*this, _networkSyncIndex);
}

bool MultiplayerNonCarInter::IsMyObject() const
{
    return _ownerNetID == MultiplayerController::Instance().myNetID();
}

void MultiplayerNonCarInter::SetNewOwner(int owner)
{
    _ownerNetID = owner;
    InitNetwork(owner, IsMyObject() ? NetState::Master : NetState::Slave);
    if (!IsMyObject())
        ForgetOwner(); // the one before
}

void MultiplayerNonCarInter::Take()
{
    MultiplayerController::Instance().SetStaticNetObjectOwner(*this);
    SetNewOwner(MultiplayerController::Instance().myNetID());
}

void MultiplayerNonCarInter::OnFrame()
{
    constexpr float moves = 0.5f; // m/s
    const GameMissionController* const round = GameMissionController::Instance();
    if (currentState() != NetState::None)
        MultiplayerCarUDPInter::OnFrame();
    else if (round && round->IsPlay() && Length(LocalRigidbody()->Velocity()) > moves)
        Take(); // a blast moves it, or a copy, perhaps only here: one game has to say where to
}

void MultiplayerNonCarInter::OnContactBegan(const Contact& hit)
{
    const GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const car = hit.body ? hit.body->Owner().Get<CarScript>() : nullptr;
    if (!car || !round || car != round->MyCar() || IsMyObject())
        return;
    Take();
}

void MultiplayerNonCarInter::SendInfo()
{
    const Body& body = *LocalRigidbody();
    Dromvex::Network::ObjectInfoRequest request;
    Dromvex::Network::ObjectInfoParam& info = request.ObjectInfo;
    info.Id.SetValue(_networkSyncIndex);
    info.Position.SetValue(Owner().Position());
    info.Rotation.SetValue(ToEuler(Owner().Rotation()));
    info.LinearVelocity.SetValue(body.Velocity());
    info.AngularVelocity.SetValue(body.AngularVelocity());
    info.Timestamp.SetValue(std::int64_t(MultiplayerController::SharedTime()));
    request.SetTemporaryIdentifier(0);
    Vek::Client::NetworkEngine::Instance().Send(request);
}

void MultiplayerNonCarInter::ReciveMessage(const std::string& message, float age, int newOwner)
{
    if (DamagerRootBarrel* barrel = Owner().Get<DamagerRootBarrel>(); barrel && message == "barrelFire")
        barrel->StartFireFromNetwork(age, newOwner);
}

DESCRIBE(MultiplayerNonCarInter, MultiplayerCarUDPInter);
