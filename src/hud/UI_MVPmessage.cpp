#include "hud/UI_MVPmessage.h"

#include "modes/GameMissionController.h"

bool UI_MVPmessage::isNeedToShow()
{
    const GameMissionController* const round = GameMissionController::Instance();
    return round && round->isMVP;
}

void UI_MVPmessage::OnEnabled()
{
    root->SetActive(isNeedToShow());
}

DESCRIBE(UI_MVPmessage, Component, root);
