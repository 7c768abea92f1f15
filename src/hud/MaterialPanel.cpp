#include "hud/MaterialPanel.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"

void MaterialPanel::OnStarted()
{
    if (isFree)
        Owner().SetActive(false);
}

void MaterialPanel::Show(float time, const std::string& text, int timer, int size)
{
    isFree = false;
    timerSec = timer != 0;
    messageUI->Owner().SetActive(!timerSec || !text.empty());
    textUI->Owner().SetActive(timerSec);
    messageUI->size = float(size);
    messageUI->SetText(text);
    seconds = time + 1;
    ShowSeconds();
    Owner().SetActive(true);
    staying.Stop();
    staying = StartRoutine(Stay(time));
}

Routine MaterialPanel::Stay(float time)
{
    myAnim->Restart("MaterialAdd");
    co_yield Seconds(time);
    timerSec = false;
    myAnim->Restart("MaterialAddBack");
    while (myAnim->IsPlaying())
        co_yield NextFrame();
    isFree = true;
    Owner().SetActive(false);
}

void MaterialPanel::OnFrame()
{
    if (!timerSec || seconds < 0)
        return;
    seconds -= Clock::FrameTime() * Clock::Scale();
    ShowSeconds();
}

void MaterialPanel::ShowSeconds()
{
    const int whole = std::max(0, Truncate(seconds));
    textUI->SetText(Join(whole < 10 ? "0:0" : "0:", whole));
}

DESCRIBE(MaterialPanel, Component, isFree, myAnim, messageUI, textUI);
