#include "framework/timing/TimingManager.h"

#include "framework/core/ListExtensions.h"
#include "framework/core/Log.h"

#include <algorithm>

namespace Vek
{
// All existing managers. Handlers that are created before MultiplayerApplication adds its manager belong to a separate
// one, which BaseManager::Instance() creates as a fallback. They must be called too.
static std::vector<TimingManager*>& Managers()
{
    static auto& managers = *new std::vector<TimingManager*>;
    return managers;
}

TimingManager::TimingManager()
{
    Managers().push_back(this);
}

TimingManager::~TimingManager()
{
    std::erase(Managers(), this);
}

void TimingManager::Tick(TickType type, float deltaTime)
{
    _deltaTime = deltaTime;
    for (std::size_t i = 0; i < Managers().size(); ++i)
    {
        try
        {
            Managers()[i]->OnTick(type);
        }
        catch (...)
        {
            Log::Error(std::current_exception());
        }
    }
}

void TimingManager::OnTick(TickType type)
{
    auto& timings = type == TickType::Frame         ? _onUpdate
                    : type == TickType::PhysicsStep ? _onFixedUpdate
                                                    : _onLateUpdate;
    std::erase_if(timings, [](const auto& timing) { return timing->stopped; });

    const std::size_t count = timings.size(); // handlers that are added during the loop wait for the next tick
    for (std::size_t i = 0; i < count; ++i)
    {
        Timing::Registration& timing = *timings[i];
        if (!timing.dropped)
            timing.TimingHandler();
    }
    UpdateCoroutines(type);
}

TimingCoroutine TimingManager::StartCoroutine(Enumerator routine)
{
    _activeCoroutines.push_back(routine._routine);
    TimingCoroutine started;
    started._routine = std::move(routine._routine);
    return started;
}

void TimingManager::StopCoroutine(const TimingCoroutine& routine)
{
    if (routine._routine)
        _coroutinesToStop.push_back(routine._routine);
}

void TimingManager::UpdateCoroutines(TickType type)
{
    for (const auto& routine : _coroutinesToStop)
        if (ListExtensions::FastRemove(_activeCoroutines, routine))
            routine->Free();
    _coroutinesToStop.clear();

    std::size_t count = _activeCoroutines.size();
    for (std::size_t i = 0; i < count;)
    {
        const auto routine = _activeCoroutines[i]; // a copy, because Step() can start coroutines and change the list
        if (routine->completed)
        {
            ListExtensions::FastRemoveAtIndex(_activeCoroutines, i);
            routine->Free();
            --count;
            continue;
        }
        try
        {
            routine->Step(type);
        }
        catch (...)
        {
            Log::Error(std::current_exception());
        }
        ++i;
    }
}

// ---------------------------------------------------------------------------------------------- coroutines
Enumerator Enumerator::promise_type::get_return_object()
{
    Enumerator made;
    made._routine = std::make_shared<TimingRoutine>();
    made._routine->frame = std::coroutine_handle<promise_type>::from_promise(*this);
    return made;
}

void TimingRoutine::Step(TickType type)
{
    Enumerator::promise_type& promise = frame.promise();
    if (promise._lastYieldClass)
    {
        promise._lastYieldClass->Tick(type);
        if (!promise._lastYieldClass->IsFinished())
            return;
        promise._lastYieldClass = nullptr;
    }
    frame.resume();
    completed = completed || frame.done();
    if (promise.error)
        std::rethrow_exception(std::exchange(promise.error, nullptr));
}

void TimingRoutine::Free()
{
    completed = true;
    if (frame)
        std::exchange(frame, nullptr).destroy();
}

// ---------------------------------------------------------------------------------------------- handles
Timing::Timing(Handler handler) : _registration(std::make_shared<Registration>())
{
    _registration->TimingHandler = std::move(handler);
}

Timing::~Timing()
{
    if (_registration)
        _registration->stopped = _registration->dropped = true;
}

Timing& Timing::operator=(Timing&& other)
{
    const Timing old(std::move(*this)); // stops the previous calls
    _registration = std::move(other._registration);
    return *this;
}

void Timing::Stop()
{
    if (_registration)
        _registration->stopped = true;
}

TimingUpdate::TimingUpdate(Handler handler) : Timing(std::move(handler))
{
    TimingManager::Instance().AddFrameTiming(*this);
}

TimingFixedUpdate::TimingFixedUpdate(Handler handler) : Timing(std::move(handler))
{
    TimingManager::Instance().AddFixedTiming(*this);
}

TimingLateUpdate::TimingLateUpdate(Handler handler) : Timing(std::move(handler))
{
    TimingManager::Instance().AddAfterFrameTiming(*this);
}

TimingHandleAfterDelay::TimingHandleAfterDelay(Handler callback, float seconds) : Timing(nullptr)
{
    TimingManager::Instance().AddFrameTiming(*this);
    _registration->TimingHandler =
        [timing = _registration.get(), _callback = std::move(callback), _timer = seconds]() mutable
    {
        _timer -= TimingManager::DeltaTime();
        if (_timer >= 0)
            return;
        timing->stopped = true;
        _callback();
    };
}
}
