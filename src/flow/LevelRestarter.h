#pragma once
#include "engine/core/Component.h"

class GameMissionController;
class Scene;

// Restarts a level by way of an empty scene, so that nothing of the old one is left.
class LevelRestarter : public Component
{
public:
    void Launch(GameMissionController& gmc);

private:
    void OnSceneLoaded(Scene& scene, bool additive);
};
