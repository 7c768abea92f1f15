#pragma once
#include "engine/core/Component.h"
#include "profile/PlayerScriptCariera.h"

class GameMissionController;
class Scene;

// Another way into the game, for a scene of its own: straight to the lesson that is open, or into the garage.
class GamePreloaderTest : public Component
{
public:
    // Into that round, past all menus. Who ends it has done the lesson.
    static void LoadAliveScene(const GameMissionController& missionController, PlayerScriptCariera::Tutorials tutr);

private:
    void OnStarted() override;
    Routine Begin();
};

// Goes when the game begins anew.
class multiplayerPreloaderKiller : public Component
{
    void OnCreated() override;
    void OnSceneLoaded(Scene& scene, bool additive);
};
