#pragma once
// Tasks for communicating with the game server:
//   auto join = std::make_shared<SendRequestTask>(request, SendRequestTask::ResponseHandler{this, &X::OnJoined});
//   join->AddOnFail({this, &X::OnJoinFailed});
//   join->Launch();
#include "framework/core/Task.h"
#include "framework/network/NetworkEngine.h"
#include "framework/timing/TimingManager.h"

namespace Vek::Client
{
// Sends a request and, if needed, waits for the response with the same code and temporary identifier. T is the derived
// class. Each class counts its own identifiers, which repeat after 256.
template <class T>
class BaseSendRequestTask : public SubscribableTask<T>
{
public:
    std::int64_t ResponseTimeout = Network::TransmitProtocol::NetworkConfig::ResponseTimeout; // ms
    void Check() override;
    void Activate() override;
    void Destroy() override;

protected:
    explicit BaseSendRequestTask(std::shared_ptr<INetworkRequest> request);
    ~BaseSendRequestTask() override { _responseTimeoutCheck.Complete(); }
    virtual bool WaitForResponse() const = 0;
    bool IsWaiting() const { return _onResponseObserver.IsSubscribed(); }
    virtual void OnResponse(INetworkResponse& response) = 0; // must end the task

private:
    void OnAnyResponse(NetworkResponseReceived& received);
    Enumerator FailAfterTimeout(std::int64_t milliseconds);
    static inline std::uint8_t _tempIdentifierCounter = 0;
    std::shared_ptr<INetworkRequest> _request;
    EventObserver<NetworkResponseReceived> _onResponseObserver;
    EventObserver<NetworkEngineEvent> _onStatusObserver;
    bool _isConnectionLost = false;
    TimingCoroutine _responseTimeoutCheck;
};

// Without a handler, the task completes as soon as the request is sent. With one, it completes after the response, even
// if that contains an error: the handler must check for it.
class SendRequestTask : public BaseSendRequestTask<SendRequestTask>
{
public:
    using ResponseHandler = WeakDelegate<INetworkResponse&>;
    explicit SendRequestTask(std::shared_ptr<INetworkRequest> request, ResponseHandler handler = {});

private:
    bool WaitForResponse() const override { return _responseHandler.IsSet(); }
    void OnResponse(INetworkResponse& response) override;
    ResponseHandler _responseHandler;
};

// Waits for the next event with the given code.
class WaitForNetworkEventTask : public SubscribableTask<WaitForNetworkEventTask>
{
public:
    using EventHandler = WeakDelegate<INetworkEvent&>;
    float Timeout = 20; // seconds
    WaitForNetworkEventTask(std::uint8_t eventOperationCode, EventHandler eventHandler);
    ~WaitForNetworkEventTask() override { _observingEventTimeoutCheck.Complete(); }
    void SetUnlimitedTimeout();
    void Activate() override;
    void Destroy() override;

private:
    void OnAnyServerEvent(NetworkEventReceived& received);
    Enumerator FailAfterTimeout(float seconds);
    std::uint8_t _eventOperationCode;
    EventHandler _eventHandler;
    EventObserver<NetworkEventReceived> _onNetworkEventObserver;
    TimingCoroutine _observingEventTimeoutCheck;
};

// Runs a new T after each failure, until one completes or all attempts have failed.
template <class T>
class TryUntilCompleteTask : public SubscribableTask<TryUntilCompleteTask<T>>
{
    using Base = SubscribableTask<TryUntilCompleteTask<T>>;

public:
    using CreateTaskDelegate = std::function<std::shared_ptr<T>()>;
    float WaitBetweenAttempts; // seconds of game time

    TryUntilCompleteTask(CreateTaskDelegate taskCreator, int maxAttempts, float waitBetweenAttempts)
        : WaitBetweenAttempts(waitBetweenAttempts), _taskCreator(std::move(taskCreator)), _maxAttempts(maxAttempts)
    {
    }
    void Activate() override
    {
        Base::Activate();
        LaunchSubtask();
    }
    void OnFail() override
    {
        Base::OnFail();
        Log::Test("TryUntilCompleteTask.OnFail");
    }
    void Destroy() override
    {
        Base::Destroy();
        _nextAttempt = {};
        if (const auto subtask = std::exchange(_subtask, nullptr);
            subtask && subtask->CurrentState() == Task::State::Active)
            subtask->Destroy();
    }

private:
    void LaunchSubtask()
    {
        const auto subtask = _subtask = _taskCreator();
        subtask->AddOnFail({this, [this](T& failed) { OnFailSubtask(failed); }});
        subtask->AddOnComplete({this, [this](T&) { this->Complete(); }});
        subtask->Launch();
    }
    void OnFailSubtask(T& failed)
    {
        if (++_attemptsMade >= _maxAttempts)
            this->Fail(failed.FailReason());
        else if (WaitBetweenAttempts > 0)
            _nextAttempt = TimingHandleAfterDelay([this] { LaunchSubtask(); }, WaitBetweenAttempts);
        else
            LaunchSubtask();
    }
    CreateTaskDelegate _taskCreator;
    int _maxAttempts, _attemptsMade = 0;
    std::shared_ptr<T> _subtask;
    TimingHandleAfterDelay _nextAttempt;
};
}
