#include "hud/DemoAutopilot.h"

#include "ai/AI_Football.h"
#include "ai/AI_Race.h"
#include "ai/AI_TreasureHunter.h"
#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "flow/Preloader.h"
#include "flow/UI_MultiplayerMode.h"
#include "hud/GUIinGame2.h"
#include "modes/FootBallMissionController.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RaceMissionController.h"
#include "modes/TreasureHuntGameController.h"
#include "profile/PlayerScript.h"

void DemoAutopilot::StartAutopilot()
{
    if (!__instance)
    {
        Object& made = NewObject("__autopilot");
        made.MakePersistent();
        __instance = made.Add<DemoAutopilot>();
        LogInfo("Autopilot created");
    }
    using Tutorials = PlayerScriptCariera::Tutorials;
    // Skips the tutorial comics, because they pause the round until the player taps.
    for (const Tutorials comics : {Tutorials::Delivery, Tutorials::Hunt, Tutorials::Race})
        PlayerScript::playerScript().cariera.CompleateTutorial(comics);
}

void DemoAutopilot::Kill()
{
    if (!__instance)
        return;
    LogInfo("Demo Mode Kill");
    __instance->Owner().Destroy();
}

void DemoAutopilot::OnStarted()
{
    LogInfo("Start Autopilot");
    StartRoutine(Play());
}

Routine DemoAutopilot::Play()
{
    for (;;)
    {
        GameMissionController* const round = GameMissionController::Instance();
        if (round && round->MyCar() && !Screens::isPreloaderShowed())
            co_yield StartRoutine(StartGame(round));
        else if (!round && Screens::IsGarageShown() && !Screens::isPreloaderShowed())
        {
            co_yield StartRoutine(StartQR());
            while (!GameMissionController::Instance())
                co_yield NextFrame();
        }
        co_yield NextFrame();
    }
}

Routine DemoAutopilot::StartQR()
{
    co_yield Seconds(5);
    const std::vector<const GameMissionController*> rounds = UI_MultiplayerMode::GetFilteredGMC();
    Preloader::preloader().PlaySoloRace(PreloaderMapSet(*rounds.at(std::size_t(Dice::Int(0, int(rounds.size()))))));
}

// Returns null in deliveries, which the demo never starts.
static AI_Deathmatch* BotFor(GameMissionController& round)
{
    Object& place = NewObject("Demo", &round.Owner());
    if (dynamic_cast<RaceMissionController*>(&round))
        return &place.Add<AI_Race>();
    if (dynamic_cast<TreasureHuntGameController*>(&round))
        return &place.Add<AI_TreasureHunter>();
    if (dynamic_cast<FootBallMissionController*>(&round))
        return &place.Add<AI_Football>();
    return nullptr;
}

Routine DemoAutopilot::StartGame(Ref<GameMissionController> round)
{
    using State = GameMissionController::GameState;
    LogInfo("== StagtGame on Level ", round->levelName);
    constexpr double look = 5; // seconds to show the level, unless the briefing ends earlier
    const double start = Clock::Now();
    while (round && round->isWaitForTapBriffing && round->gameState != State::Pause && Clock::Now() - start < look)
        co_yield NextFrame();
    if (!round)
        co_return;
    LogInfo("Init AI ", round->levelName);
    AI_Deathmatch* const bot = BotFor(*round);
    if (!bot)
    {
        LogError("Cant't Create AI");
        while (round)
            co_yield NextFrame();
        co_return;
    }
    bot->botPlayerIndex = round->players.front().get();
    bot->InitBot();
    co_yield Seconds(1);
    LogInfo("Start Game DEMO!");
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->SetOn(false);
    if (round)
        round->FirstTap();
    while (round && round->gameState != State::EndGame)
        co_yield Seconds(2);
    co_yield Seconds(4);
    if (!round)
        co_return;
    round->EndGame(true);
    Preloader::LoadBoxhold();
    while (!Screens::IsGarageShown())
        co_yield NextFrame();
}

DESCRIBE(DemoAutopilot, Component);
