#include "garage/lessons/UI_GameModeTutorDisabler.h"

#include "engine/core/Clock.h"
#include "engine/interface/Graphic.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Widgets.h"
#include "profile/PlayerScript.h"

using Tutorials = PlayerScriptCariera::Tutorials;

void UI_GameModeTutorDisabler::OnEnabled()
{
    SetShow(PlayerScript::playerScript().cariera.CheckTutorial(Tutorials::NewModes));
    onOpen.Add(this, &UI_GameModeTutorDisabler::OpenAnim);
}

void UI_GameModeTutorDisabler::OnDisabled()
{
    onOpen.RemoveAll(this);
}

void UI_GameModeTutorDisabler::SetShow(bool isShow)
{
    big->SetActive(!isShow);
    cover->alpha = 1;
    btn->interactable = isShow;
    for (const Ref<Graphic>& decoration : {mvp1, mvp2, border})
        if (decoration)
            decoration->SetOn(isShow);
}

Routine UI_GameModeTutorDisabler::Reveal()
{
    constexpr float T = 1; // seconds
    for (float t = 0; t < T; co_yield NextFrame())
    {
        t += Clock::FrameTime();
        cover->alpha = 1 - Clamp01(t / T);
    }
    SetShow(true);
    PlayerScript::playerScript().cariera.CompleateTutorial(Tutorials::NewModes);
    onFinishShowAnimation();
}

DESCRIBE(UI_GameModeTutorDisabler, Component, big, cover, mvp1, mvp2, border, btn);
