#pragma once
#include "framework/core/Event.h"
#include "framework/core/GlobalContext.h"
#include "framework/timing/TimingCoroutine.h"

#include <vector>

namespace Vek
{
// The framework's scheduler. Each tick first calls the handlers of its type, then continues all coroutines.
class TimingManager : public BaseManager<TimingManager>
{
public:
    TimingManager();
    ~TimingManager() override;

    // Called by the constructors of the handles in Timing.h.
    void AddFrameTiming(const Timing& t) { _onUpdate.push_back(t._registration); }
    void AddFixedTiming(const Timing& t) { _onFixedUpdate.push_back(t._registration); }
    void AddAfterFrameTiming(const Timing& t) { _onLateUpdate.push_back(t._registration); }

    // The coroutine starts in the same tick if a handler calls this, and otherwise in the next one.
    TimingCoroutine StartCoroutine(Enumerator routine);
    void StopCoroutine(const TimingCoroutine& routine); // before its next step; ignored if it isn't running
    static float DeltaTime() { return _deltaTime; }     // of the current tick, in seconds of game time

    // Called by the main loop of the game, or by a test. Order in a frame: physics steps, frame, late frame.
    static void Tick(TickType type, float deltaTime);

private:
    void OnTick(TickType type);
    void UpdateCoroutines(TickType type);

    std::vector<std::shared_ptr<Timing::Registration>> _onUpdate, _onLateUpdate, _onFixedUpdate;
    std::vector<std::shared_ptr<TimingRoutine>> _activeCoroutines; // unordered
    std::vector<std::shared_ptr<TimingRoutine>> _coroutinesToStop;
    static inline float _deltaTime = 0;
};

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
