#pragma once
// Handles that call a function at every tick until they are destroyed:
//   _updateTiming = TimingUpdate([this] { OnUpdate(); });          a member, declared after what the handler uses
//   _retry = TimingHandleAfterDelay([this] { Launch(); }, 3);      once, after three seconds of game time
#include <functional>
#include <memory>

namespace Vek
{
enum class TickType
{
    Frame,
    PhysicsStep, // every physics step: none, one or several per frame
    LateFrame    // once per frame, after all other updates and before drawing
};

class Timing
{
public:
    using Handler = std::function<void()>;
    // Stops the calls from the next tick on. Destroying the handle stops them at once.
    void Stop();

protected:
    struct Registration // shared with TimingManager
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
    TimingHandleAfterDelay(Handler callback, float seconds); // game time: stops while the game is paused
};
}
