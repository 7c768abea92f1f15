#pragma once
#include "engine/core/Component.h"

class PreloaderMissionItem;

// What the stars of the running round are for, and which are won. Shows nothing in rounds without stars.
class UI_UniversalMissionShower : public Component
{
    void OnEnabled() override;
    void OnDisabled() override;
    void Show();
    bool isAnimated = false; // those that this round has brought light up one after another
    std::vector<Ref<PreloaderMissionItem>> missions;
};
