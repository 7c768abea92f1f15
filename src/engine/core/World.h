#pragma once
// The frame loop, the scenes, and searches for objects and components.
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

#include <string>
#include <string_view>
#include <vector>

enum class Phase // of a frame, in this order; add functions with World::Join
{
    Input,
    BeforeSteps, // once per frame, if the frame has at least one physics step
    Step,        // in each physics step, after OnStep: the simulation, then contacts and triggers
    AfterSteps,  // in every frame, before OnFrame: shows the objects that physics has moved
    Frame,       // after OnFrame
    Animation,   // after the routines
    LateFrame,   // after OnLateFrame
    Layout,      // of the interface
    Drawing,     // only if the frame is drawn
    Count
};

class Scene
{
public:
    const std::string& Name() const { return name; }
    bool IsLoaded() const { return loaded; }
    std::vector<Object*> Roots() const { return roots; }

private:
    friend class World;
    friend class Object;
    std::string name;
    std::vector<Object*> roots;
    bool loaded = false;
};

struct SceneLoad // a requested load; wait for it with co_yield load.Finished()
{
    std::uint32_t number = 0;
    bool IsDone() const; // also true if the scene's file is missing
    Wait Finished() const { return {Wait::For::Load, 0, {}, number}; }
};

class World
{
public:
    // Loads data/scenes/NAME.txt. The scene appears at the start of a frame, after Phase::Input, in this order:
    // OnCreated and OnEnabled of all its active objects, onSceneLoaded, OnStarted. A load that isn't additive first
    // destroys all objects except persistent ones (see Object::MakePersistent).
    static SceneLoad Load(std::string_view name, bool additive = false);
    static inline bool waitsForLoads = false;  // blocks until scenes and images are loaded, for reproducible runs
    static void Unload(std::string_view name); // destroys its objects, except persistent ones
    static bool IsLoaded(std::string_view name);
    static Scene& ActiveScene(); // new root objects go here; a loaded scene becomes active before onSceneLoaded
    static void SetActiveScene(std::string_view name);
    static inline Signal<Scene&, bool /*additive*/> onSceneLoaded;

    // Runs a whole frame, except for the window's events. `frameTime` is in seconds; more than 0.1 counts as 0.1.
    static void RunFrame(float frameTime, bool draw = false);
    using Hook = void (*)();
    // Lower orders run first. Call this from a static initialiser, before main.
    static bool Join(Phase phase, Hook hook, int order = 0);
    static void NotifyPaused(bool paused);
    static void NotifyFocus(bool focused);
    static void NotifyQuit();
    // For code that is not a component. Raised after the components' callbacks.
    static inline Signal<bool> onPaused, onFocus;
    static inline Signal<> onQuit;

    // Find and FindTagged only return active objects, in scene order and depth-first. FindOne and FindAll only return
    // components of active objects, oldest first, even if the components are off.
    static Object* Find(std::string_view name);
    static std::vector<Object*> FindTagged(std::string_view tag);
    template <class T>
    static T* FindOne()
    {
        for (Component* component : ClassOf<T>().live)
            if (!component->IsGone() && component->Owner().IsActive())
                return static_cast<T*>(component);
        return nullptr;
    }
    template <class T>
    static std::vector<T*> FindAll()
    {
        std::vector<T*> all;
        for (Component* component : ClassOf<T>().live)
            if (!component->IsGone() && component->Owner().IsActive())
                all.push_back(static_cast<T*>(component));
        return all;
    }

    static int ObjectCount(); // in scenes, active or not
    static void Reset();      // destroys all objects and templates: for tests, and when the program ends

private:
    friend class Object;
    friend class Component;
    friend class Copier;
    // Stack of the components whose activity is changing. Nested changes use the end of it.
    static inline std::vector<Component*> changing;
    // Call the callbacks of the components from this index on, and remove them from the stack.
    static void Wake(std::size_t from);
    static void Sleep(std::size_t from);
    static void SwitchOn(Component& component);
    static void SwitchOff(Component& component);
    // If OnEnabled or OnDisabled is running on the object or below it, queues the SetActive call and returns true.
    static bool MustWait(Object& object, bool on);
    static void RunWaiting();
    static Component& MakeComponent(const Class& kind, Object& owner);
    static void AddRoot(Object& object); // to the active scene, or to the scene of persistent objects
    static void Retire(Component& component);
    static void QueueForFreeing(Object& object);
    static void QueueForFreeing(Component& component);
    static void FreeDestroyed();
    static void FinishLoads();
    static bool IsPrepared(Object& object);
    static void Place(const std::string& name, bool additive, const std::vector<Object*>& roots);
    static void Empty(Scene& scene);
    static void StartNew();
    static void RegisterCallbacks(Component& component);
    static void UnregisterCallbacks(Component& component);
    static void RunList(int which, void (Component::*callback)(), const char* name);
};
