#pragma once
#include "engine/core/World.h"

namespace Vek
{
// Singleton component: class Referee : public Component, public MonoSingleton<Referee>. Instance() finds it in the
// loaded scenes, or else creates it on an object of its own that outlives the scenes.
template <class T>
class MonoSingleton
{
public:
    static T& Instance()
    {
        if (!_instance)
            _instance = World::FindOne<T>();
        return Init();
    }
    static bool IsInstantiated() { return bool(_instance); }
    static bool ExistOnScene() { return _instance || World::FindOne<T>(); }
    static T& Init() { return FirstUse(_instance, TypeName<T>()); } // doesn't search the scenes

private:
    static inline Ref<T> _instance;
};
}
