#include "round/SendTasks.h"

#include "engine/physics/Body.h"
#include "framework/core/TimeInfo.h"
#include "framework/EngineLoop.h"
#include "framework/shared_objects/ShareObject.h"

namespace Dromvex::Client
{
static void Fill(auto& info, const Body& body)
{
    info.Position.SetValue(body.Owner().Position());
    info.Rotation.SetValue(ToEuler(body.Owner().Rotation()));
    info.LinearVelocity.SetValue(body.Velocity());
    info.AngularVelocity.SetValue(body.AngularVelocity());
    info.Timestamp.SetValue(std::int64_t(Vek::SharedTime()));
}

SendCarInfoTask::SendCarInfoTask(int id, float targetAngle, int acceleration, const Body& rigidBody)
{
    Network::CarInfoParam& info = _request->CarInfo;
    info.Id.SetValue(id);
    info.TargetSteeringAngle.SetValue(targetAngle);
    info.SetAcceleration(acceleration);
    Fill(info, rigidBody);
}

SendObjectInfoTask::SendObjectInfoTask(int id, const Body& rigidBody)
{
    _request->ObjectInfo.Id.SetValue(id);
    Fill(_request->ObjectInfo, rigidBody);
}

SendSharedObjectInfoTask::SendSharedObjectInfoTask(const Vek::State& state)
{
    Network::SharedObjectInfoParam& info = _request->SharedObjectInfo;
    info.ObjectId.SetValue(std::uint8_t(state.Uid));
    info.Position.SetValue(state.Position);
    info.Rotation.SetValue(state.Rotation);
    info.LinearVelocity.SetValue(state.Velocity);
    info.AngularVelocity.SetValue(state.AngularVelocity);
    info.Timestamp.SetValue(std::int64_t(Vek::SharedTime()));
}

SendSharedObjectCollisionTask::SendSharedObjectCollisionTask(int uid, bool collided, std::int64_t timestamp)
{
    _request->Uid.SetValue(std::uint8_t(uid));
    _request->Collided.SetValue(collided);
    _request->Timestamp.SetValue(timestamp);
}

SendRoundTimerInfoTask::SendRoundTimerInfoTask(float seconds)
{
    _request->Time.SetValue(seconds);
    _request->Timestamp.SetValue(Vek::TimeInfo::GlobalTimestamp());
}
}
