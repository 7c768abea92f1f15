#pragma once
#include "engine/core/Templates.h"

// Returns the only instance of T. The first call copies it from its template, and the copy survives scene loads.
template <class T>
T& FirstCopy(Ref<T>& instance, std::string_view name, bool active = true)
{
    if (!instance)
    {
        instance = Copy(Template<T>(name), nullptr, active);
        instance->Owner().MakePersistent();
    }
    return *instance;
}
