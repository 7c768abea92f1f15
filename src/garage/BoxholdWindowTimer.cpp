#include "garage/BoxholdWindowTimer.h"

#include "engine/core/Clock.h"
#include "garage/BoxholdWindowAnimated.h"
#include "garage/GarageBar.h"

using namespace BoxholdUI;

void BoxholdWindowTimer::OnCreated()
{
    if (KeepFirst(instance, this))
        Owner().MakePersistent();
}

// Returns the duration of each slide. Windows change without an animation while the garage's bars are hidden, and when
// a loot box opens: a curtain covers the windows then, and they must be gone before it lifts.
static float WayTime(const BoxholdWindowTimer& timer, BoxholdCommands toCommand)
{
    constexpr float oneFrame = 0.001f; // seconds
    return GarageBar::AreShown() && toCommand != BoxholdCommands::lootBoxWindow ? timer.animTime : oneFrame;
}

void BoxholdWindowTimer::SwapAnimation(BoxholdCommands toCommand)
{
    rout.Stop();
    rout = StartRoutine(SwapAnim(toCommand));
}

Routine BoxholdWindowTimer::SwapAnim(BoxholdCommands toCommand)
{
    onPreAnimationCall(toCommand);
    BoxholdWindow::SetPreHideAnim(toCommand);
    const float time = WayTime(*this, toCommand);
    for (float t = 0; t < time;)
    {
        t += Clock::FrameTime();
        BoxholdWindow::SetHideAnimValue(Clamp01(t / time), toCommand);
        co_yield NextFrame();
    }
    BoxholdWindow::SetHideAnim(toCommand);
    BoxholdWindow::SetApplyCommand(toCommand);
    BoxholdWindow::SetShowAnim(toCommand);
    onHideAllCall();
    for (float t = 0; t < time;)
    {
        t += Clock::FrameTime();
        BoxholdWindow::SetShowAnimValue(Clamp01(t / time), toCommand);
        co_yield NextFrame();
    }
}

void BoxholdWindowTimer::RunPersonalAnimationForWindow(BoxholdWindowAnimated& window, bool isShow)
{
    instance->StartRoutine(instance->SwapAnimToWindow(window, isShow));
}

Routine BoxholdWindowTimer::SwapAnimToWindow(Ref<BoxholdWindowAnimated> window, bool isShow)
{
    window->SetVisible(true);
    const float time = WayTime(*this, BoxholdWindow::TopCommand());
    for (float t = 0; t < time && window;)
    {
        t += Clock::FrameTime();
        const float share = Clamp01(t / time);
        if (isShow)
            window->SetShowAnim(share, BoxholdWindow::TopCommand());
        else
            window->SetHideAnim(share, BoxholdWindow::TopCommand());
        co_yield NextFrame();
    }
}

DESCRIBE(BoxholdWindowTimer, Component, curveAnim, animTime);
