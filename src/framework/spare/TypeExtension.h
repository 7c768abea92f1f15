#pragma once
#include "engine/core/Describe.h"

namespace Vek::TypeExtension
{
// A component class and those it derives from, itself first, up to Component; without that one on request.
inline std::vector<const Class*> GetHierarchy(const Class& type, bool exceptObjectType = false)
{
    std::vector<const Class*> hierarchy;
    for (const Class* kind = &type; kind && (kind->Base() || !exceptObjectType); kind = kind->Base())
        hierarchy.push_back(kind);
    return hierarchy;
}
}
