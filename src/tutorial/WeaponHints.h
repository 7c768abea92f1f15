#pragma once
#include "engine/core/Component.h"

#include <array>

class CarScript;
class Text;
class TutorialHand;

// For who has skipped the weapon school. In his races the crew tells, when it would help him, what each weapon's button
// is for, until he has pressed it once.
class WeaponHints : public Component
{
public:
    static void Begin(); // from his next race on

private:
    void OnStarted() override;
    void OnFrame() override;
    void Pressed(int slot, int participant);
    static bool IsMoment(int slot, const CarScript& car);
    void Show(int slot);
    void Hide();

    Ref<Object> plate;
    Ref<Text> words;
    Ref<TutorialHand> hand;
    int open = 0;                     // a bit for each slot
    int shown = -1;                   // slot
    std::array<int, 3> left{2, 2, 2}; // times in this race, by slot: who doesn't want to know is left alone
    float since = 0;                  // seconds that it has been shown, or that none has
};
