#include "hud/MaterialPanel.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"

void MaterialPanel::OnStarted()
{
    if (isFree)
        Owner().SetActive(false);
}

void MaterialPanel::Show(float seconds, const std::string& text, int timer, int size)
{
    isFree = isLeaving = false;
    messageUI->Owner().SetActive(timer == 0 || !text.empty());
    textUI->Owner().SetActive(timer != 0);
    messageUI->size = float(size);
    messageUI->SetText(text);
    end = Clock::Now() + double(seconds);
    ShowSeconds();
    Owner().SetActive(true);
    myAnim->Restart("MaterialAdd");
}

// Compares the time instead of adding up frames: the pause menu hides the panel, but the round continues.
void MaterialPanel::OnFrame()
{
    if (isFree)
        return;
    if (Clock::Now() < end)
        return ShowSeconds();
    if (!std::exchange(isLeaving, true))
        return myAnim->Restart("MaterialAddBack");
    if (myAnim->IsPlaying())
        return;
    isFree = true;
    Owner().SetActive(false);
}

void MaterialPanel::ShowSeconds()
{
    textUI->SetText(getTime(float(end - Clock::Now()) + 1)); // rounded up, so that the last second counts as 1
}

std::string MaterialPanel::getTime(float seconds)
{
    return Join(seconds < 10 ? "0:0" : "0:", Truncate(seconds));
}

DESCRIBE(MaterialPanel, Component, myAnim, messageUI, textUI);
