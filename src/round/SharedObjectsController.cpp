#include "round/SharedObjectsController.h"

#include "framework/core/Log.h"
#include "framework/core/TimeInfo.h"
#include "round/SendTasks.h"

using namespace Dromvex;
using namespace Dromvex::Network;

SharedObjectsController& SharedObjectsController::Instance()
{
    static SharedObjectsController* const instance = new SharedObjectsController; // outlives all registered objects
    return *instance;
}

SharedObjectsController::SharedObjectsController()
{
    _onNetworkEvent.Subscribe({this, &SharedObjectsController::OnNetworkEvent});
}

void SharedObjectsController::Reset()
{
    _previosHeroSlaveState.reset();
    _masterPlayerName.clear();
}

void SharedObjectsController::SetHeroSlave(bool isSlave)
{
    if (_previosHeroSlaveState == isSlave)
        return;
    _previosHeroSlaveState = isSlave;
    Vek::Log::Info(Join("Client HeroSlave = ", isSlave ? "True" : "False"));
}

Vek::ShareObject* SharedObjectsController::GetShareObject(int uid) const
{
    const auto found = std::ranges::find(_sharedObjects, uid, &Vek::ShareObject::ObjectUID);
    return found == _sharedObjects.end() ? nullptr : *found;
}

void SharedObjectsController::SuspendObject(int uid, float seconds)
{
    if (Vek::ShareObject* object = GetShareObject(uid))
        object->Suspend(seconds);
}

void SharedObjectsController::ReportTouch(bool collided)
{
    if (collided)
        SetHeroSlave(false);
    Client::Launch<Client::SendSharedObjectCollisionTask>(FootballItem, collided, Vek::TimeInfo::GlobalTimestamp());
}

void SharedObjectsController::SendInfo(const Vek::State& state)
{
    Client::Launch<Client::SendSharedObjectInfoTask>(state);
}

void SharedObjectsController::OnNetworkEvent(Vek::Client::NetworkEventReceived& received)
{
    const INetworkEvent& event = *received.NetworkEvent;
    switch (event.OperationCode())
    {
    case Event::SharedObjectUpdate:
    {
        const auto& update = static_cast<const SharedObjectInfoEvent&>(event);
        SetHeroSlave(update.Slave.Value());
        for (const SharedObjectInfoParam& info : update.SharedObjects.Params())
            if (Vek::ShareObject* object = GetShareObject(info.ObjectId.Value()))
                object->OnStateRecieved({info.ObjectId.Value(), info.Timestamp.Value(), info.Position.Value(),
                                         info.Rotation.Value(), info.LinearVelocity.Value(),
                                         info.AngularVelocity.Value()});
        break;
    }
    case Event::SharedPlayerType:
    {
        const auto& role = static_cast<const SharedPlayerTypeEvent&>(event);
        SetHeroSlave(role.Slave.Value());
        _masterPlayerName = role.MasterName.Value();
        break;
    }
    }
}
