#pragma once
#include "engine/core/Component.h"

// Shown when the player has just won the map of a current challenge for the first time, which counts for a loot box.
class UI_MVPmessage : public Component
{
public:
    static bool isNeedToShow();

private:
    void OnEnabled() override;
    Ref<Object> root;
};
