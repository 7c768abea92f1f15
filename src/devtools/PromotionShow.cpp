#include "devtools/PromotionShow.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/Text.h"
#include "flow/Preloader.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "profile/PlayerScript.h"
#include "spare/TestDriveWindow.h"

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

ContextButtonSet ContextWindowShow::GetSet(int index)
{
    const std::string& name = names.at(std::size_t(index));
    return {icons.at(std::size_t(index)), name, [this, name] { told->SetText(name); }};
}

void ContextWindowShow::Open()
{
    UI_MainMenu::instance->SetWindowActive(this);
}

void ContextWindowShow::OnDestroyed()
{
    if (UI_MainMenu::instance)
        UI_MainMenu::instance->UnregisterWindow(*this);
}

DESCRIBE(ContextWindowShow, Component, names, icons, told, Open);
DESCRIBE(PromotionShow, Component, OfferTestDrive, HideList);
