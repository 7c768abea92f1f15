#pragma once
#include "engine/core/Component.h"

// Shows all cars of the catalogue in two rows, in their default colours.
class CarLineUp : public Component
{
    void OnStarted() override;
};
