#pragma once
#include "hud/AbilityHint.h"

class CarScript;
class GameMissionController;

// What a button does that only this kind of round has: with the ball on the roof the gun kicks it, and the truck can
// jump past a fire and blow its horn at who tows one. It is told when that helps, until the player has done it.
class ButtonHint : public AbilityHint
{
public:
    std::string told;    // name of the preference that is set once the player has done it
    bool isHorn = false; // of the truck: about its horn, not its jumps

private:
    void OnStarted() override;
    void OnFrame() override;
    void Pressed(int slot, int participant);
    int UsefulJump(const GameMissionController& round, const CarScript& truck) const;
    int UsefulHorn(const GameMissionController& round, const CarScript& truck) const;
    int UsefulSlot() const; // or None

    int left = 3; // times in this round: who doesn't want to know is left alone
};
