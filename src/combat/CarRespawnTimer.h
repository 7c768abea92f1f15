#pragma once
#include "combat/ObjectCacheItem.h"

class Image;

// The dial over the player's wreck: how long until the car is back, and how much of that a booster saves.
class CarRespawnTimer : public SimpleCachedObject
{
public:
    Ref<Image> fillPart, boosterPart, back;

    void SetTime(float fullTime, float boosterTime); // seconds
    void OCHide() override;

private:
    void OnLateFrame() override; // stays upright over a wreck that rolls
    Routine Run(float fullTime, float boosterTime);
};
