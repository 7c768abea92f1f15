#include "framework/timing/YieldInstructions.h"

namespace Vek
{
static std::int64_t Milliseconds(float seconds) // rounds towards zero; huge values become INT64_MAX
{
    const float milliseconds = seconds * 1000;
    return milliseconds < 9e18f ? std::int64_t(milliseconds) : INT64_MAX;
}

YieldWaitForSeconds::YieldWaitForSeconds(float seconds) : YieldWaitForMilliseconds(Milliseconds(seconds)) {}

YieldWaitForTask::State YieldWaitForTask::Result() const
{
    switch (_task->CurrentState())
    {
    case Task::State::Completed:
        return State::TaskCompleted;
    case Task::State::Failed:
        return State::TaskFailed;
    default:
        return State::TaskExecuting;
    }
}
}
