#pragma once
// Tells whether the garage or the loading screen is shown. For example, cars are silent in the garage, and windows wait
// until the loading screen is gone. The code that shows these screens sets the references.
#include "engine/core/Object.h"

namespace Screens
{
inline Ref<Object> garage, loading;

inline bool IsGarageShown()
{
    return garage && garage->IsActive();
}
inline bool isPreloaderShowed()
{
    return loading && loading->IsActive();
}
}
