#pragma once
// Long-lived services that are available everywhere through T::Instance().
#include "engine/core/Ref.h"
#include "framework/core/Log.h"

#include <memory>
#include <typeindex>
#include <utility>
#include <vector>

namespace Vek
{
// Singleton of a plain class, created on first use. It isn't destroyed at the end of the program, because other statics
// may still need it.
template <class T>
class StaticSingleton
{
public:
    static T& Instance()
    {
        if (!_instance)
            Initialize();
        return *_instance;
    }
    static void Initialize() { delete std::exchange(_instance, new T); }
    static bool IsInitialized() { return _instance != nullptr; }
    // Destroys the instance. The next call of Instance() creates a new one.
    static void ResetInstance() { delete std::exchange(_instance, nullptr); }

private:
    static inline T* _instance = nullptr;
};

// Owns the managers that were added to it, at most one of each class. MultiplayerApplication adds the managers for
// online play.
class GlobalContext : public StaticSingleton<GlobalContext>
{
public:
    ~GlobalContext();
    template <class T>
    T& Add(); // creates the manager that T::Instance() returns
    template <class T>
    T& Get() const // throws if it was never added
    {
        return *static_cast<T*>(Find(typeid(T), TypeName<T>()));
    }
    template <class T>
    bool Exist() const
    {
        return Exist(typeid(T));
    }

private:
    void Add(std::type_index type, std::string_view name, std::shared_ptr<void> manager);
    void* Find(std::type_index type, std::string_view name) const;
    bool Exist(std::type_index type) const;
    std::vector<std::pair<std::type_index, std::shared_ptr<void>>> _managers;
};

// Base class for managers: class NetworkEngine : public BaseManager<NetworkEngine>. The constructor of a manager can't
// use its own Instance(), because it isn't added yet.
template <class T>
class BaseManager : public Referable
{
public:
    static T& Instance()
    {
        if (!_instance && IsInitializedAsContext())
            _instance = &GlobalContext::Instance().Get<T>();
        if (!_instance)
        {
            Log::Error(std::string("BaseManager ").append(TypeName<T>()) + " not presented in GlobalContext");
            _instance = _standAlone = new T;
        }
        return *_instance;
    }
    static bool IsInitialized() { return _instance != nullptr; }
    static bool IsInitializedAsContext() { return GlobalContext::Instance().Exist<T>(); }
    static bool IsInitializedAsSingleton() { return _instance && !IsInitializedAsContext(); }
    void UpdateContextInstance() { _instance = &GlobalContext::Instance().Get<T>(); }

protected:
    ~BaseManager() override
    {
        if (_instance == this)
            _instance = nullptr;
    }

private:
    static inline T* _instance = nullptr;
    // Fallback if Instance() is called while GlobalContext has no such manager. Callers may still use it after
    // GlobalContext gets one, so it is never deleted. This pointer keeps leak checkers from reporting it.
    static inline T* _standAlone = nullptr;
};

template <class T>
T& GlobalContext::Add()
{
    const auto manager = std::make_shared<T>();
    Add(typeid(T), TypeName<T>(), manager);
    if constexpr (std::is_base_of_v<BaseManager<T>, T>)
        manager->UpdateContextInstance();
    return *manager;
}
}
