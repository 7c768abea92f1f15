#include "framework/core/Task.h"

#include "framework/core/Log.h"

#include <array>

namespace Vek
{
constinit const Task::FailReasonType Task::FailReasonType::UnknownError = Unknown;

std::string Task::FailReasonType::Text() const
{
    return _code == Empty ? "" : _code == Unknown ? "UnknownError" : std::to_string(_code);
}

void Task::Enter(State next, State expected)
{
    static constexpr std::array names{"Created", "Started", "Active", "Completed", "Failed"};
    Log::Assert(_currentState == expected,
                std::string("State of task is not valid; CurrentState = ") + names[std::size_t(_currentState)]);
    _currentState = next;
}

void Task::Start()
{
    const auto alive = weak_from_this().lock(); // the task may end and be released before this returns
    _running = alive;
    Enter(State::Started, State::Created);
    try
    {
        Activate();
    }
    catch (...)
    {
        _running.reset();
        throw;
    }
}

void Task::Activate()
{
    Enter(State::Active, State::Started);
}

void Task::Complete()
{
    const auto alive = weak_from_this().lock();
    _running.reset();
    Enter(State::Completed, State::Active);
    OnComplete();
    Destroy();
}

void Task::Fail(FailReasonType reason)
{
    const auto alive = weak_from_this().lock();
    _running.reset();
    _failReason = reason;
    Enter(State::Failed, State::Active);
    OnFail();
    Destroy();
}

void SequenceTask::Activate()
{
    SubscribableTask::Activate();
    LaunchCurrent();
}

void SequenceTask::LaunchCurrent()
{
    if (_currentTaskIndex < _tasks.size())
        _tasks[_currentTaskIndex]->Start();
    else
        Complete();
}
}
