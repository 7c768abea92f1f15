#pragma once
#include "engine/Precompiled.h"

// Logs a letter for each callback after its object's name: c e s p f l d x.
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

public: // for objects that do not exist yet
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
    static void Frame() { World::RunFrame(Clock::Step); } // with exactly one step
};
