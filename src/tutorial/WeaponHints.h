#pragma once
#include "hud/AbilityHint.h"

#include <array>

class CarScript;
class Text;

// For who has skipped the weapon school. In his races the crew tells, when it would help him, what each weapon's button
// is for, until he has pressed it once.
class WeaponHints : public AbilityHint
{
public:
    static void Begin(); // from his next race on

private:
    void OnStarted() override;
    void OnFrame() override;
    void Pressed(int slot, int participant);
    static bool IsMoment(int slot, const CarScript& car);
    void Show(int slot);

    Ref<Text> words;
    int open = 0;                     // a bit for each slot
    std::array<int, 3> left{2, 2, 2}; // times in this race, by slot: who doesn't want to know is left alone
};
