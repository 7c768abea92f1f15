#include "devtools/PromotionShow.h"

#include "flow/Preloader.h"
#include "flow/PreloaderMapSet.h"
#include "modes/GameMissionController.h"
#include "profile/PlayerScript.h"
#include "ui/TestDriveWindow.h"

void PromotionShow::OfferTestDrive()
{
    if (!PlayerScript::playerScript().FindTestCar())
        return LogInfo("all cars are the player's");
    const auto race = []
    { Preloader::LobbyForMap(PreloaderMapSet(*GameMissionController::GetQuickRace("Desert_Race_03", "")), true); };
    TestDriveWindow::ShowTestDriveWindow(race, {});
}

DESCRIBE(PromotionShow, Component, OfferTestDrive);
