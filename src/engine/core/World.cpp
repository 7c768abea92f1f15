#include "engine/core/World.h"

#include "engine/core/ClockHand.h"
#include "engine/core/Copier.h"
#include "engine/core/Routines.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <thread>

namespace
{
struct Later // a SetActive call that waits for a callback in the same tree
{
    Ref<Object> object;
    bool on;
};
struct PendingLoad
{
    std::uint32_t number;
    std::string name;
    bool additive;
    std::vector<Object*> roots; // inert until every OnPrepare has returned true
    bool read = false;
};
enum ListOf
{
    Steps,
    Frames,
    LateFrames
};
struct Hooked
{
    int order;
    World::Hook hook;
};

struct State
{
    std::array<std::vector<Component*>, 3> lists; // for OnStep, OnFrame and OnLateFrame; removed components leave null
    std::array<bool, 3> holes{};
    std::vector<Ref<Component>> toStart;
    std::vector<Object*> inCallbacks; // objects whose OnEnabled or OnDisabled is running
    std::vector<Later> waiting;
    std::vector<Object*> destroyed, freeing; // `freeing`: taken from `destroyed`, and being freed
    std::vector<Component*> destroyedComponents, freeingComponents;
    std::vector<std::unique_ptr<Scene>> scenes;
    Scene* active = nullptr;
    std::vector<PendingLoad> loads;
    std::uint32_t lastLoad = 0;
    std::uint32_t age = 0;
    std::vector<Class*> thinned; // classes whose `live` list contains destroyed components
};
State& All()
{
    static auto* const state = new State;
    return *state;
}
std::vector<Hooked>& Hooks(Phase phase)
{
    static auto* const hooks = new std::array<std::vector<Hooked>, std::size_t(Phase::Count)>;
    return (*hooks)[std::size_t(phase)];
}

constexpr unsigned listed[] = {Callback::Stepped, Callback::Framed, Callback::LateFramed};

void Guard(Component& component, const char* callback, auto call)
{
    try
    {
        call();
    }
    catch (const std::exception& error)
    {
        LogError("error in ", component.Owner().Path(), ": ", component.Kind().name, "::", callback, ": ",
                 error.what());
    }
}

// Returns true while OnEnabled or OnDisabled is running on the object or below it.
bool IsInCallback(const Object& object)
{
    return std::ranges::any_of(All().inCallbacks, [&](const Object* one) { return one->IsBelow(object); });
}

void RunHooks(Phase phase)
{
    for (const Hooked& hooked : Hooks(phase))
        try
        {
            hooked.hook();
        }
        catch (const std::exception& error)
        {
            LogError("error in phase ", int(phase), " of the frame: ", error.what());
        }
}
}

// ---------------------------------------------------------------------------------------------- activity
Component& World::MakeComponent(const Class& kind, Object& owner)
{
    Component& made = *kind.make();
    made.owner = &owner;
    made.kind = &kind;
    made.age = ++All().age;
    owner.components.push_back(&made);
    return made;
}

// Callbacks can deactivate or destroy other components, so each component is checked again before its own callback.
void World::Wake(std::size_t from)
{
    const std::size_t to = changing.size();
    const auto fits = [](const Component& c) { return !c.IsGone() && c.owner->active; };
    for (std::size_t i = from; i < to; ++i)
    {
        Component& component = *changing[i];
        if (component.created || !fits(component))
            continue;
        component.created = true;
        for (const Class* kind = component.kind; kind->Base(); kind = kind->Base())
        {
            auto& live = const_cast<Class*>(kind)->live;
            auto place = live.end();
            while (place != live.begin() && place[-1]->age > component.age)
                --place;
            live.insert(place, &component);
        }
        if (component.kind->callbacks & Callback::Created)
            Guard(component, "OnCreated", [&] { component.OnCreated(); });
        component.hasRunOnCreated = !component.IsGone();
    }
    for (std::size_t i = from; i < to; ++i)
        if (Component& component = *changing[i]; fits(component))
            SwitchOn(component);
    changing.resize(from);
}

