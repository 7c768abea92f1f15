#include "hud/UI_TrashBallFinishScreen.h"

#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "hud/ResultTable.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "multiplayer/MultiplayerController.h"
#include "profile/Neighbours.h"

void UI_TrashBallFinishScreen::InitThis()
{
    animatedRoot->SetActive(false);
    UI_InGameUIs::instance().BeginResults(Owner());
    StartRoutine(ShowPlace());
}

Routine UI_TrashBallFinishScreen::ShowPlace()
{
    if (MultiplayerController::isGlobalMultiplayerMode())
        co_yield Seconds(1);
    Neighbours::PreloadBoxes();
    co_yield Seconds(0.5f);
    const int place = GameMissionController::Instance()->GetMyFinishPosition();
    std::string_view words = Texts::Get("ID_sh2_PosResult");
    words.remove_suffix(1); // the colon
    message->SetText(words);
    positionValue->SetText(Join(place + 1));
    positionValue->color = ResultTable::PlaceColor(place);
    animatedRoot->SetActive(true);
    co_yield Seconds(4);
    Owner().SetActive(false);
    if (const GameMissionController* round = GameMissionController::Instance())
        UI_InGameUIs::instance().ShowResults(round->ResultWindow());
}

DESCRIBE(UI_TrashBallFinishScreen, Component, message, positionValue, animatedRoot);
