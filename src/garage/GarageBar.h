#pragma once
#include "engine/core/Component.h"

// Marks a bar that garage screens share. The older garage has its own bars and hides these.
class GarageBar : public Component
{
public:
    static void ShowAll(bool shown);
    static bool AreShown() { return areShown; }

private:
    static inline bool areShown = true;
};