void World::SwitchOn(Component& component)
{
    if (!component.on || component.enabled)
        return;
    component.enabled = true;
    if (component.kind->callbacks & Callback::Enabled)
    {
        All().inCallbacks.push_back(component.owner);
        Guard(component, "OnEnabled", [&] { component.OnEnabled(); });
        All().inCallbacks.pop_back();
    }
    if (!component.enabled || component.IsGone())
        return;
    if (!component.started &&
        component.kind->callbacks & (Callback::Started | Callback::Stepped | Callback::Framed | Callback::LateFramed))
        All().toStart.emplace_back(component);
    else
        RegisterCallbacks(component);
}

void World::Sleep(std::size_t from)
{
    const std::size_t to = changing.size();
    for (std::size_t i = from; i < to; ++i)
        if (changing[i]->routines > 0 && !changing[i]->owner->active)
            Routines::StopAll(*changing[i]);
    for (std::size_t i = from; i < to; ++i)
        if (Component& component = *changing[i]; !component.IsGone() && !component.owner->active)
            SwitchOff(component);
    changing.resize(from);
}

void World::SwitchOff(Component& component)
{
    if (!component.enabled)
        return;
    component.enabled = false;
    UnregisterCallbacks(component);
    if (component.kind->callbacks & Callback::Disabled)
    {
        All().inCallbacks.push_back(component.owner);
        Guard(component, "OnDisabled", [&] { component.OnDisabled(); });
        All().inCallbacks.pop_back();
    }
}

void Component::SetOn(bool now)
{
    on = now;
    if (IsGone() || !owner->active || !hasRunOnCreated)
        return;
    if (on)
        World::SwitchOn(*this);
    else
        World::SwitchOff(*this);
    World::RunWaiting();
}

RoutineHandle Component::StartRoutine(Routine routine)
{
    return Routines::Start(*this, std::move(routine));
}

void Component::StopRoutines()
{
    Routines::StopAll(*this);
}

bool World::MustWait(Object& object, bool on)
{
    if (!IsInCallback(object))
        return false;
    All().waiting.push_back({object, on});
    return true;
}

void World::RunWaiting()
{
    auto& waiting = All().waiting;
    for (int rounds = 0; !waiting.empty(); ++rounds)
    {
        const auto next = std::ranges::find_if(waiting, [](const Later& later)
                                               { return !later.object || !IsInCallback(*later.object); });
        if (next == waiting.end())
            return;
        const Later later = *next;
        waiting.erase(next);
        if (rounds > 100)
            LogError("an object endlessly switches itself on and off");
        else if (later.object)
            later.object->SetActive(later.on);
    }
}

// ---------------------------------------------------------------------------------------------- callback lists
void World::RegisterCallbacks(Component& component)
{
    for (int list = 0; list < 3; ++list)
        if (component.kind->callbacks & listed[list] && component.slots[list] == 0)
        {
            All().lists[std::size_t(list)].push_back(&component);
            component.slots[list] = std::uint32_t(All().lists[std::size_t(list)].size());
        }
}

void World::UnregisterCallbacks(Component& component)
{
    for (int list = 0; list < 3; ++list)
        if (const std::uint32_t slot = std::exchange(component.slots[list], 0))
        {
            All().lists[std::size_t(list)][slot - 1] = nullptr;
            All().holes[std::size_t(list)] = true;
        }
}

void World::RunList(int which, void (Component::*callback)(), const char* name)
{
    auto& list = All().lists[std::size_t(which)];
    if (std::exchange(All().holes[std::size_t(which)], false))
    {
        std::erase(list, nullptr);
        for (std::size_t i = 0; i < list.size(); ++i)
            list[i]->slots[which] = std::uint32_t(i + 1);
    }
    const std::size_t count = list.size(); // components that join meanwhile are called next time
    for (std::size_t i = 0; i < count; ++i)
        if (Component* component = list[i])
            Guard(*component, name, [&] { (component->*callback)(); });
}

void World::StartNew()
{
    auto& toStart = All().toStart;
    for (std::size_t i = 0; i < toStart.size(); ++i) // OnStarted can add more
    {
        Component* const component = toStart[i].Get();
        if (!component || !component->enabled || component->started)
            continue;
        component->started = true;
        if (component->kind->callbacks & Callback::Started)
            Guard(*component, "OnStarted", [&] { component->OnStarted(); });
        if (component->enabled && !component->IsGone())
            RegisterCallbacks(*component);
    }
    toStart.clear();
}

