#include "devtools/PromotionShow.h"

#include "engine/interface/Canvas.h"
#include "flow/Preloader.h"
#include "flow/PreloaderMapSet.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "profile/PlayerScript.h"
#include "ui/TestDriveWindow.h"

void PromotionShow::HideList()
{
    Owner().Get<Canvas>()->SetOn(false);
}

void PromotionShow::OfferTestDrive()
{
    HideList();
    StartRoutine(Drive());
}

Routine PromotionShow::Drive()
{
    const GameMissionController& race = *GameMissionController::GetQuickRace("Desert_Race_03", "");
    Preloader::LobbyForMap(PreloaderMapSet(race), /*isAnimated*/ false).ButtonPlay();
    while (!GameMissionController::Instance() || !GameMissionController::Instance()->IsPlay())
        co_yield NextFrame();
    if (PlayerScript::playerScript().FindTestCar())
        TestDriveWindow::ShowTestDriveWindow([] { UI_InGameUIs::RestartRound(); }, {});
}

DESCRIBE(PromotionShow, Component, OfferTestDrive, HideList);
