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
    // False behind the pause menu, for example. There, a hint would use up one of its few showings unseen.
    static bool IsHudVisible();
    void Point(int slot);
    void Hide();

    Ref<Object> plate;
    Ref<TutorialHand> hand;
    int shown = None; // slot, or None
    float since = 0;  // seconds since it was shown or hidden
};
