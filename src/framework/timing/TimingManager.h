#pragma once
#include "framework/core/Event.h"
#include "framework/core/GlobalContext.h"
#include "framework/timing/TimingCoroutine.h"

#include <vector>

namespace Vek
{
// The framework's scheduler. Every tick first calls the handlers of its type, then steps all routines.
class TimingManager : public BaseManager<TimingManager>
{
public:
    TimingManager();
    ~TimingManager() override;

    // Each handle does so itself when it is made.
    void AddFrameTiming(const Timing& t) { _onUpdate.push_back(t._registration); }
    void AddFixedTiming(const Timing& t) { _onFixedUpdate.push_back(t._registration); }
    void AddAfterFrameTiming(const Timing& t) { _onLateUpdate.push_back(t._registration); }

    // The first step runs at the next routine pass: later in this tick when called from a handler.
    TimingCoroutine StartCoroutine(Enumerator routine);
    void StopCoroutine(const TimingCoroutine& routine); // before the next pass; one that does not run is ignored
    static float DeltaTime() { return _deltaTime; }     // of the tick that runs just now, in scaled seconds

    // Whoever runs the main loop calls this: the game's frame loop, a server's, a test.
    // In a frame: the physics steps, the frame, the late frame.
    static void Tick(TickType type, float deltaTime);

private:
    void OnTick(TickType type);
    void UpdateCoroutines(TickType type);

    std::vector<std::shared_ptr<Timing::Registration>> _onUpdate, _onLateUpdate, _onFixedUpdate;
    std::vector<std::shared_ptr<TimingRoutine>> _activeCoroutines; // in no order
    std::vector<std::shared_ptr<TimingRoutine>> _coroutinesToStop;
    static inline float _deltaTime = 0;
};

// Launched by the main loop, at once when it happens.
class ApplicationEvent : public Event
{
public:
    enum class Type
    {
        ApplicationPaused,
        ApplicationResumed,
        ApplicationFocused,
        ApplicationUnfocused,
        ApplicationQuit
    };
    Type EventType;
    explicit ApplicationEvent(Type type) : EventType(type) {}
};
}
