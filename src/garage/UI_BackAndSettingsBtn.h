#pragma once
#include "engine/core/Component.h"
#include <functional>

// Back and settings buttons. Back returns to the previous screen, unless the open screen has set an action of its own.
class UI_BackAndSettingsBtn : public Component
{
public:
    // Sets what the next press of the back button does. Null restores the default, and so does opening another screen.
    static void SetCustomBack(std::function<void()> onBack) { customBack = std::move(onBack); }
    static void GoBack();
    void BackClick();
    void SetingsClick();

private:
    static inline std::function<void()> customBack;
};
