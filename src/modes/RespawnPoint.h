#pragma once
#include "engine/core/Component.h"

class TreasureHuntDropPlace;

// A place where cars start and come back, or where a treasure falls.
class RespawnPoint : public Component
{
public:
    int pos = 0;                                       // its order among all of them
    std::vector<Ref<TreasureHuntDropPlace>> DropPlace; // where a treasure that fell here may be brought
    bool respaunTreasure = false;                      // for treasures only, no car starts here
    const Object& cachedTransform() const { return Owner(); }

private:
    void OnCreated() override;
    void OnStarted() override;
};
