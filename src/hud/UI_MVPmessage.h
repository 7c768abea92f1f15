#pragma once
#include "engine/core/Component.h"

// Shown when the player has just won a map for the first time.
class UI_MVPmessage : public Component
{
public:
    static bool isNeedToShow();

private:
    void OnEnabled() override;
    Ref<Object> root;
};
