#include "app/Preloader.h"

#include "engine/core/World.h"
#include "hud/GUIinGame2.h"
#include "modes/GameMissionController.h"

Preloader& Preloader::preloader()
{
    return FirstUse(_preloader, "Preloader");
}

void Preloader::LoadScene(std::string_view level, GameMissionController* round, bool, bool, std::string_view)
{
    Owner().SetActive(true);
    World::Load(level, /*additive*/ round != nullptr);
}

void Preloader::HidePreloader()
{
    if (Owner().IsActive())
        StartRoutine(HideEffect());
}

Routine Preloader::HideEffect()
{
    co_yield NextFrame();
    if (GameMissionController* round = GameMissionController::Instance())
    {
        round->InitTutorial();
        if (Driver* driver = round->Me())
            driver->readyForStart = true;
        if (GUIinGame2::instance && !round->IsDeliveryWay())
            GUIinGame2::instance->isEnabledControl = true;
    }
    Owner().SetActive(false);
}

void Preloader::LoadBoxhold()
{
    if (GameMissionController* round = GameMissionController::Instance())
        round->EndGame(true);
    preloader().LoadScene("scene_UI_template", nullptr);
}

DESCRIBE(Preloader, Component);
