#pragma once
// What a coroutine can wait for: co_yield YieldWaitForSeconds(2);
#include "framework/core/Task.h"
#include "framework/core/TimeInfo.h"
#include "framework/timing/TimingCoroutine.h"

#include <memory>

namespace Vek
{
class YieldNextTick : public IYieldInstruction // next tick of any type; each frame has several
{
public:
    bool IsFinished() const override { return true; }
};

class YieldWaitForMilliseconds : public IYieldInstruction // real time, independent of game time
{
public:
    explicit YieldWaitForMilliseconds(std::int64_t milliseconds) : _milliseconds(milliseconds) {}
    bool IsFinished() const override { return (TimeInfo::RealMicroseconds() - _start) / 1000 >= _milliseconds; }

private:
    std::int64_t _start = TimeInfo::RealMicroseconds(), _milliseconds;
};

class YieldWaitForSeconds : public YieldWaitForMilliseconds
{
public:
    explicit YieldWaitForSeconds(float seconds);
};

template <TickType awaited>
class YieldWaitForTick : public IYieldInstruction // the coroutine continues during that tick
{
public:
    void Tick(TickType type) override { _isFinished = _isFinished || type == awaited; }
    bool IsFinished() const override { return _isFinished; }
    void Reset() { _isFinished = false; }

private:
    bool _isFinished = false;
};
using YieldWaitForUpdate = YieldWaitForTick<TickType::Frame>;
using YieldWaitForFixedUpdate = YieldWaitForTick<TickType::PhysicsStep>;
using YieldWaitForEndOfFrame = YieldWaitForTick<TickType::LateFrame>;

// Launches the task and waits until it ends:  YieldWaitForTask wait(task); co_yield wait; if (wait.IsTaskFailed()) ...
class YieldWaitForTask : public IYieldInstruction
{
public:
    enum class State
    {
        TaskExecuting,
        TaskCompleted,
        TaskFailed
    };
    explicit YieldWaitForTask(std::shared_ptr<Task> task) : _task(std::move(task)) { _task->Launch(); }
    State Result() const;
    bool IsTaskCompleted() const { return Result() == State::TaskCompleted; }
    bool IsTaskFailed() const { return Result() == State::TaskFailed; }
    bool IsFinished() const override { return Result() != State::TaskExecuting; }

private:
    std::shared_ptr<Task> _task;
};
}