// ---------------------------------------------------------------------------------------------- destruction
void World::Retire(Component& component)
{
    if (component.routines > 0)
        Routines::StopAll(component);
    UnregisterCallbacks(component);
    component.Forget();
    if (component.created)
        for (const Class* kind = component.kind; kind->Base(); kind = kind->Base())
            if (auto& thinned = All().thinned; std::find(thinned.begin(), thinned.end(), kind) == thinned.end())
                thinned.push_back(const_cast<Class*>(kind));
}

void World::QueueForFreeing(Object& object)
{
    All().destroyed.push_back(&object);
}

void World::QueueForFreeing(Component& component)
{
    All().destroyedComponents.push_back(&component);
}

void World::FreeDestroyed()
{
    State& all = All();
    while (!all.destroyed.empty() || !all.destroyedComponents.empty())
    {
        std::vector<Object*>& objects = all.freeing;
        std::vector<Component*>& components = all.freeingComponents;
        objects.clear(), components.clear();
        objects.swap(all.destroyed), components.swap(all.destroyedComponents);
        for (std::size_t i = 0; i < objects.size(); ++i) // `objects` grows, because the children are appended
        {
            objects[i]->Remember(); // makes references valid again: OnDisabled and OnDestroyed use them
            components.insert(components.end(), objects[i]->components.begin(), objects[i]->components.end());
            objects.insert(objects.end(), objects[i]->children.begin(), objects[i]->children.end());
        }
        for (Component* component : components)
            component->Remember();
        for (Component* component : components)
            SwitchOff(*component);
        for (Component* component : components)
            if (component->hasRunOnCreated && component->kind->callbacks & Callback::Destroyed)
                Guard(*component, "OnDestroyed", [&] { component->OnDestroyed(); });
        for (Class* kind : all.thinned)
            std::erase_if(kind->live, [](const Component* component) { return component->IsGone(); });
        all.thinned.clear();
        for (Component* component : components)
            delete component;
        for (Object* object : objects)
            delete object;
    }
}

// ---------------------------------------------------------------------------------------------- scenes
static Scene& Persistent() // for persistent objects, and those created while no scene is loaded
{
    if (All().scenes.empty())
        All().scenes.push_back(std::make_unique<Scene>());
    return *All().scenes.front();
}

Scene& World::ActiveScene()
{
    return All().active ? *All().active : Persistent();
}

static Scene* FindScene(std::string_view name)
{
    for (const auto& scene : All().scenes)
        if (scene->IsLoaded() && scene->Name() == name)
            return scene.get();
    return nullptr;
}

bool World::IsLoaded(std::string_view name)
{
    return FindScene(name) != nullptr;
}

void World::SetActiveScene(std::string_view name)
{
    if (Scene* scene = FindScene(name))
        All().active = scene;
}

void World::AddRoot(Object& object)
{
    object.scene = object.persistent ? &Persistent() : &ActiveScene();
    object.scene->roots.push_back(&object);
}

static void FindSurvivors(const std::vector<Object*>& objects, auto isSurvivor, std::vector<Object*>& survivors)
{
    for (Object* object : objects)
        if (isSurvivor(*object))
            survivors.push_back(object);
        else
            FindSurvivors(object->Children(), isSurvivor, survivors);
}

void World::Empty(Scene& scene)
{
    std::vector<Object*> survivors;
    FindSurvivors(scene.roots, [](const Object& object) { return object.persistent; }, survivors);
    for (Object* survivor : survivors)
    {
        if (survivor->parent)
            survivor->SetParent(nullptr);
        else if (survivor->scene != &Persistent())
            survivor->Unlink(), AddRoot(*survivor);
    }
    for (Object* root : scene.Roots())
        if (!root->persistent)
            root->Destroy();
}

