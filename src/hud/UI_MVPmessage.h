#pragma once
#include "engine/core/Component.h"

class UI_MVPmessage : public Component // shown to whoever has just won a map for the first time
{
public:
    static bool isNeedToShow();

private:
    void OnEnabled() override;
    Ref<Object> root;
};
