#pragma once
#include "engine/core/Component.h"

class TutorialHand;

// The crew says what a weapon's button is for, and a hand points at it. When, its heirs know.
class AbilityHint : public Component
{
public:
    bool IsShown() const { return shown != None; }

protected:
    static constexpr int None = -1;
    static bool IsRead(); // not behind the pause, where its few times would run out
    void Point(int slot);
    void Hide();

    Ref<Object> plate;
    Ref<TutorialHand> hand;
    int shown = None; // slot
    float since = 0;  // seconds that it has been shown, or that none has
};
