#pragma once
#include "engine/core/World.h"

namespace Vek
{
// A component of which there is one: class Referee : public Component, public MonoSingleton<Referee>.
// The one in the loaded scenes is found; where there is none, it gets an object of its own that outlives the scenes.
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
    static T& Init() { return FirstUse(_instance, TypeName<T>()); } // without looking for one

private:
    static inline Ref<T> _instance;
};
}
