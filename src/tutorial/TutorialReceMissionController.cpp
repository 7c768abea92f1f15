#include "tutorial/TutorialReceMissionController.h"

#include "app/AudioSystemManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "flow/Preloader.h"
#include "hud/GUIinGame2.h"
#include "hud/UI_InGameBlackLines.h"
#include "hud/UI_InGameUIs.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "modes/RoundHud.h"
#include "profile/PlayerScript.h"
#include "tutorial/CheckpointHighlightSystem.h"
#include "tutorial/LessonScreen.h"
#include "tutorial/PauseTutorialSystem.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

using CheckpointType = CheckpointHighlightSystem::CheckpointType;

static constexpr int WrongWay = 2; // reaching the checkpoint this far before the next one counts as the wrong way

void TutorialReceMissionController::Launch(std::string_view splash)
{
    TutorialReceMissionController& round = Copy(Template<TutorialReceMissionController>("TutorialRace"));
    round.levelName = round.tutorialSceneName;
    World::onSceneLoaded.Add(&round, &TutorialReceMissionController::OnSceneLoaded);
    Preloader::LoadSceneWithSprite(round.tutorialSceneName, splash);
}

void TutorialReceMissionController::OnSceneLoaded(Scene& scene, bool)
{
    if (scene.Name() == tutorialSceneName)
        StartRoutine(Begin());
}

Routine TutorialReceMissionController::Begin()
{
    World::onSceneLoaded.RemoveAll(this);
    AudioSystemManager::InitAudio();
    AudioSystemManager::musicManager->MuteInGame(false);
    CompileLevel();
    CameraCar& camera = *Copy(Template("CarCamera")).Get<CameraCar>();
    MapInfo::instance()->mainCamera = camera;
    pauseControler = Owner().Get<PauseTutorialSystem>();
    pauseControler->SetCamera(camera.Owner());
    screen = LessonScreen::Place();
    screen->ResetUIpos();
    Driver& driver = ClientDriverRegistration(Driver::CreateDriver(/*truck=*/false));
    SpawnCar(me, false);
    driver.laps = -1;
    driver.lastCheckpoint = int(MapInfo::instance()->checkPoints.size()) - 1;
    Copy(*checkBoxShowerPrefab);
    Copy(*checkBoxWrongWayShowerPrefab);
    CheckpointHighlightSystem::LightCPs(GetNextCPs(0), CheckpointType::next);
    Copy(Template("RaceSet")); // with the arrow on the road ahead
    co_yield NextFrame();

    Preloader::HidePreloaderStatic();
    UI_InGameUIs::instance().blackLines->HidePanels(false);
    while (!driver.readyForStart)
        co_yield NextFrame();
    co_yield Seconds(3); // time to look at the road
    screen->ShowTopMessage("ID_curve_training");
    pauseControler->StartPause();
    for (float t = 0; t < 2; t += Clock::UnscaledFrameTime())
        co_yield NextFrame();
    co_yield pauseControler->StartRoutine(pauseControler->WaitForTap());
    pauseControler->EndPause();
    gameState = GameState::Play;
    AudioSystemManager::musicManager->PlayInGameMusic();
}

// ----------------------------------------------------------------------------------------------------------------- lap
static const std::vector<Ref<RaceCheckpoint>>& Checkpoints()
{
    return MapInfo::instance()->checkPoints;
}

static int maxCheckpointIndex() // the finish
{
    return Checkpoints().back()->racePosition;
}

static int Before(int position, int count)
{
    return position - count + (position < count ? maxCheckpointIndex() : 0);
}

std::vector<Ref<RaceCheckpoint>> TutorialReceMissionController::GetNextCPs(int position)
{
    std::vector<Ref<RaceCheckpoint>> there;
    std::ranges::copy_if(Checkpoints(), std::back_inserter(there),
                         [=](const Ref<RaceCheckpoint>& one) { return one->racePosition == position; });
    return there;
}

void TutorialReceMissionController::HighlightNextCps(int position)
{
    CheckpointHighlightSystem::LightCPs(GetNextCPs(position), CheckpointType::next);
    CheckpointHighlightSystem::LightCPs(GetNextCPs(Before(position, WrongWay)), CheckpointType::wrongWay);
}

void TutorialReceMissionController::CarEnterCheckpoint(CarScript&, const RaceCheckpoint& checkpoint)
{
    if (gameState != GameState::Play)
        return;
    const int now = checkpoint.racePosition;
    Driver& driver = *Me();
    const int expected =
        (Checkpoints()[std::size_t(driver.lastCheckpoint)]->racePosition + 1) % (maxCheckpointIndex() + 1);
    const int wrong = Before(expected, WrongWay), lost = Before(wrong, 1);
    if (now == lost)
    {
        const Object& last = Checkpoints()[std::size_t(driver.lastCheckpoint)]->Owner();
        return RebornExistedCar(me, last.Position() + Up, last.Rotation(), false);
    }
    if (now == wrong)
        return RoundHud::ShowWrongWay();
    if (now != expected)
        return;

    driver.lastCheckpoint = MapInfo::instance()->GetCheckpointIndex(&checkpoint);
    screen->Done();
    if (now == maxCheckpointIndex())
    {
        StartRoutine(EndLap());
        return;
    }
    if (now == 0)
        ++driver.laps;
    if (!std::exchange(isTxtChanged, true))
        screen->ShowTopMessage("ID_tutor_checkpoints");
    HighlightNextCps(now + 1);
}

const Object& TutorialReceMissionController::GetRespawnForPlayer(int index)
{
    const int last = Me()->lastCheckpoint;
    return Me()->laps < 0 || last < 0 ? GameMissionController::GetRespawnForPlayer(index)
                                      : Checkpoints()[std::size_t(last)]->Owner();
}

// -------------------------------------------------------------------------------------------------------------- finish
Routine TutorialReceMissionController::EndLap()
{
    screen->HideTopMessage();
    for (const CheckpointType type : {CheckpointType::next, CheckpointType::wrongWay})
        CheckpointHighlightSystem::LightCPs({}, type);
    gameState = GameState::EndGame;
    PlayerReciveAI();
    co_yield screen->StartRoutine(screen->Applaud(PlayerScriptCariera::Tutorials::EmptyRace));
    DestroyGMC();
}

DESCRIBE(TutorialReceMissionController, GameMissionController, tutorialSceneName, checkBoxShowerPrefab,
         checkBoxWrongWayShowerPrefab);
