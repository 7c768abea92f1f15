#pragma once
#include "engine/core/Component.h"

// Renders the letters of the player's language in most sizes of the HUD as soon as the HUD exists. Otherwise the game
// would stutter when a text first appears.
class UI_TextCacher : public Component
{
    void OnStarted() override;
    Routine CacheAll();
};
