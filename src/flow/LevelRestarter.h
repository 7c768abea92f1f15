#pragma once
#include "engine/core/Component.h"

class GameMissionController;
class Scene;

// Starts a level anew on empty ground, so that nothing of the old one is left.
class LevelRestarter : public Component
{
public:
    void Launch(GameMissionController& gmc);

private:
    void OnSceneLoaded(Scene& scene, bool additive);
};

// In a level: one that was opened without a round leads into the garage.
class SceneRestarter : public Component // placed by nobody
{
    void OnCreated() override;
};
