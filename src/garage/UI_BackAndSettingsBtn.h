#pragma once
#include "engine/core/Component.h"
#include <functional>

// Back, and settings. Back leads one screen back, or inside the open one if that has said so.
class UI_BackAndSettingsBtn : public Component
{
public:
    // For the next time alone; none: as usual. Any other screen forgets it.
    static void SetCustomBack(std::function<void()> onBack) { customBack = std::move(onBack); }
    static void GoBack();
    void BackClick();
    void SetingsClick();

private:
    static inline std::function<void()> customBack;
};
