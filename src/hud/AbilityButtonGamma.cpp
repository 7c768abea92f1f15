#include "hud/AbilityButtonGamma.h"

#include "engine/animation/Animator.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"

static const Color Loading = Color::Hex(0x8794AE), Empty = Color::Hex(0x56607A);

void AbilityButtonGamma::OnCreated()
{
    ready = reloadIndicator->color;
    Show();
}

void AbilityButtonGamma::OnStarted()
{
    _anim->Play("show");
}

void AbilityButtonGamma::SetCount(int left)
{
    if (left == count)
        return;
    count = left;
    Show();
}

void AbilityButtonGamma::SetReloadState(float loaded)
{
    if (iconBeforeKick.empty())
        reloadIndicator->fill = std::min(loaded, 1.f);
    const bool wasReady = std::exchange(isReady, loaded >= 1);
    if (isReady == wasReady)
        return;
    Show();
    if (isReady)
        Click();
}

void AbilityButtonGamma::SetBlocked(bool on)
{
    isBlocked = on;
    Show();
}

void AbilityButtonGamma::Click()
{
    _anim->PlayFromStart("click");
}

void AbilityButtonGamma::Refuse()
{
    _anim->PlayFromStart("refuse");
}

void AbilityButtonGamma::ShowKick(bool on, bool isBackward)
{
    if (on == !iconBeforeKick.empty())
        return;
    if (on)
        iconBeforeKick = std::exchange(icon->sprite, "kick");
    else
        icon->sprite = std::exchange(iconBeforeKick, "");
    icon->Owner().SetLocalRotation(Turn(on && isBackward ? 180 : 0, Forward));
    plate->Owner().SetActive(!on);
    Show();
    Click();
}

void AbilityButtonGamma::OnPress(const Pointer&)
{
    _anim->PlayFromStart("press");
}

void AbilityButtonGamma::Show()
{
    if (!iconBeforeKick.empty())
    {
        static const Color You = Color::Hex(0xFF8A1F);
        reloadIndicator->fill = 1;
        reloadIndicator->color = icon->second = You;
        icon->color = Color();
        return;
    }
    const bool isUsable = isReady && !isBlocked && count != 0;
    reloadIndicator->color = count != 0 && !isBlocked ? ready : Empty;
    icon->color = isUsable ? Color() : Loading;
    icon->second = isUsable ? ready : Empty;
    plate->color = isUsable ? ready : Empty;
    label->SetText(isBlocked ? "" : Join("×", count)); // a plain 2 would look like the key to press
    label->icon = isBlocked ? "clock" : "";
    plate->ground = isUsable ? Ground::Bright : Ground::Dark;
    label->faint = !isUsable;
}

DESCRIBE(AbilityButtonGamma, Component, icon, reloadIndicator, plate, label, _anim);
