#pragma once
// Which of the two great screens is shown, for everybody who only asks: cars are silent in the garage, and windows
// wait until the loading screen has gone. Who shows them puts them in here.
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
