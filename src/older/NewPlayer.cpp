// New players in the older garage.
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "modes/GameMissionController.h"
#include "older/ShopGUIController.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

using Tutorials = PlayerScriptCariera::Tutorials;

void ShopGUIController::InitAfterCreate()
{
    InitPrafs();
    // New players enter their name in the first garage tutorial.
    if (PlayerScript::playerScript().cariera.CheckTutorial(Tutorials::Intro))
        ModalWindows::EnterName();
}

void ShopGUIController::StartZeroProgress()
{
    StartRoutine(StartIntroTutorial());
}

Routine ShopGUIController::StartIntroTutorial()
{
    co_yield NextFrame();
    if (PlayerScript::playerScript().cariera.CheckTutorial(Tutorials::Intro))
        co_return;
    RefreshKesh();
    GameMissionController& round = Copy(Template<GameMissionController>("endlessTutorial"));
    round.ClientDriverRegistration(Driver::CreateDriver(round.TruckCar()));
    round.StartLoadingLevel(false);
}

Routine ShopGUIController::WaitCloseNamePanel()
{
    if (myTuttoro)
        myTuttoro->SetActive(true);
    while (ModalWindows::IsOpen())
        co_yield NextFrame();
}

void ShopGUIController::RefreshKesh()
{
    PlayerScript& player = PlayerScript::playerScript();
    player.KillSave();
    player.cariera.UseDefaultSettings();
    player.data.UseDefaultSettings();
    player.Replace(std::move(player.data), std::move(player.cariera));
}

void ShopGUIController::RefreshGame()
{
    World::Load("scene_Logo");
}
