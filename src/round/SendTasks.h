#pragma once
// Messages that a client sends during a round. There is no reply: a task completes once its message is sent.
//   Launch<SendSharedObjectInfoTask>(state);
#include "framework/network/NetworkTasks.h"
#include "protocol/Messages.h"

class Body;
namespace Vek
{
struct State;
}

namespace Dromvex::Client
{
template <class Task, class... Parts>
void Launch(const Parts&... parts)
{
    std::make_shared<Task>(parts...)->Launch();
}

template <class T, class Request>
class SendTask : public Vek::SubscribableTask<T> // T is the derived task
{
public:
    void Activate() override
    {
        using Vek::Client::SendRequestTask;
        Vek::SubscribableTask<T>::Activate();
        const auto send = std::make_shared<SendRequestTask>(_request);
        send->AddOnComplete({this, [this](SendRequestTask&) { this->Complete(); }});
        send->AddOnFail({this, [this](SendRequestTask& failed) { this->Fail(failed.FailReason()); }});
        send->Launch();
    }

protected:
    std::shared_ptr<Request> _request = std::make_shared<Request>();
};

class SendCarInfoTask : public SendTask<SendCarInfoTask, Network::CarInfoRequest>
{
public:
    SendCarInfoTask(int id, float targetAngle, int acceleration, const Body& rigidBody); // acceleration: -1, 0 or 1
};

class SendObjectInfoTask : public SendTask<SendObjectInfoTask, Network::ObjectInfoRequest>
{
public:
    SendObjectInfoTask(int id, const Body& rigidBody);
};

class SendActionInfoTask : public SendTask<SendActionInfoTask, Network::ActionInfoRequest>
{
public:
    explicit SendActionInfoTask(std::shared_ptr<Network::ActionInfoParam::MainParam> mainParam)
    {
        _request->ActionInfo.SetMainParam(std::move(mainParam));
    }
};

class SendReadyForRoundTask : public SendTask<SendReadyForRoundTask, Network::ReadyForRoundRequest>
{
};

class SendSharedObjectInfoTask : public SendTask<SendSharedObjectInfoTask, Network::SharedObjectInfoRequest>
{
public:
    explicit SendSharedObjectInfoTask(const Vek::State& state);
};

class SendSharedObjectCollisionTask
    : public SendTask<SendSharedObjectCollisionTask, Network::SharedObjectCollisionRequest>
{
public:
    SendSharedObjectCollisionTask(int uid, bool collided, std::int64_t timestamp); // timestamp: ms of the shared clock
};

class SendRoundTimerInfoTask : public SendTask<SendRoundTimerInfoTask, Network::RoundTimerSetRequest>
{
public:
    explicit SendRoundTimerInfoTask(float seconds);
};
}
