#pragma once
#include "engine/core/Component.h"

// Shows all cars of the catalogue side by side in their default colours.
class CarLineUp : public Component
{
    void OnStarted() override;
};
