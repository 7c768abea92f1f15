#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"

struct Contact; // engine/physics
struct Trigger;

// What an object does. Derive, override the callbacks you need (they may be private), and end the source file with
// its DESCRIBE line. Each callback runs in a try of its own: an error is logged and stops nothing else.
class Component : public Referable
{
public:
    Object& Owner() const { return *owner; }
    // Its own switch. Off: no step, frame and late frame, but contacts and routines go on.
    bool IsOn() const { return on; }
    void SetOn(bool on);
    bool IsRunning() const { return enabled; } // switched on, and its object active

    // The first part runs inside the call. A routine ends with its object's activity, not with this component's switch.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();
    const Class& Kind() const { return *kind; }

protected:
    Component() = default;
    // While a scene loads, asked each frame until true, before anything lives: start reading meshes, pictures and
    // sounds in the background here.
    virtual bool OnPrepare() { return true; }
    virtual void OnCreated() {} // the whole copied tree stands
    virtual void OnEnabled() {} // every OnCreated of the tree has run
    virtual void OnStarted() {} // once, before its first step and frame
    virtual void OnStep() {}    // physics, every 0.02 s, before the simulation
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

    virtual void OnContactBegan(const Contact&) {}
    virtual void OnContactStays(const Contact&) {}
    virtual void OnContactEnded(const Contact&) {}
    virtual void OnTriggerEntered(const Trigger&) {}
    virtual void OnTriggerLeft(const Trigger&) {}

    virtual void OnPaused(bool /*paused*/) {} // the application: sent to the background, and back
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnQuit() {}

private:
    friend class Object;
    friend class World;
    friend class Copier;
    friend class Routines;
    friend class PhysicsEvents; // calls the contacts and triggers
    template <class, class, unsigned, auto...>
    friend struct Described;
    Object* owner = nullptr;
    const Class* kind = nullptr;
    std::uint32_t age = 0;              // running number
    std::uint32_t slots[3] = {0, 0, 0}; // places in the lists of step, frame and late frame, from 1
    int routines = 0;                   // that run
    bool on = true;
    bool created = false, complete = false, enabled = false, started = false; // complete: OnCreated has come back
};

// Where one component serves all: a `static inline Ref<T> instance`, and one line in OnCreated.
// The first one placed wins: if (!KeepFirst(instance, this)) return;      The last one: instance = this;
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
// Nobody places it: made on first use, and it survives scene loads.
template <class T>
T& FirstUse(Ref<T>& instance, std::string_view name)
{
    if (!instance)
    {
        Object& made = NewObject(name);
        made.Survive();
        instance = made.Add<T>();
    }
    return *instance;
}
