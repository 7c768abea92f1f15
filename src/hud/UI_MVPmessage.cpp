#include "hud/UI_MVPmessage.h"

#include "modes/GameMissionController.h"

void UI_MVPmessage::OnEnabled()
{
    const GameMissionController* round = GameMissionController::Instance();
    root->SetActive(round && round->isMVP);
}

DESCRIBE(UI_MVPmessage, Component, root);
