#include "flow/DemoAutopilot.h"

#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/maths/Dice.h"
#include "flow/Preloader.h"
#include "hud/GUIinGame2.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RaceMissionController.h"
#include "profile/PlayerScript.h"

void DemoAutopilot::StartAutopilot()
{
    if (!__instance)
    {
        Object& made = NewObject("__autopilot");
        made.Survive();
        __instance = made.Add<DemoAutopilot>();
        LogInfo("Autopilot created");
    }
    using Tutorials = PlayerScriptCariera::Tutorials;
    for (const Tutorials comics : {Tutorials::Delivery, Tutorials::Hunt, Tutorials::Race}) // nobody would read them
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
        if (round && round->MyCar() && !GameMissionController::isPreloder())
            co_yield StartRoutine(StartGame(round));
        else if (!round && Preloader::isInBoxhold() && !Preloader::isVisibleNow())
        {
            co_yield Seconds(5);
            StartQR();
            while (!GameMissionController::Instance())
                co_yield NextFrame();
        }
        co_yield NextFrame();
    }
}

void DemoAutopilot::StartQR()
{
    std::vector<const GameMissionController*> rounds;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.levelName != "Football_00" && !map.IsDeliveryWay() && FindTemplate(map.levelName + map.postFix))
            rounds.push_back(GameMissionController::GetQuickRace(map.levelName, map.postFix));
    Preloader::preloader().PlaySoloRace(PreloaderMapSet(*rounds.at(std::size_t(Dice::Int(0, int(rounds.size()))))));
}

Routine DemoAutopilot::StartGame(Ref<GameMissionController> round)
{
    using State = GameMissionController::GameState;
    LogInfo("== StagtGame on Level ", round->levelName);
    constexpr double look = 5; // seconds at the level; a countdown that begins by itself waits for nobody
    const double start = Clock::Now();
    while (round && round->isWaitForTapBriffing && round->gameState != State::Pause && Clock::Now() - start < look)
        co_yield NextFrame();
    if (!round)
        co_return;
    LogInfo("Init AI ", round->levelName);
    if (!round->HasRivals()) // nobody but a player drives a truck
    {
        LogError("Cant't Create AI");
        while (round)
            co_yield NextFrame();
        co_return;
    }
    RaceMissionController::PlayerReciveAI();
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
    while (!Preloader::isInBoxhold())
        co_yield NextFrame();
}

DESCRIBE(DemoAutopilot, Component);
