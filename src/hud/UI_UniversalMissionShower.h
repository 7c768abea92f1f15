#pragma once
#include "engine/core/Component.h"

class PreloaderMissionItem;

// Lists the conditions for the stars of the current round, and which have been won. Empty in rounds without stars.
class UI_UniversalMissionShower : public Component
{
    void OnEnabled() override;
    void OnDisabled() override;
    void Show();
    bool isAnimated = false; // stars won in this round appear one after another
    std::vector<Ref<PreloaderMissionItem>> missions;
};
