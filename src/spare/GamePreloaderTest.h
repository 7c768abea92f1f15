#pragma once
#include "engine/core/Component.h"
#include "profile/PlayerScriptCariera.h"

class GameMissionController;
class Scene;

// Alternative start of the game: loads the current lesson or the garage at once.
class GamePreloaderTest : public Component
{
public:
    // Starts a round without any menu. Finishing the round completes the lesson `tutr`.
    static void LoadAliveScene(const GameMissionController& missionController, PlayerScriptCariera::Tutorials tutr);

private:
    void OnStarted() override;
    Routine Begin();
};

// Destroys its object when the game starts again.
class multiplayerPreloaderKiller : public Component
{
    void OnCreated() override;
    void OnSceneLoaded(Scene& scene, bool additive);
};

// For levels: returns to the garage if the level was loaded without a round.
class SceneRestarter : public Component
{
    void OnCreated() override;
};
