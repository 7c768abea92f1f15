#include "garage/lessons/ShopTutorial.h"

#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Groups.h"
#include "flow/Preloader.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/UI_ReciveItemWindow.h"
#include "profile/PlayerScript.h"

void ShopTutorial::RunTutorial(Tutorials tutorID, int fromStep)
{
    StopRoutines(); // the garage might be shown twice in a row
    currentStep = fromStep;
    id = tutorID;
    for (const Ref<ShopTutorialStep>& step : steps)
        step->Hide();
    isOnStart = true;
    HideBackPanel(false);
    canvas->SetOn(true);
    Owner().SetActive(true);
    running = this;
    NextStep();
}

void ShopTutorial::NextStep()
{
    const int count = int(steps.size());
    const bool isFirst = std::exchange(isOnStart, false);
    if (!isFirst && currentStep < count)
        ++currentStep;
    if (currentStep < count)
    {
        StartRoutine(Schedule(isFirst));
        return;
    }
    PluginsManager::SubmitAchivment(Constants::kAchTutorial.id, 100);
    FinishTutorial();
}

Routine ShopTutorial::Schedule(bool isFirst)
{
    constexpr float more = 0.1f; // seconds
    while (isFirst && Screens::isPreloaderShowed())
        co_yield NextFrame();
    const Ref<ShopTutorialStep> scheduled = steps[std::size_t(currentStep)];
    scheduled->PreWaitAction();
    if (scheduled->prePause > 0)
        co_yield Seconds(scheduled->prePause + more);
    ShopTutorialStep& step = *steps[std::size_t(currentStep)]; // ButtonPlay() might have moved on to the next step
    if (step.isFree)
        PlayerScript::playerScript().data.SetSavesEnabled(true); // in a free step, the player uses the garage as usual
    step.Launch([this] { NextStep(); });
}

void ShopTutorial::FinishTutorial()
{
    LogInfo("End of Tutorial");
    PlayerScript::playerScript().cariera.CompleateTutorial(id);
    Owner().SetActive(false);
    if (leadsTo)
        leadsTo->RunTutorial(id);
}

void ShopTutorial::ButtonPlay()
{
    NextStep();
    Preloader::preloader().ButtonPlay();
}

void ShopTutorial::HideBackPanel(bool isHide)
{
    backPanel->SetActive(!isHide);
}

const ShopTutorialHint* ShopTutorial::Hint()
{
    if (!IsRunning() || running->currentStep >= int(running->steps.size()))
        return nullptr;
    return running->steps[std::size_t(running->currentStep)]->Owner().GetBelow<ShopTutorialHint>();
}

bool ShopTutorial::IsPointing()
{
    const ShopTutorialHint* const hint = Hint();
    return hint && hint->IsPointing();
}

bool ShopTutorial::IsPointingBack()
{
    const ShopTutorialHint* const hint = Hint();
    return hint && hint->LeadsBack();
}

bool ShopTutorial::LocksGarage()
{
    return IsRunning() && !running->IsFree();
}

// Darkens the garage only while there is a button to press, so that the player sees the result of the last step.
void ShopTutorial::OnLateFrame()
{
    constexpr float fadeTime = 0.2f; // seconds
    cover->SetActive(!IsFree());
    shade->alpha =
        MoveTowards(shade->alpha, IsPointing() && !IsFree() ? 1.f : 0.f, Clock::UnscaledFrameTime() / fadeTime);
    // The tutorial would cover the 3D models that these screens show.
    canvas->SetOn(!UI_LootBoxWindowSoloCard::isOnShowBox() && !UI_ReciveItemWindow::IsOpen());
}

DESCRIBE(ShopTutorial, Component, steps, leadsTo, backPanel, cover, shade, canvas, NextStep, ButtonPlay, HideBackPanel);
