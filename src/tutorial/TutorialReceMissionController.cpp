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
#include "tutorial/LessonScreen.h"
#include "tutorial/PauseTutorialSystem.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

static constexpr int WrongWay = 2; // checkpoints before the next one

void TutorialReceMissionController::Launch(std::string_view splash)
{
    TutorialReceMissionController& round = Copy(Template<TutorialReceMissionController>("TutorialRace"));
    World::onSceneLoaded.Add(&round, &TutorialReceMissionController::OnSceneLoaded);
    Preloader::LoadSceneWithSprite(round.levelName, splash);
}

void TutorialReceMissionController::OnSceneLoaded(Scene& scene, bool)
{
    if (scene.Name() == levelName)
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
    light = Copy(Template("LitCheckpoint"));
    wrongLight = Copy(Template("WrongCheckpoint"));
    HighlightNextCps(0);
    Copy(Template("RaceSet")); // its arrow lies on the road ahead
    co_yield NextFrame();

    Preloader::HidePreloaderStatic();
    UI_InGameUIs::instance().blackLines->HidePanels(false);
    while (!driver.readyForStart)
        co_yield NextFrame();
    co_yield Seconds(1);
    screen->ShowTopMessage("ID_curve_training");
    pauseControler->StartPause();
    for (float t = 0; t < 2; t += Clock::UnscaledFrameTime())
        co_yield NextFrame();
    co_yield pauseControler->StartRoutine(pauseControler->WaitForTap());
    pauseControler->EndPause();
    gameState = GameState::Play;
    AudioSystemManager::musicManager->PlayInGameMusic();
}

// ----------------------------------------------------------------------------------------------------------- the lap
static const std::vector<Ref<RaceCheckpoint>>& Checkpoints()
{
    return MapInfo::instance()->checkPoints;
}

static int Before(int position, int count)
{
    return position - count + (position < count ? Checkpoints().back()->racePosition : 0);
}

void TutorialReceMissionController::HighlightNextCps(int position)
{
    wrongLight->SetActive(position > 0); // nobody has come from anywhere yet
    for (const auto& [lit, where] : {std::pair(light, position), {wrongLight, Before(position, WrongWay)}})
        for (const Ref<RaceCheckpoint>& checkpoint : Checkpoints())
            if (checkpoint->racePosition == where)
                lit->SetPose(checkpoint->position(), checkpoint->Owner().Rotation());
}

void TutorialReceMissionController::CarEnterCheckpoint(CarScript&, const RaceCheckpoint& checkpoint)
{
    if (gameState != GameState::Play)
        return;
    const int finishLine = Checkpoints().back()->racePosition, now = checkpoint.racePosition;
    Driver& driver = *Me();
    const int expected = (Checkpoints()[std::size_t(driver.lastCheckpoint)]->racePosition + 1) % (finishLine + 1);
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
    if (now == finishLine)
    {
        StartRoutine(EndLap());
        return;
    }
    if (now == 0)
        driver.laps = 0;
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

// -------------------------------------------------------------------------------------------------------- the applause
Routine TutorialReceMissionController::EndLap()
{
    light->SetActive(false);
    wrongLight->SetActive(false);
    gameState = GameState::EndGame;
    PlayerReciveAI();
    co_yield screen->StartRoutine(screen->Applaud(PlayerScriptCariera::Tutorials::EmptyRace));
    DestroyGMC();
}

DESCRIBE(TutorialReceMissionController, GameMissionController);
