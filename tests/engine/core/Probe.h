#pragma once
#include "engine/Precompiled.h"

// Logs the object's name and a letter for each callback: c created, e enabled, s started, p physics step, f frame,
// l late frame, d disabled, x destroyed.
class Probe : public Component
{
public:
    static inline std::string log;
    static std::string Take() { return std::exchange(log, {}); }
    std::function<void(Probe&)> inCreated, inEnabled, inDisabled, inFrame;

private:
    void Say(char letter) { log += Join(log.empty() ? "" : " ", Owner().Name(), letter); }
    void OnCreated() override { Say('c'), Run(inCreated, atCreated); }
    void OnEnabled() override { Say('e'), Run(inEnabled, atEnabled); }
    void OnStarted() override { Say('s'); }
    void OnStep() override { Say('p'); }
    void OnFrame() override { Say('f'), Run(inFrame, nullptr); }
    void OnLateFrame() override { Say('l'); }
    void OnDisabled() override { Say('d'), Run(inDisabled, atDisabled); }
    void OnDestroyed() override { Say('x'); }
    void Run(const std::function<void(Probe&)>& own, const std::function<void(Probe&)>& all)
    {
        if (own)
            own(*this);
        else if (all)
            all(*this);
    }

public: // for all probes without a handler of their own, e.g. those that don't exist yet
    static inline std::function<void(Probe&)> atCreated, atEnabled, atDisabled;
};

struct CoreTest : testing::Test
{
    CoreTest() { Probe::Take(); }
    ~CoreTest() override
    {
        Probe::atCreated = Probe::atEnabled = Probe::atDisabled = nullptr;
        World::Reset();
    }
    static Object& MakeProbe(std::string_view name, Object* parent = nullptr, bool active = true)
    {
        Object& made = NewObject(name, parent, false);
        made.Add<Probe>();
        made.SetActive(active);
        return made;
    }
    static void Frame() { World::RunFrame(Clock::Step); } // with exactly one physics step
};
