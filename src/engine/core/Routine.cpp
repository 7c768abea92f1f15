#include "engine/core/Routine.h"

#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Routines.h"
#include "engine/core/World.h"

#include <array>

namespace
{
struct Entry
{
    std::uint32_t number = 0; // changes each time the slot is reused
    std::coroutine_handle<Routine::Promise> frame;
    Component* owner = nullptr;
    Wait wait;
    double due = 0;          // in game time
    std::uint64_t since = 0; // number of the frame, frame end or step in which the wait began
    bool running = false, stopped = false;
};
struct State
{
    std::vector<Entry> entries{1}; // index 0 means no routine
    // Indices into `entries`. `free`: unused entries. `order`: all others, in the order in which they were started.
    std::vector<std::uint32_t> free, order;
    std::uint64_t frameEnds = 0, steps = 0;
    Component* current = nullptr;
    bool holes = false;
};
State& All()
{
    static auto* const state = new State;
    return *state;
}

Entry* Find(RoutineHandle handle)
{
    Entry& entry = All().entries[handle.slot];
    return entry.frame && entry.number == handle.number ? &entry : nullptr;
}

void End(std::uint32_t slot)
{
    Entry& entry = All().entries[slot];
    const auto frame = entry.frame;
    Routines::Counted(*entry.owner, -1);
    ++entry.number;
    entry.frame = nullptr;
    All().holes = true; // RunDue frees the slot
    frame.destroy();
}

bool IsDue(const Entry& entry)
{
    switch (entry.wait.what)
    {
    case Wait::For::Frame:
        return entry.since < Clock::Frame();
    case Wait::For::Time:
        return entry.since < Clock::Frame() && Clock::Now() >= entry.due;
    case Wait::For::Other:
        return !entry.wait.other.IsRunning();
    case Wait::For::Load:
        return SceneLoad{entry.wait.load}.IsDone();
    default:
        return false;
    }
}

void Resume(std::uint32_t slot)
{
    State& all = All();
    const RoutineHandle self{slot, all.entries[slot].number};
    Component* const outer = std::exchange(all.current, all.entries[slot].owner);
    const auto frame = all.entries[slot].frame;
    all.entries[slot].running = true;
    frame.resume(); // can start routines and so reallocate `entries`
    all.current = outer;
    Entry& entry = all.entries[slot];
    entry.running = false;
    if (entry.stopped || frame.done())
    {
        const bool natural = !entry.stopped;
        End(slot);
        for (std::size_t i = 0; natural && i < all.order.size(); ++i) // resume the routines that wait for this one
        {
            const Entry& other = all.entries[all.order[i]];
            if (other.frame && !other.running && other.wait.what == Wait::For::Other && other.wait.other == self)
                Resume(all.order[i]);
        }
        return;
    }
    entry.wait = frame.promise().wait;
    entry.due = Clock::Now() + double(entry.wait.seconds);
    entry.since = entry.wait.what == Wait::For::FrameEnd ? all.frameEnds
                  : entry.wait.what == Wait::For::Step   ? all.steps
                                                         : Clock::Frame();
}

template <class Due>
void RunDue(Due due)
{
    State& all = All();
    if (std::exchange(all.holes, false))
        std::erase_if(all.order,
                      [&](std::uint32_t slot)
                      {
                          if (all.entries[slot].frame)
                              return false;
                          all.free.push_back(slot);
                          return true;
                      });
    const std::size_t count = all.order.size(); // routines started meanwhile have already run up to their first wait
    for (std::size_t i = 0; i < count; ++i)
        if (const Entry& entry = all.entries[all.order[i]]; entry.frame && !entry.running && due(entry))
            Resume(all.order[i]);
}
}

bool RoutineHandle::IsRunning() const
{
    const Entry* entry = Find(*this);
    return entry && !entry->stopped;
}

void RoutineHandle::Stop() const
{
    if (Entry* entry = Find(*this))
    {
        if (entry->running)
            entry->stopped = true; // Resume ends the routine at its next wait
        else
            End(slot);
    }
}

Routine::~Routine()
{
    if (frame)
        frame.destroy();
}

void Routine::Promise::unhandled_exception()
{
    const Component* owner = All().current;
    const std::string where = owner ? Join(owner->Owner().Path(), ": ", owner->Kind().name) : "a routine";
    try
    {
        throw;
    }
    catch (const std::exception& error)
    {
        LogError("error in ", where, ", in a routine: ", error.what());
    }
}

// Coroutine frames are pooled, to avoid memory allocations during a round.
static std::array<std::vector<void*>, 32>& Pools()
{
    static auto* const pools = new std::array<std::vector<void*>, 32>;
    return *pools;
}

void* Routine::Promise::operator new(std::size_t size)
{
    const std::size_t pool = (size + 63) / 64;
    if (pool >= Pools().size())
        return ::operator new(size);
    if (Pools()[pool].empty())
        return ::operator new(pool * 64);
    void* memory = Pools()[pool].back();
    Pools()[pool].pop_back();
    return memory;
}

void Routine::Promise::operator delete(void* memory, std::size_t size)
{
    const std::size_t pool = (size + 63) / 64;
    if (pool >= Pools().size())
        ::operator delete(memory);
    else
        Pools()[pool].push_back(memory);
}

RoutineHandle Routines::Start(Component& owner, Routine routine)
{
    if (!owner.Owner().IsActive() || owner.IsGone())
    {
        LogWarning(owner.Owner().Path(), ": ", owner.Kind().name, " starts a routine, but is not active");
        return {};
    }
    State& all = All();
    std::uint32_t slot;
    if (all.free.empty())
    {
        slot = std::uint32_t(all.entries.size());
        all.entries.emplace_back();
    }
    else
    {
        slot = all.free.back();
        all.free.pop_back();
    }
    Entry& entry = all.entries[slot];
    const RoutineHandle handle{slot, ++entry.number};
    entry.frame = std::exchange(routine.frame, nullptr);
    entry.owner = &owner;
    entry.wait = {};
    entry.stopped = false;
    ++owner.routines;
    all.order.push_back(slot);
    Resume(slot);
    return handle;
}

void Routines::StopAll(Component& owner)
{
    State& all = All();
    for (std::size_t i = 0; owner.routines > 0 && i < all.order.size(); ++i)
        if (const Entry& entry = all.entries[all.order[i]]; entry.frame && entry.owner == &owner)
            RoutineHandle{all.order[i], entry.number}.Stop();
}

void Routines::Counted(Component& owner, int change)
{
    owner.routines += change;
}

void Routines::RunFrame()
{
    RunDue(IsDue);
}

void Routines::RunStep()
{
    ++All().steps;
    RunDue([](const Entry& entry) { return entry.wait.what == Wait::For::Step && entry.since < All().steps; });
}

void Routines::RunFrameEnd()
{
    ++All().frameEnds;
    RunDue([](const Entry& entry) { return entry.wait.what == Wait::For::FrameEnd && entry.since < All().frameEnds; });
}
