#pragma once
#include "engine/core/Component.h"

class TutorialHand;

// Explains the button of a power-up: shows a message and a hand that points at the button. Subclasses decide when.
class AbilityHint : public Component
{
public:
    bool IsShown() const { return shown != None; }

protected:
    static constexpr int None = -1;
    // Returns false while the HUD is hidden, for example by the pause menu. Players wouldn't see a hint then, but it
    // would still count as one of the few times that the hint is shown.
    static bool IsHudVisible();
    void Point(int slot);
    void Hide();

    Ref<Object> plate;
    Ref<TutorialHand> hand;
    int shown = None; // slot of the explained power-up, or None
    float since = 0;  // seconds since the hint was shown, hidden or moved to another button
};
