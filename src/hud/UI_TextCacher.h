#pragma once
#include "engine/core/Component.h"

// Draws the letters of the player's language in the sizes of the round's interface while the level loads, so that no
// frame waits when a text first appears.
class UI_TextCacher : public Component
{
    void OnStarted() override;
    Routine CacheAll();
};
