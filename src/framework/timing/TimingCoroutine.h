#pragma once
// Sequences that run over many ticks, whatever happens to the scenes:
//   Enumerator ConnectionManager::Connect() { while (_stage != None) { ...; co_yield YieldNextTick(); } }
//   _connecting = TimingManager::Instance().StartCoroutine(Connect());
// Locals live over waits: a routine of an object that may end first is completed in that object's destructor.
#include "framework/timing/Timing.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <type_traits>

namespace Vek
{
class IYieldInstruction // what a routine waits for
{
public:
    virtual void Tick(TickType) {}
    virtual bool IsFinished() const = 0;

protected:
    ~IYieldInstruction() = default;
};

struct TimingRoutine;

// What such a function returns: it runs once it is given to TimingManager::StartCoroutine.
class [[nodiscard("a routine runs by TimingManager::StartCoroutine")]] Enumerator
{
public:
    struct promise_type
    {
        IYieldInstruction* _lastYieldClass = nullptr; // lives in the routine's own frame
        std::exception_ptr error;

        Enumerator get_return_object();
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        std::suspend_always yield_value(IYieldInstruction& wait) noexcept
        {
            _lastYieldClass = &wait;
            return {};
        }
        std::suspend_always yield_value(IYieldInstruction&& wait) noexcept { return yield_value(wait); }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };

private:
    friend class TimingManager;
    std::shared_ptr<TimingRoutine> _routine;
};

struct TimingRoutine // shared by the scheduler and the handles
{
    std::coroutine_handle<Enumerator::promise_type> frame;
    bool completed = false;
    ~TimingRoutine() { Free(); }
    void Step(TickType type); // throws what the routine throws
    void Free();
};

// A routine that was started: plain to copy; an empty one counts as completed.
class TimingCoroutine
{
public:
    bool IsCompleted() const { return !_routine || _routine->completed; }
    void Complete() // ends it: never stepped again, also when called from inside it
    {
        if (_routine)
            _routine->completed = true;
    }

private:
    friend class TimingManager;
    std::shared_ptr<TimingRoutine> _routine;
};
}

template <class Self, class... Parameters>
struct std::coroutine_traits<Vek::Enumerator, Self, Parameters...>
{
    static_assert(
        !std::is_const_v<std::remove_reference_t<Self>> && !std::is_rvalue_reference_v<Self>,
        "a routine is a function or a method that is not const; a lambda loses its captures at the first wait");
    static_assert((!std::is_reference_v<Parameters> && ...), "a reference dangles after the first wait: take a value");
    using promise_type = Vek::Enumerator::promise_type;
};
