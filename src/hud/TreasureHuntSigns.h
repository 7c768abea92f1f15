#pragma once
#include "hud/UsefulItem.h"

class Object;

// Arrow to the treasure, to the car that carries it, or to the drop place if the player has it.
class TreasureHuntUsefulItem : public UsefulItem
{
private:
    void UpdateInterestPoint() override;
};

// Shows the drop places, the treasure and its carrier on the map.
class TreasureHuntMap : public Component
{
private:
    void OnStarted() override;
    void OnLateFrame() override;
    std::vector<Ref<Object>> places; // in the order of the round's drop places
    Ref<Object> treasure;
};
