#pragma once
#include "engine/core/Component.h"
#include <functional>

// Back, and settings. Back leads one screen back, unless somebody has something else in mind for the next time.
class UI_BackAndSettingsBtn : public Component
{
public:
    static void SetCustomBack(std::function<void()> onBack) { customBack = std::move(onBack); } // none: as usual
    void BackClick();
    void SetingsClick();

private:
    static inline std::function<void()> customBack;
};
