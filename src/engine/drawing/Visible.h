#pragma once
#include "engine/core/Component.h"

// What can be seen in the world: models, particles, trails, marks on the ground. Its object's layer decides which
// cameras show it; switched off it is not drawn, and casts no shadow.
class Visible : public Component
{
public:
    // Only for flat things over each other on the ground: higher ones cover lower ones, first by layer, then by order.
    int sortingLayer = 0, sortingOrder = 0;
};
