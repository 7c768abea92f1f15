#pragma once
#include "engine/core/Component.h"

// Lets somebody play as long as rounds have no HUD: a touch begins the race, the back key leads into the garage.
class PlainHud : public Component
{
    void OnFrame() override;
    Ref<Object> controls; // they go with the level
};