void World::Unload(std::string_view name)
{
    Scene* const scene = FindScene(name);
    if (!scene)
        return LogWarning("scene ", name, " is not loaded, and cannot be unloaded");
    Empty(*scene);
    if (All().active == scene)
        All().active = nullptr;
    std::erase_if(All().scenes, [scene](const auto& one) { return one.get() == scene; });
    if (!All().active) // the scene loaded last becomes active
        for (const auto& other : All().scenes)
            if (other->loaded)
                All().active = other.get();
}

SceneLoad World::Load(std::string_view name, bool additive)
{
    All().loads.push_back({++All().lastLoad, std::string(name), additive, {}});
    return {All().lastLoad};
}

bool SceneLoad::IsDone() const
{
    return std::none_of(All().loads.begin(), All().loads.end(),
                        [this](const PendingLoad& load) { return load.number == number; });
}

bool World::IsPrepared(Object& object) // asks all components, so that they load in parallel
{
    bool ready = true;
    for (Component* component : object.components)
        if (component->kind->callbacks & Callback::Prepared)
            Guard(*component, "OnPrepare", [&] { ready &= component->OnPrepare(); });
    for (Object* child : object.Children())
        ready &= IsPrepared(*child);
    return ready;
}

void World::FinishLoads()
{
    while (!All().loads.empty()) // one at a time, in the order requested
    {
        PendingLoad& load = All().loads.front();
        if (!std::exchange(load.read, true))
        {
            std::optional<std::vector<Object*>> roots = ReadScene(load.name);
            if (!roots)
            {
                All().loads.erase(All().loads.begin());
                continue;
            }
            load.roots = std::move(*roots);
        }
        const auto isReady = [&load]
        {
            bool ready = true;
            for (Object* root : load.roots)
                ready &= IsPrepared(*root);
            return ready;
        };
        while (!isReady())
        {
            if (!waitsForLoads)
                return;
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        const PendingLoad done = std::move(load);
        All().loads.erase(All().loads.begin());
        Place(done.name, done.additive, done.roots);
    }
}

void World::Place(const std::string& name, bool additive, const std::vector<Object*>& roots)
{
    if (!additive)
    {
        std::vector<std::string> old;
        for (const auto& scene : All().scenes)
            if (scene->loaded)
                old.push_back(scene->name);
        for (const std::string& one : old)
            Unload(one);
        Empty(Persistent());
        FreeDestroyed(); // so that OnDisabled and OnDestroyed of the old objects run before OnCreated of the new ones
    }
    Persistent(); // creates the scene of persistent objects, which must be the first in the list
    All().scenes.push_back(std::make_unique<Scene>());
    Scene& scene = *All().scenes.back();
    scene.name = name;
    scene.loaded = true;
    All().active = &scene;

    // All components of the scene are activated together, so that OnEnabled can rely on every OnCreated.
    const std::size_t from = changing.size();
    for (Object* root : roots)
    {
        root->SetInert(false);
        root->scene = &scene;
        scene.roots.push_back(root);
        if (root->switchedOn)
            root->SetActivity(true);
    }
    Wake(from);
    RunWaiting();
    onSceneLoaded(scene, additive);
}

// ---------------------------------------------------------------------------------------------- frame loop
bool World::Join(Phase phase, Hook hook, int order)
{
    auto& hooks = Hooks(phase);
    const auto place =
        std::upper_bound(hooks.begin(), hooks.end(), order, [](int o, const Hooked& h) { return o < h.order; });
    hooks.insert(place, {order, hook});
    return true;
}

void World::RunFrame(float frameTime, bool draw)
{
    // Seconds. After a hitch, the game slows down instead of catching up, unless Application::keepsPace is set.
    constexpr float longest = 0.1f;
    ClockHand& clock = clockHand;
    ++clock.frame;
    clock.unscaledFrameTime = std::clamp(frameTime, 0.f, longest);
    clock.frameTime = clock.unscaledFrameTime * clock.scale;
    clock.unscaledNow += clock.unscaledFrameTime;
    clock.now += clock.frameTime;
    clock.stepRest += clock.frameTime;

    RunHooks(Phase::Input);
    FinishLoads();
    StartNew();
    const auto stepIsDue = [&] { return clock.stepRest >= Clock::Step - 1e-7; };
    if (stepIsDue())
        RunHooks(Phase::BeforeSteps);
    while (stepIsDue())
    {
        clock.stepRest -= Clock::Step;
        clock.physicsNow += Clock::Step;
        clock.inStep = true;
        RunList(Steps, &Component::OnStep, "OnStep");
        RunHooks(Phase::Step);
        Routines::RunStep();
        clock.inStep = false;
    }
    clock.stepShare = Clamp01(float(clock.stepRest / Clock::Step));
    RunHooks(Phase::AfterSteps);

    RunList(Frames, &Component::OnFrame, "OnFrame");
    RunHooks(Phase::Frame);
    Routines::RunFrame();
    RunHooks(Phase::Animation);
    RunList(LateFrames, &Component::OnLateFrame, "OnLateFrame");
    RunHooks(Phase::LateFrame);
    RunHooks(Phase::Layout);
    if (draw)
        RunHooks(Phase::Drawing);
    Routines::RunFrameEnd();
    FreeDestroyed();
}

static void Notify(const std::vector<Object*>& objects, unsigned callback, const char* name, auto call)
{
    for (Object* object : objects)
    {
        for (Component* component : std::vector(object->Components()))
            if (component->Kind().callbacks & callback && component->IsRunning() && !component->IsGone())
                Guard(*component, name, [&] { call(*component); });
        Notify(object->Children(), callback, name, call);
    }
}

static void NotifyAll(unsigned callback, const char* name, auto call)
{
    for (std::size_t i = 0; i < All().scenes.size(); ++i) // by index: callbacks can unload scenes
        Notify(All().scenes[i]->Roots(), callback, name, call);
}

void World::NotifyPaused(bool paused)
{
    NotifyAll(Callback::Paused, "OnPaused", [=](Component& c) { c.OnPaused(paused); });
    onPaused(paused);
}

void World::NotifyFocus(bool focused)
{
    NotifyAll(Callback::Focused, "OnFocus", [=](Component& c) { c.OnFocus(focused); });
    onFocus(focused);
}

void World::NotifyQuit()
{
    NotifyAll(Callback::Quit, "OnQuit", [](Component& c) { c.OnQuit(); });
    onQuit();
}

// ---------------------------------------------------------------------------------------------- searches
static Object* FindIn(const std::vector<Object*>& objects, std::string_view name)
{
    for (Object* object : objects)
    {
        if (!object->IsActive())
            continue;
        if (object->Name() == name)
            return object;
        if (Object* found = FindIn(object->Children(), name))
            return found;
    }
    return nullptr;
}

Object* World::Find(std::string_view name)
{
    for (const auto& scene : All().scenes)
        if (Object* found = FindIn(scene->roots, name))
            return found;
    return nullptr;
}

static void AddTagged(const std::vector<Object*>& objects, std::string_view tag, std::vector<Object*>& found)
{
    for (Object* object : objects)
    {
        if (!object->IsActive())
            continue;
        if (object->Tag() == tag)
            found.push_back(object);
        AddTagged(object->Children(), tag, found);
    }
}

std::vector<Object*> World::FindTagged(std::string_view tag)
{
    std::vector<Object*> found;
    for (const auto& scene : All().scenes)
        AddTagged(scene->roots, tag, found);
    return found;
}

int World::ObjectCount()
{
    int count = 0;
    std::vector<Object*> open;
    for (const auto& scene : All().scenes)
        open.insert(open.end(), scene->roots.begin(), scene->roots.end());
    for (; !open.empty(); ++count)
    {
        const Object* object = open.back();
        open.pop_back();
        open.insert(open.end(), object->children.begin(), object->children.end());
    }
    return count;
}

void World::Reset()
{
    for (PendingLoad& load : std::exchange(All().loads, {}))
        for (Object* root : load.roots)
            root->Destroy();
    for (const auto& scene : All().scenes)
        for (Object* root : scene->Roots())
            root->Destroy();
    FreeDestroyed();
    ForgetTemplates();
    FreeDestroyed();
    All().scenes.clear();
    All().active = nullptr;
    All().waiting.clear();
    clockHand = {.calendar = clockHand.calendar};
}
