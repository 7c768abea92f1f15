#include "flow/TutorialFlow.h"

#include "flow/Preloader.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "profile/Library.h"
#include "profile/LootBoxController.h"
#include "profile/PlayerScript.h"
#include "tutorial/TutorialReceMissionController.h"
#include "tutorial/WeaponHints.h"

using Tutorials = PlayerScriptCariera::Tutorials;

static bool IsDone(Tutorials lesson)
{
    return PlayerScript::playerScript().cariera.CheckTutorial(lesson);
}

void TutorialFlow::Continue(std::string_view splash)
{
    if (!IsDone(Tutorials::Intro))
        Preloader::LoadSceneWithSprite(Preloader::kTutorialScene, splash);
    else if (!IsDone(Tutorials::EmptyRace))
        TutorialReceMissionController::Launch(splash);
    else if (!IsDone(Tutorials::PowerUps))
        Preloader::LoadSceneWithSprite(Preloader::kTutorialPowerUps, splash);
    else
        Preloader::LoadBoxholdWithSprite(splash);
}

static UI_LootBoxWindowSoloCard::Cards CardsOf(Tutorials lesson)
{
    if (lesson == Tutorials::PowerUps)
        return {UI_LootBoxWindowSoloCard::Coins(12),
                UI_LootBoxWindowSoloCard::CardOf(Library::instance().shop_Cars.front(), 1)};
    return UI_LootBoxWindowSoloCard::LessonCards(lesson == Tutorials::Lootbox ? 1 : 0);
}

// Players who skip lessons get the contents of the loot boxes that they won't open.
static void GiveTheRest()
{
    if (!IsDone(Tutorials::PowerUps))
        WeaponHints::Begin();
    for (const Tutorials lesson : {Tutorials::EmptyRace, Tutorials::PowerUps, Tutorials::Lootbox})
        if (!IsDone(lesson))
            LootBoxController::Recive(CardsOf(lesson));
}

void TutorialFlow::Skip()
{
    GiveTheRest();
    PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    cariera.CompleteAllTutorials();
    cariera.CompleateTutorial(Tutorials::Hunt);
    Preloader::LoadBoxhold();
}

void TutorialFlow::GiveBox(Tutorials lesson)
{
    constexpr int winnersBox = 1, firstLeague = 1;
    UI_LootBoxWindowSoloCard::onClose = []
    {
        UI_LootBoxWindowSoloCard::onClose = nullptr;
        Continue();
    };
    UI_LootBoxWindowSoloCard::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(winnersBox, firstLeague),
                                                 CardsOf(lesson));
    PlayerScript::playerScript().cariera.CompleateTutorial(lesson);
}
