#pragma once
#include "framework/core/WeakDelegate.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Vek
{
// Asynchronous work: a request with its response, a wait for the server, a login. A launched task stays alive until it
// ends, even if nothing else refers to it:
//   auto vote = std::make_shared<VoteMapTask>(VoteMapTask::VoteType::Map, mapId);
//   vote->AddOnFail({this, &LobbyWindow::ShowError});
//   vote->Launch();
// A task without a shared_ptr, for example on the stack, must outlive its work.
class Task : public Referable, public std::enable_shared_from_this<Task>
{
public:
    enum class State
    {
        Created,
        Started,
        Active,
        Completed,
        Failed
    };
    // Why a task failed: empty, unknown, or the one-byte error code from the server.
    class FailReasonType
    {
    public:
        static const FailReasonType UnknownError;
        FailReasonType() = default;
        FailReasonType(std::uint8_t errorCode) : _code(errorCode) {}
        bool IsEmpty() const { return _code == Empty; }
        std::string Text() const;
        bool operator==(const FailReasonType&) const = default;

    private:
        enum Special
        {
            Empty = -1,
            Unknown = -2
        };
        constexpr FailReasonType(Special code) : _code(code) {}
        int _code = Empty;
    };

    void Launch() { Start(); }
    void Complete();
    void Fail(FailReasonType reason = FailReasonType::UnknownError);
    State CurrentState() const { return _currentState; }
    const FailReasonType& FailReason() const { return _failReason; }

    virtual void Check() {}
    virtual void Start();
    virtual void Activate(); // overrides call this first, then begin their work
    virtual void OnComplete() {}
    virtual void OnFail() {}
    // Releases what the task holds. Called at the end; calling it earlier cancels the task without a result, and
    // its state stays Active.
    virtual void Destroy() { _running.reset(); }

private:
    void Enter(State next, State expected); // an unexpected state is logged, but the transition still happens
    State _currentState = State::Created;
    FailReasonType _failReason;
    std::shared_ptr<Task> _running; // keeps the task alive while it runs
};

// A task that calls handlers when it completes or fails, each at most once. T is the derived class.
template <class T>
class SubscribableTask : public Task
{
public:
    using Handler = WeakDelegate<T&>;
    void AddOnComplete(Handler handler) { _onCompleteHandlers.push_back(std::move(handler)); }
    void AddOnFail(Handler handler) { _onFailHandlers.push_back(std::move(handler)); }
    void OnComplete() override { Notify(_onCompleteHandlers); }
    void OnFail() override { Notify(_onFailHandlers); }

private:
    void Notify(const std::vector<Handler>& handlers)
    {
        auto snapshot = handlers; // handlers that are added during the loop aren't called
        for (Handler& handler : snapshot)
            handler.Invoke(static_cast<T&>(*this));
        _onCompleteHandlers.clear();
        _onFailHandlers.clear();
    }
    std::vector<Handler> _onCompleteHandlers, _onFailHandlers;
};

// Runs its tasks one after another, and fails as soon as one of them does.
class SequenceTask : public SubscribableTask<SequenceTask>
{
public:
    template <class T>
    void Add(std::shared_ptr<T> task)
    {
        task->AddOnComplete({this, [this](T&)
                             {
                                 ++_currentTaskIndex;
                                 LaunchCurrent();
                             }});
        task->AddOnFail({this, [this](T&) { Fail(); }});
        _tasks.push_back(std::move(task));
    }
    bool IsEmpty() const { return _tasks.empty(); }
    void Activate() override;

private:
    void LaunchCurrent();
    std::vector<std::shared_ptr<Task>> _tasks;
    std::size_t _currentTaskIndex = 0;
};
}
