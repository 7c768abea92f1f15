#pragma once
// The frame, the scenes, and searches over all that lives.
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

#include <string>
#include <string_view>
#include <vector>

enum class Phase // of a frame, in this order; others join with World::Join
{
    Input,       // first of all
    BeforeSteps, // once, in a frame that simulates
    Step,        // for each physics step, after the step callbacks: the simulation, then contacts and triggers
    AfterSteps,  // in every frame, before the frame callbacks: what moved by itself is shown
    Frame,       // after the frame callbacks
    Animation,   // after the routines that are due
    LateFrame,   // after the late callbacks
    Layout,      // of the interface
    Drawing,     // only where something is drawn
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
    friend Object& NewObject(std::string_view name, Object* parent, bool active);
    std::string name;
    std::vector<Object*> roots;
    bool loaded = false;
};

struct SceneLoad // one that was asked for; co_yield load.Finished()
{
    std::uint32_t number = 0;
    bool IsDone() const;
    Wait Finished() const { return {Wait::For::Load, 0, {}, number}; }
};

class World
{
public:
    // Scenes are files in data/scenes. A load finishes at the start of a later frame: OnCreated and OnEnabled of all,
    // then onSceneLoaded, then OnStarted. A single load first unloads every object that does not survive.
    static SceneLoad Load(std::string_view name, bool additive = false);
    static inline bool waitsForLoads = false;  // frames stand still meanwhile, so that each run goes the same way
    static void Unload(std::string_view name); // its objects are destroyed
    static bool IsLoaded(std::string_view name);
    static Scene& ActiveScene(); // new roots go here; an additively loaded one becomes active before onSceneLoaded
    static void SetActiveScene(std::string_view name);
    static inline Signal<Scene&, bool /*additive*/> onSceneLoaded;

    static void RunFrame(float frameTime, bool draw = false); // seconds; everything but the window's events
    using Hook = void (*)();
    static bool Join(Phase phase, Hook hook, int order = 0); // lower orders first; call it from a static, before main
    static void TellPaused(bool paused);
    static void TellFocus(bool focused);
    static void TellQuit();
    static inline Signal<bool> onPaused, onFocus; // for those that are no components; after all of them
    static inline Signal<> onQuit;

    // Active objects only: by name and tag in the order of the scenes and their trees, components by age.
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

    static int ObjectCount(); // alive in scenes, active or not
    static void Reset();      // destroys everything and forgets templates: between tests, and at the end

private:
    friend class Object;
    friend class Component;
    friend class Copier;
    friend Object& NewObject(std::string_view name, Object* parent, bool active);
    // The components whose activity changes just now, nested changes behind one another.
    static inline std::vector<Component*> scratch;
    static void Wake(std::size_t from); // the end of scratch, from here on
    static void Sleep(std::size_t from);
    static void SwitchOn(Component& component);
    static void SwitchOff(Component& component);
    static bool MustWait(Object& object, bool on); // a callback inside runs: the request is kept for later
    static void RunWaiting();
    static Component& MakeComponent(const Class& kind, Object& owner);
    static void Root(Object& object); // puts it into a scene
    static void Retire(Component& component);
    static void Doom(Object& object);
    static void Doom(Component& component);
    static void Bury();
    static void FinishLoads();
    static bool IsPrepared(Object& object);
    static void Place(const std::string& name, bool additive, const std::vector<Object*>& roots);
    static void Empty(Scene& scene);
    static void StartNew();
    static void Enlist(Component& component);
    static void Delist(Component& component);
    static void RunList(int which, void (Component::*callback)(), const char* name);
};
