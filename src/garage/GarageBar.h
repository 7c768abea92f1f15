#pragma once
#include "engine/core/Component.h"

// On a bar that lies over all screens of the garage. A garage that has bars of its own does without.
class GarageBar : public Component
{
public:
    static void ShowAll(bool shown);
    static bool AreShown() { return areShown; }

private:
    static inline bool areShown = true;
};
