#pragma once
#include "engine/core/Component.h"

class TreasureHuntDropPlace;

// A spawn point for cars, or a place where treasures land.
class RespawnPoint : public Component
{
public:
    int pos = 0; // sort order; places for treasures are numbered from 0 without gaps
    std::vector<Ref<TreasureHuntDropPlace>> DropPlace; // delivery places for treasures that land here
    bool respaunTreasure = false;                      // only for treasures; cars don't spawn here
    const Object& cachedTransform() const { return Owner(); }

private:
    void OnCreated() override;
    void OnStarted() override;
};
