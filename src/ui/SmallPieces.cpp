#include "ui/SmallPieces.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/app/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"

void DragFitter::OnStarted()
{
    constexpr float usualDensity = 160;                  // pixels per inch
    static const float least = Interface::dragThreshold; // the original value, however often this runs
    Interface::dragThreshold = std::max(least, std::trunc(Screen::Density() * least / usualDensity));
}

void DeviceText::OnFrame()
{
    const int device = Input::LastUsed() == Device::Mouse ? int(Device::Keyboard) : int(Input::LastUsed());
    if (std::exchange(shown, device) == device)
        return;
    Text& text = *Owner().Get<Text>();
    const std::string& key = keys[std::size_t(device)];
    key.empty() ? text.SetText("") : text.SetKey(key);
}

void UI_ClickAnimation::OnStarted()
{
    if (isAutostart)
        Init();
}

void UI_ClickAnimation::Init()
{
    if (std::exchange(isReady, true))
        return;
    targAnim = Owner().Get<AnimationPlayer>();
    targAnim->AddClip(clicAnim, animName);
    Owner().Get<Button>()->onTap.Add(this, &UI_ClickAnimation::StartAnim);
}

void UI_ClickAnimation::StartAnim()
{
    targAnim->Restart(animName);
}

void UI_AppearAnimation::OnEnabled()
{
    if (!isThere) // starts again if the button was hidden before it had fully appeared
        StartRoutine(Appear());
}

Routine UI_AppearAnimation::Appear()
{
    Button& button = *Owner().Get<Button>();
    const Ref<AnimationPlayer> player = Owner().Get<AnimationPlayer>();
    button.interactable = false;
    player->Sample(appearClip, 0);
    co_yield NextFrame();
    co_yield Seconds(delatTime);
    player->Restart(appearClip);
    co_yield Seconds(player->Length(appearClip));
    isThere = true;
    Owner().Get<Button>()->interactable = true;
    if (UI_ClickAnimation* click = Owner().Get<UI_ClickAnimation>())
        click->Init();
}

DESCRIBE(DragFitter, Component);
DESCRIBE(DeviceText, Component, keys);
DESCRIBE(UI_ClickAnimation, Component, clicAnim, isAutostart, Init, StartAnim);
DESCRIBE(UI_AppearAnimation, Component, delatTime, appearClip, isThere);
