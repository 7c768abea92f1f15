#pragma once
#include "engine/core/Component.h"

// All cars of the catalogue side by side in their first paint, to see how they look beside each other.
class CarLineUp : public Component
{
public:
    int frontRow = 5;
    float step = 3.8f, rows = 6.4f; // metres between cars, and between rows
    bool gears = false;             // with what a player mounts on them
private:
    void OnStarted() override;
};
