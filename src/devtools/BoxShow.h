#pragma once
#include "engine/core/Component.h"

// Opens a loot box for a screenshot: `--scene BoxShow --seconds 3 --picture card.png`.
class BoxShow : public Component
{
    int box = 1, league = 3;
    float every = 1.2f;    // seconds between taps
    bool window = false;   // shows the info window instead
    bool older = false;    // shows the older box screen instead
    bool junkYard = false; // shows the junkyard instead, with scraps for three deals

    void OnStarted() override;
    Routine Tap();
    Routine ShowJunkYard();
    Routine ShowOlder();
};
