#include "tutorial/TutorialRoad.h"

#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "flow/Preloader.h"
#include "profile/PlayerScript.h"
#include "tutorial/TutorialReceMissionController.h"

using Tutorials = PlayerScriptCariera::Tutorials;

static bool IsDone(Tutorials lesson)
{
    return PlayerScript::playerScript().cariera.CheckTutorial(lesson);
}

void TutorialRoad::GoOn(std::string_view splash)
{
    if (!IsDone(Tutorials::Intro))
        Preloader::LoadSceneWithSprite("scene_Tutorial_Intro", splash);
    else if (!IsDone(Tutorials::EmptyRace))
        TutorialReceMissionController::Launch(splash);
    else if (!IsDone(Tutorials::PowerUps))
        Preloader::LoadSceneWithSprite("Tutorial_PowerUps", splash);
    else if (!IsDone(Tutorials::ShowMVP)) // the lessons of the garage are not there yet
        Skip();
    else
        Preloader::LoadBoxholdWithSprite(splash);
}

void TutorialRoad::Skip()
{
    PlayerScript::playerScript().cariera.CompleteAllTutorials();
    Preloader::LoadBoxhold();
}

void TutorialRoad::GiveBox(Tutorials lesson)
{
    constexpr int steel = 1, firstLeague = 1;
    UI_LootBoxWindowSoloCard::tutorialIndex = lesson == Tutorials::PowerUps ? 2 : 0;
    UI_LootBoxWindowSoloCard::onClose = []
    {
        UI_LootBoxWindowSoloCard::onClose = nullptr;
        GoOn();
    };
    UI_LootBoxWindowSoloCard::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(steel, firstLeague));
    PlayerScript::playerScript().cariera.CompleateTutorial(lesson);
}
