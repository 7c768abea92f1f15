#pragma once
// Coroutines that run over many frames, written as member functions of a component:
//   Routine TimedDebuff::Work() { co_yield Seconds(time); Owner().Destroy(*this); }
//   handle = StartRoutine(Work());            runs up to the first wait immediately
// Locals survive waits, but what they point to might not: store objects as Ref, and use an index instead of an iterator
// if the list can change.
#include <coroutine>
#include <cstdint>
#include <string_view>
#include <type_traits>

class Component;

struct RoutineHandle // stays safe to use after the routine has ended
{
    std::uint32_t slot = 0, number = 0;
    bool operator==(const RoutineHandle&) const = default;
    bool IsRunning() const;
    void Stop() const; // a routine that stops itself ends at its next wait
};

struct Wait // must stay a trivial type: g++ 12 destroys temporaries in a co_yield expression twice
{
    enum class For : std::uint8_t
    {
        Frame,
        Time,
        FrameEnd,
        Step,
        Other,
        Load
    };
    For what = For::Frame;
    float seconds = 0;
    RoutineHandle other = {};
    std::uint32_t load = 0;
};
inline Wait NextFrame()
{
    return {};
}
inline Wait Seconds(float scaled) // in scaled game time
{
    return {Wait::For::Time, scaled};
}
inline Wait EndOfFrame() // after drawing, when the screen can be read
{
    return {Wait::For::FrameEnd};
}
inline Wait NextStep() // after the next physics step
{
    return {Wait::For::Step};
}

class [[nodiscard("a routine runs by StartRoutine")]] Routine
{
public:
    struct Promise
    {
        Wait wait;
        Routine get_return_object() { return Routine(std::coroutine_handle<Promise>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        std::suspend_always yield_value(Wait next) noexcept
        {
            wait = next;
            return {};
        }
        std::suspend_always yield_value(RoutineHandle other) noexcept // waits until that routine has ended
        {
            wait = {Wait::For::Other, 0, other};
            return {};
        }
        void return_void() {}
        void unhandled_exception();
        static void* operator new(std::size_t size);
        static void operator delete(void* memory, std::size_t size);
    };
    Routine(Routine&& other) noexcept : frame(other.frame) { other.frame = nullptr; }
    ~Routine();

private:
    friend class Routines;
    explicit Routine(std::coroutine_handle<Promise> frame) : frame(frame) {}
    std::coroutine_handle<Promise> frame;
};

template <class Self, class... Parameters>
struct std::coroutine_traits<Routine, Self, Parameters...>
{
    static_assert(std::is_convertible_v<std::remove_reference_t<Self>*, const volatile Component*>,
                  "a routine is a member function of a component; a lambda would lose its captures at the first wait");
    template <class T>
    static constexpr bool dangles =
        std::is_reference_v<T> || std::is_pointer_v<T> || std::is_same_v<T, std::string_view>;
    static_assert((!dangles<Parameters> && ...),
                  "it points at what may be gone after the first wait: take a value or a Ref");
    using promise_type = Routine::Promise;
};
