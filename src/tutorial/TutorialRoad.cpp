#include "tutorial/TutorialRoad.h"

#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "flow/Preloader.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "tutorial/TutorialReceMissionController.h"
#include "tutorial/WeaponHints.h"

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
    else
        Preloader::LoadBoxholdWithSprite(splash);
}

// Whoever skips has what is in the boxes that he will not open.
static void GiveTheRest()
{
    PlayerScript& player = PlayerScript::playerScript();
    Library& items = Library::instance();
    if (!IsDone(Tutorials::EmptyRace))
        player.AddGold(100, false);
    if (!IsDone(Tutorials::PowerUps))
    {
        WeaponHints::Begin();
        player.AddGold(12, false);
        items.shop_Cars.front().AddCards(1);
    }
    if (!IsDone(Tutorials::Lootbox))
    {
        player.AddGold(25, false);
        items.shop_FrontGears.front().AddCards(1);
        items.shop_SideGears.front().AddCards(1);
        items.shop_BackGears.front().AddCards(3);
    }
}

void TutorialRoad::Skip()
{
    GiveTheRest();
    PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    cariera.CompleteAllTutorials();
    cariera.CompleateTutorial(Tutorials::Hunt);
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
