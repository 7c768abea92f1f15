#pragma once
#include "engine/core/Component.h"

// Base class of everything visible in the world: models, particles, trails, marks on the ground. The layer of its
// object decides which cameras show it. Switched off, it isn't drawn and casts no shadow.
class Visible : public Component
{
public:
    // Only for flat effects that overlap on the ground: higher values cover lower ones, first by layer, then by order.
    int sortingLayer = 0, sortingOrder = 0;
};
