#pragma once
#include "engine/core/Component.h"

// All cars of the catalogue side by side in their first paint, to see how they look beside each other.
class CarLineUp : public Component
{
    void OnStarted() override;
};
