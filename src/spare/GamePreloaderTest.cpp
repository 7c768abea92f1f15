#include "spare/GamePreloaderTest.h"

#include "app/AudioSystemManager.h"
#include "app/PluginsManager.h"
#include "app/Screens.h"
#include "engine/core/World.h"
#include "engine/sound/Mixer.h"
#include "flow/GameCacher.h"
#include "flow/Preloader.h"
#include "flow/TutorialFlow.h"
#include "flow/UI_Loader.h"
#include "garage/BoxholdWindowTimer.h"
#include "garage/DromvexShopController.h"
#include "garage/UI_SettingsPanel.h"
#include "modes/GameMissionController.h"

static constexpr const char* FirstScene = "scene_Logo";

void GamePreloaderTest::OnStarted()
{
    StartRoutine(Begin());
}

Routine GamePreloaderTest::Begin()
{
    GameCacher::ResolutionCalc();
    Mixer::MoveTo("mute", 0);
    co_yield NextFrame();
    UI_Loader::LoadUndeadUIs();
    while (!BoxholdUI::BoxholdWindowTimer::instance)
        co_yield NextFrame();
    PluginsManager::instance();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::inGame);
    TutorialFlow::Continue();
}

void GamePreloaderTest::LoadAliveScene(const GameMissionController& missionController,
                                       PlayerScriptCariera::Tutorials tutr)
{
    AudioSystemManager::InitAudio();
    UI_SettingsPanel::ApplyAudioSettings();
    AudioSystemManager::musicManager->PlayShopMusic();
    AudioSystemManager::musicManager->MuteInGame(true);
    Boxhold::DromvexShopController::LoadAliveScene(missionController, tutr);
    World::Unload(FirstScene);
}

void multiplayerPreloaderKiller::OnCreated()
{
    World::onSceneLoaded.Add(this, &multiplayerPreloaderKiller::OnSceneLoaded);
}

void multiplayerPreloaderKiller::OnSceneLoaded(Scene& scene, bool additive)
{
    if (!additive && scene.Name() == FirstScene)
        Owner().Destroy();
}

void SceneRestarter::OnCreated()
{
    if (Screens::IsGarageShown())
    {
        if (Object* camera = World::Find("Main Camera"))
            camera->Destroy();
    }
    else if (!GameMissionController::Instance())
        return Preloader::LoadBoxhold();
    Owner().Destroy(*this);
}

DESCRIBE(GamePreloaderTest, Component);
DESCRIBE(multiplayerPreloaderKiller, Component);
DESCRIBE(SceneRestarter, Component);
