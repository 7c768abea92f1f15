#pragma once
// Calls at every tick, for as long as the handle is kept:
//   _updateTiming = TimingUpdate([this] { OnUpdate(); });          a member, declared last of what the handler uses
//   _retry = TimingHandleAfterDelay([this] { Launch(); }, 3);      once, after three seconds of game time
#include <functional>
#include <memory>

namespace Vek
{
enum class TickType
{
    Frame,       // every frame
    PhysicsStep, // every physics step, none or several in a frame
    LateFrame    // after the frame's other work
};

class Timing
{
public:
    using Handler = std::function<void()>;
    // Ends the calls from the next tick on. Destroying the handle ends them at once.
    void Stop();
    bool IsRunning() const { return _registration && !_registration->stopped; }

protected:
    struct Registration // shared with the scheduler
    {
        Handler TimingHandler;
        bool stopped = false, dropped = false;
    };
    friend class TimingManager;

    Timing() = default;
    explicit Timing(Handler handler);
    Timing(Timing&&) = default;
    Timing& operator=(Timing&& other);
    ~Timing();
    std::shared_ptr<Registration> _registration;
};

class TimingUpdate : public Timing
{
public:
    TimingUpdate() = default;
    explicit TimingUpdate(Handler handler);
};

class TimingFixedUpdate : public Timing
{
public:
    TimingFixedUpdate() = default;
    explicit TimingFixedUpdate(Handler handler);
};

class TimingLateUpdate : public Timing
{
public:
    TimingLateUpdate() = default;
    explicit TimingLateUpdate(Handler handler);
};

class TimingHandleAfterDelay : public Timing
{
public:
    TimingHandleAfterDelay() = default;
    TimingHandleAfterDelay(Handler callback, float seconds); // scaled: stands still while the game does
};
}
