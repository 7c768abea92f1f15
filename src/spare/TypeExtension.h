#pragma once
#include "engine/core/Describe.h"

namespace Vek::TypeExtension
{
// Returns a component class and its base classes, up to Component; without Component if exceptObjectType is true.
inline std::vector<const Class*> GetHierarchy(const Class& type, bool exceptObjectType = false)
{
    std::vector<const Class*> hierarchy;
    for (const Class* kind = &type; kind && (kind->Base() || !exceptObjectType); kind = kind->Base())
        hierarchy.push_back(kind);
    return hierarchy;
}
}
