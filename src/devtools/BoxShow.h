#pragma once
#include "engine/core/Component.h"

// Opens a box as a player sees it: `--scene BoxShow --seconds 3 --picture card.png`.
class BoxShow : public Component
{
    void OnStarted() override;
    Routine Tap();
    bool window = false; // instead: what is told about it before it opens
    Routine ShowJunkYard();
    bool junkYard = false; // instead: with scraps for three deals
    Routine ShowOlder();
    bool older = false; // instead: the older screen
    int box = 1, league = 3;
    float every = 1.2f; // seconds between the taps
};
