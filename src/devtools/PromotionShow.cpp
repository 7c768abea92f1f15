#include "devtools/PromotionShow.h"

#include "engine/interface/Canvas.h"
#include "flow/Preloader.h"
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
    Preloader::LobbyForQuickRace("Desert_Race_03", /*isAnimated*/ false);
    Preloader::preloader().ButtonPlay();
    while (!GameMissionController::Instance() || !GameMissionController::Instance()->IsPlay())
        co_yield NextFrame();
    if (PlayerScript::playerScript().FindTestCar())
        TestDriveWindow::ShowTestDriveWindow([] { UI_InGameUIs::RestartRound(); }, {});
}

DESCRIBE(PromotionShow, Component, OfferTestDrive, HideList);
