#pragma once
#include "hud/AbilityHint.h"

#include <array>

class CarScript;
class Text;

// For players who have skipped the weapon lesson: explains a weapon's button at moments when the weapon would help,
// until the player has pressed it once.
class WeaponHints : public AbilityHint
{
public:
    static void Begin(); // from the next race on

private:
    void OnStarted() override;
    void OnFrame() override;
    void Pressed(int slot, int participant);
    static bool IsMoment(int slot, const CarScript& car);
    void Show(int slot);

    Ref<Text> words;
    int open = 0;                     // a bit for each slot that still needs a hint
    std::array<int, 3> left{2, 2, 2}; // showings left in this race, by slot; players who ignore a hint are left alone
};
