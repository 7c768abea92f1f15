#include "devtools/Autoplay.h"

#include "app/Screens.h"
#include "engine/core/World.h"
#include "flow/UI_GlobalMultiplayerMode.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/EndGameWindow.h"
#include "hud/GUIinGame2.h"
#include "hud/RaceRewardsWindow.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/NetworkSettings.h"
#include "vehicle/CarScript.h"

using BoxholdUI::BoxholdCommands;
using BoxholdUI::BoxholdWindow;
using BoxholdUI::UI_GlobalMultiplayerMode;

namespace Dromvex::Client
{
void Autoplay::BeginIfWanted()
{
    if (!NetworkSettings::Instance().AutoPlay)
        return;
    MultiplayerApplication::Instance();
    Vek::GlobalContext::Instance().Add<Autoplay>();
}

Autoplay::Autoplay() : _update([this] { OnFrame(); })
{
    UI_SettingsPanel::SetIsAutoMoving(true);
}

void Autoplay::OnFrame()
{
    if (skipFr-- > 0)
        return;
    skipFr = 100;
    if (const char* const done = Screens::IsGarageShown() ? StepInGarage() : StepInRound())
        Vek::Log::Info(std::string("# Autoplay: ") + done);
}

const char* Autoplay::StepInGarage()
{
    if (GameMissionController::Instance())
        return "GameMissionController Active";
    if (MatchMakerManager::Instance().ActiveMatchMaker())
        return "MatchMaker Active";
    switch (BoxholdWindow::TopCommand())
    {
    case BoxholdCommands::multiplayer:
        UI_GlobalMultiplayerMode::instance->SelectMode(UI_GlobalMultiplayerMode::Race);
        return "Select battle mode";
    case BoxholdCommands::selectGame:
        UI_GlobalMultiplayerMode::instance->Open();
        return "Select multiplayer game";
    case BoxholdCommands::root:
        BoxholdWindow::Push(BoxholdCommands::selectGame);
        return "Play";
    default:
        BoxholdWindow::GoToRoot();
        return "Back in menu";
    }
}

const char* Autoplay::StepInRound()
{
    GameMissionController* const round = GameMissionController::Instance();
    if (!round)
        return nullptr;
    if (Screens::isPreloaderShowed())
        return "waiting preloaded";
    for (EndGameWindow* results : World::FindAll<EndGameWindow>())
        if (results->Owner().IsActive())
        {
            results->Next();
            return "To rewards";
        }
    if (RaceRewardsWindow& rewards = *UI_InGameUIs::instance().rewards; rewards.Owner().IsActive())
    {
        rewards.PressNext();
        return "Back to lobby";
    }
    const GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud || !hud->canvasMap || !hud->canvasMap->IsActive())
        return "Wait other players";
    if (const CarScript* car = round->MyCar(); car && !car->myAi)
    {
        GameMissionController::PlayerReciveAI();
        return "Add AI to car";
    }
    if (round->isWaitForTapBriffing)
    {
        round->FirstTap();
        return "First tap";
    }
    return "Racing";
}
}
