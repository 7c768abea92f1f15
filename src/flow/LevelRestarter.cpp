#include "flow/LevelRestarter.h"

#include "ai/AI_Generator.h"
#include "engine/core/World.h"
#include "flow/Preloader.h"
#include "modes/GameMissionController.h"

void LevelRestarter::Launch(GameMissionController& gmc)
{
    gmc.SetLineUp(AI_Generator::ForQuickRace(gmc.GameType())); // adapts to the last result
    World::onSceneLoaded.Add(this, &LevelRestarter::OnSceneLoaded);
    Preloader::preloader().DropMap();
    Preloader::LoadScene(Preloader::kEmptyScene);
}

void LevelRestarter::OnSceneLoaded(Scene& scene, bool)
{
    if (scene.Name() != Preloader::kEmptyScene)
        return;
    World::onSceneLoaded.RemoveAll(this);
    if (GameMissionController* round = GameMissionController::Instance())
        round->RestartLevel();
    Owner().Destroy(*this);
}

DESCRIBE(LevelRestarter, Component);
