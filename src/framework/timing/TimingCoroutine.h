#pragma once
// Coroutines that run over many ticks, independent of scenes:
//   Enumerator ConnectionManager::Connect() { while (_stage != None) { ...; co_yield YieldNextTick(); } }
//   _connecting = TimingManager::Instance().StartCoroutine(Connect());
// An object that may be destroyed before its coroutine ends must complete the coroutine in its destructor.
#include "framework/timing/Timing.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <type_traits>

namespace Vek
{
class IYieldInstruction // what a coroutine waits for
{
public:
    virtual void Tick(TickType) {}
    virtual bool IsFinished() const = 0;

protected:
    ~IYieldInstruction() = default;
};

struct TimingRoutine;

// Return type of coroutines. They don't run until they are passed to TimingManager::StartCoroutine.
class [[nodiscard("pass the coroutine to TimingManager::StartCoroutine to run it")]] Enumerator
{
public:
    struct promise_type
    {
        IYieldInstruction* _lastYieldClass = nullptr; // what the coroutine waits for, or null; owned by its frame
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

struct TimingRoutine // shared by TimingManager and the TimingCoroutine handles
{
    std::coroutine_handle<Enumerator::promise_type> frame;
    bool completed = false;
    ~TimingRoutine() { Free(); }
    void Step(TickType type); // throws what the coroutine throws
    void Free();
};

// Handle to a started coroutine. It can be copied. An empty one counts as completed.
class TimingCoroutine
{
public:
    bool IsCompleted() const { return !_routine || _routine->completed; }
    void Complete() // stops it for good; may be called from inside the coroutine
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
    static_assert(!std::is_const_v<std::remove_reference_t<Self>> && !std::is_rvalue_reference_v<Self>,
                  "use a function or a non-const method as a coroutine: a lambda loses its captures at the first wait");
    static_assert((!std::is_reference_v<Parameters> && ...),
                  "a reference could dangle after the first wait: pass a value");
    using promise_type = Vek::Enumerator::promise_type;
};
