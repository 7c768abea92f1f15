#pragma once
#include "hud/UsefulItem.h"

class Object;

// Points at the treasure, at whoever has it, or at the place where the player's own is wanted.
class TreasureHuntUsefulItem : public UsefulItem
{
private:
    void UpdateInterestPoint() override;
};

// The hunt on the map: where treasures are wanted, where this one is, and who has it.
class TreasureHuntMap : public Component
{
private:
    void OnStarted() override;
    void OnLateFrame() override;
    std::vector<Ref<Object>> places; // as the round's drop places
    Ref<Object> treasure;
};
