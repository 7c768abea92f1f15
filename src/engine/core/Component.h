#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"

struct Contact; // engine/physics
struct Trigger;

// Base class for everything an object does. Override the callbacks you need (they may be private) and end the source
// file with a DESCRIBE line. Exceptions from a callback are logged and stop nothing else.
class Component : public Referable
{
public:
    Object& Owner() const { return *owner; }
    // A component that is off gets no OnStep, OnFrame or OnLateFrame. Its contact callbacks and routines continue.
    bool IsOn() const { return on; }
    void SetOn(bool on);
    bool IsRunning() const { return enabled; } // switched on, and its object is active

    // Runs the routine up to its first wait. If the object is inactive, this only logs a warning. Routines end when
    // their object becomes inactive, but not when this component is off.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();
    const Class& Kind() const { return *kind; }

protected:
    Component() = default;
    // Called every frame while the scene loads, until all components of the scene return true. Only then do the scene's
    // objects become active. Start slow work here, on a worker thread.
    virtual bool OnPrepare() { return true; }
    // Called once, when the object is active for the first time, even if this component is off. In scenes and copies,
    // the whole object tree exists by then.
    virtual void OnCreated() {}
    virtual void OnEnabled() {} // called each time IsRunning becomes true, after every OnCreated of the tree
    virtual void OnStarted() {} // called once, before the first OnStep and OnFrame
    virtual void OnStep() {}    // physics step, every 0.02 s, before the simulation
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {} // not called if OnCreated never ran or destroyed the component

    // OnContactEnded and OnTriggerLeft are not called if one of the two objects is deactivated or destroyed.
    virtual void OnContactBegan(const Contact&) {}
    virtual void OnContactStays(const Contact&) {}
    virtual void OnContactEnded(const Contact&) {}
    virtual void OnTriggerEntered(const Trigger&) {}
    virtual void OnTriggerLeft(const Trigger&) {}

    virtual void OnPaused(bool /*paused*/) {} // the window was minimised or restored, or the machine was suspended
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnQuit() {}

private:
    friend class Object;
    friend class World;
    friend class Copier;
    friend class Routines;
    friend class PhysicsEvents;
    template <class, class, unsigned, auto...>
    friend struct Described;
    Object* owner = nullptr;
    const Class* kind = nullptr;
    std::uint32_t age = 0;              // order of creation
    std::uint32_t slots[3] = {0, 0, 0}; // index + 1 in the lists of OnStep, OnFrame and OnLateFrame; 0 if not listed
    int routines = 0;
    bool on = true;
    bool created = false, hasRunOnCreated = false, enabled = false, started = false;
};

// For components that exist only once: declare `static inline Ref<T> instance` and add one of these lines to OnCreated.
//     if (!KeepFirst(instance, this)) return;   keeps the first one and destroys the objects of later ones
//     instance = this;                          uses the latest one
template <class T>
bool KeepFirst(Ref<T>& instance, T* placed)
{
    if (instance && !(instance == placed))
    {
        placed->Owner().Destroy();
        return false;
    }
    instance = placed;
    return true;
}
// Returns the only instance of T. The first call creates it, on a new object that survives scene loads.
template <class T>
T& FirstUse(Ref<T>& instance, std::string_view name)
{
    if (!instance)
    {
        Object& made = NewObject(name);
        made.MakePersistent();
        instance = made.Add<T>();
    }
    return *instance;
}
