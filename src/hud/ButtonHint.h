#pragma once
#include "engine/core/Component.h"

class TutorialHand;

// What a button does that only this kind of round has: with the ball on the roof the gun kicks it, and the truck can
// jump past a fire. It is told when that helps, until the player has done it.
class ButtonHint : public Component
{
public:
    std::string told; // the preference that says so

private:
    void OnStarted() override;
    void OnFrame() override;
    void Pressed(int slot, int participant);
    void Hide();

    Ref<Object> plate;
    Ref<TutorialHand> hand;
    int shown = -1;  // slot
    int left = 3;    // times in this round: who doesn't want to know is left alone
    float since = 0; // seconds that it has been shown, or that none has
};
