#pragma once
#include "hud/AbilityHint.h"

class CarScript;
class GameMissionController;

// Explains buttons that have a special use in some modes, until the player has followed the hint once: the gun's
// button kicks the ball on the roof, and the delivery truck can jump past a fire or honk at a car that tows one.
class ButtonHint : public AbilityHint
{
public:
    std::string told;    // name of the preference that is set once the player has followed the hint
    bool isHorn = false; // truck only: explains the horn instead of the jumps

private:
    void OnStarted() override;
    void OnFrame() override;
    void Pressed(int slot, int participant);
    int UsefulJump(const GameMissionController& round, const CarScript& truck) const;
    int UsefulHorn(const GameMissionController& round, const CarScript& truck) const;
    int UsefulSlot() const; // or None

    float usefulFor = 0; // seconds since one of the buttons has become useful
    int left = 3;        // showings left in this round; players who ignore the hint are left alone
};
