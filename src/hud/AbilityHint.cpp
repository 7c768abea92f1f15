#include "hud/AbilityHint.h"

#include "app/AudioSystemManager.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "ui/TutorialHand.h"

bool AbilityHint::IsHudVisible()
{
    return GUIinGame2::instance && GUIinGame2::instance->root->IsActive();
}

void AbilityHint::Point(int slot)
{
    const GUIinGame2& hud = *GUIinGame2::instance;
    const Ref<AbilityButtonGamma> buttons[] = {hud.abilityButtonRocket, hud.abilityButtonMine, hud.abilityButtonNitro};
    plate->SetActive(true);
    hand->Show(buttons[slot]->Owner(), /*isHeld*/ false);
    if (shown == None) // otherwise only the button has changed
        AudioSystemManager::ClickSound("ui_toast");
    shown = slot, since = 0;
}

void AbilityHint::Hide()
{
    plate->SetActive(false);
    hand->Hide();
    shown = None, since = 0;
}

DESCRIBE(AbilityHint, Component, plate, hand);
