#pragma once
#include "engine/core/Templates.h"

// Where one object serves the whole run and nobody places it: the first use copies its template.
template <class T>
T& FirstCopy(Ref<T>& instance, std::string_view name, bool active = true)
{
    if (!instance)
    {
        instance = Copy(Template<T>(name), nullptr, active);
        instance->Owner().Survive();
    }
    return *instance;
}
