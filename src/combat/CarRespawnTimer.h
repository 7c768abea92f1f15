#pragma once
#include "combat/ObjectCacheItem.h"

class Image;

// Dial above the player's wreck. Shows the time until the respawn and how much of it a booster saves.
class CarRespawnTimer : public SimpleCachedObject
{
public:
    Ref<Image> fillPart, boosterPart, back;

    void SetTime(float fullTime, float boosterTime); // seconds

private:
    void OnLateFrame() override; // stays upright when the wreck rolls
    Routine Run(float fullTime, float boosterTime);
};
