// The course of a round, from loading its level to its end.
#include "modes/GameMissionController.h"

#include "ai/AI_Generator.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/LaunchOptions.h"
#include "app/Screens.h"
#include "combat/BoosterManager.h"
#include "combat/FirePowerUps.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpsManager.h"
#include "engine/app/Screen.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/physics/Physics.h"
#include "framework/EngineLoop.h"
#include "modes/MapInfo.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RoundHud.h"
#include "modes/TrafficLight.h"
#include "modes/WayFlyer.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "profile/StatSystem.h"
#include "protocol/GameConfig.h"
#include "round/OnlineRound.h"
#include "round/Participants.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

GameMissionController::GameMissionController() = default;
GameMissionController::~GameMissionController() = default;

void GameMissionController::OnCreated()
{
    instance = this;
    RoundView::Begin(*this, *this);
    Participants::Begin(players, *this);
    Owner().MakePersistent();
    World::onSceneLoaded.Add(this, &GameMissionController::OnLevelFinishedLoading);
    if (OnlineRound::Now())
        gameTime.Enable();
    if (const QuickRaceMap* map = mapData())
    {
        rewardMoney = map->rewardMoney, rewardXP = map->rewardXP;
        SetLineUp(AI_Generator::ForQuickRace(GameType()));
    }
}

const GameMissionController* GameMissionController::GetQuickRace(std::string_view name, std::string_view postfix)
{
    const Object* map = FindTemplate(Join(name, postfix));
    if (!map && !postfix.empty()) // servers may use another name for the alternative environment
        for (const QuickRaceMap& other : MapsHolderData::instance().quickRaceMaps)
            if (!map && other.levelName == name && !other.postFix.empty())
                map = FindTemplate(Join(name, other.postFix));
    const GameMissionController* round = map ? map->Get<GameMissionController>() : nullptr;
    if (!round)
        LogError("Can't find level With Name: ", name);
    return round;
}

// ------------------------------------------------------------------------------------------------------------- loading
int GameMissionController::cupIndex() const
{
    return settings ? settings->lobbyCup : -1;
}

int GameMissionController::contractIndex() const
{
    return settings ? settings->lobbyContract : -1;
}

int GameMissionController::subContractIndex() const
{
    return settings ? settings->lobbySubContract : -1;
}

const SubContractCondition* GameMissionController::subContractCondition() const
{
    return settings ? &settings->winCondition : nullptr;
}

int GameMissionController::GasCount() const
{
    return Constants::instance().kGasPerRace;
}

bool GameMissionController::isNeedToDisableRestart() const
{
    return true; // otherwise players could restart to avoid every defeat
}

int GameMissionController::GetLaps() const
{
    return willCustomLaps > 0 ? willCustomLaps : levelInfo ? levelInfo->laps : 0;
}

void GameMissionController::StartLoadingLevel(bool isRestart, std::string_view splash)
{
    resultPlayers.clear();
    if (settings && settings->HasOwnBots() && !isRestart)
        SetLineUp(settings->Bots());
    SetOnGame(!isNetwork); // online, leaving costs nothing before the green light
    LevelToLoad = levelName;
    const bool isAdvert = isRestart && !PlayerScript::playerScript().winSubContract && !isNetwork;
    RoundHud::LoadLevel(*this, isAdvert, splash);
}

void GameMissionController::OnLevelFinishedLoading(Scene& scene, bool)
{
    if (scene.Name() != LevelToLoad) // the garage, or the empty scene of a restart
        return;
    if (cupIndex() >= 0)
        PlayerScript::playerScript().CarrierVisited(cupIndex(), contractIndex(), subContractIndex());
    OnLevelWasLoadedAction();
    StartRoutine(OnLevelLoadedRoutine());
}

Routine GameMissionController::OnLevelLoadedRoutine()
{
    const Ref<CameraCar> camera = FindCamera();
    environmentSetting = camera ? InitEnviromentSettings(environmentPrefab.Get(), *camera) : nullptr;
    environmentInits = true;
    co_yield EndOfFrame(); // lets all objects of the level start
    if (environmentSetting)
    {
        for (int i = 0; i < 3; ++i) // lets the parts of the environment register
            co_yield NextFrame();
        LogInfo("environmentSetting.Init()");
        co_yield environmentSetting->StartRoutine(environmentSetting->Init());
    }

    if (!MapInfo::instance() && levelInfo)
        Copy(*levelInfo);
    MapInfo* const map = MapInfo::instance();
    if (!map)
    {
        LogError("scenes/", levelName, ".txt has no MapInfo; add it after the Level, on the same line");
        EndGame(/*withDisconection*/ true);
        RoundHud::LeaveLostRound(/*noServer*/ false);
        co_return;
    }
    map->mainCamera = camera;
    RoundHud::Make(*map);
    if (Screens::IsGarageShown()) // the player has left in the meantime
        co_return;
    LogInfo("<color=red>Check Multiplayer ", bool(OnlineRound::Now()), "</color>");
    if (OnlineRound* online = OnlineRound::Now())
    {
        online->AfterLevelLoad();
        co_return;
    }

    CompileLevel();
    RegisterBots();
    StartGame();
    PlayerScript::playerScript().PlayGameWithBots();
    RoundHud::CarReborn();
}

EnvironmentSetting* GameMissionController::InitEnviromentSettings(const Object* prefab, CameraCar& camera)
{
    if (!prefab)
        return nullptr;
    Object& placed = Copy(*prefab, camera.Owner().Children().front());
    placed.SetLocalPosition({0, 0, 0});
    placed.SetLocalRotation(NoTurn);
    EnvironmentSetting& setting = *placed.Get<EnvironmentSetting>();
    setting.mapCamera = camera.Owner().GetBelow<ColorGrading>();
    if (MapInfo* map = MapInfo::instance(); map && setting.weather)
    {
        map->weatherObject = setting.weather;
        map->UpdateQualitySettings();
    }
    return &setting;
}

std::string_view GameMissionController::LevelVariant() const
{
    return environmentPrefab ? std::string_view(environmentPrefab->Get<EnvironmentSetting>()->recipe) : "";
}

const Object* GameMissionController::LightBeam() const
{
    return environmentSetting && environmentSetting->LigtBeam ? environmentSetting->LigtBeam.Get()
                                                              : RoundView::LightBeam();
}

const Object* GameMissionController::ShadowQuad() const
{
    return environmentSetting && environmentSetting->Quad ? environmentSetting->Quad.Get() : RoundView::ShadowQuad();
}

const Object& GameMissionController::Barrel() const
{
    return barrelObject ? *barrelObject : RoundView::Barrel();
}

// Returns the level's follow camera. If there is none, creates one from the template in levelInfo, or else in the
// Library.
CameraCar* GameMissionController::FindCamera()
{
    if (CameraCar* camera = World::FindOne<CameraCar>())
        return camera;
    const Object* prefab = levelInfo ? levelInfo->mainCameraPrefab.Get() : nullptr;
    if (!prefab)
        prefab = FindTemplate(Library::instance().mainCameraPrefab);
    return prefab ? Copy(*prefab).GetBelow<CameraCar>() : nullptr;
}

void GameMissionController::CompileLevel()
{
    Physics::NewWorld();     // in a used world, the same seed would lead to a different round
    ObjectCache::instance(); // creates all pooled objects before the cars drive
}

// --------------------------------------------------------------------------------------------------------- briefing
void GameMissionController::ReadyForStart(int index)
{
    if (Driver* driver = Player(index))
        driver->readyForStart = true;
}

bool GameMissionController::AllReady() const
{
    return std::ranges::all_of(players, [](const auto& driver) { return driver->isAI || driver->readyForStart; });
}

void GameMissionController::StartGame()
{
    PlayerScript& player = PlayerScript::playerScript();
    player.winSubContractFirstTime = false;
    --player.data.racesBeforeSpecialInApp;
    rateInStart = player.GetRate();
    isRewarded = wasQRBotLosses = isCompleteContractAtFinish = false;
    trophiesGet = 0;
    RememberStars();

    if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
    {
        audio->StopMusic();
        audio->MuteInGame(false); // unmutes engines and traffic light
    }
    RoundHud::ShowRound(*this);
    Library::instance().UnloadLibrary();
    Clock::SetScale(1);
    RoundHud::HidePowerUpTimer();
    RoundHud::ShowAbilityButtons(false);

    gameState = GameState::Briffing;
    for (std::size_t i = 0; i < players.size(); ++i)
        SpawnCar(int(i), false);
    if (gameTime.Value() <= 0)
        gameTime.SetValue(Constants::instance().DeathMatch_RoundTime);
}

void GameMissionController::InitWayFlyer(const std::vector<Vector3>& placesToSee, float pace)
{
    MapInfo* map = MapInfo::instance();
    if (!map || !map->mainCamera)
        return;
    map->mainCamera->SetOn(false);
    wfa = map->mainCamera->Owner().Add<WayFlyerAnimate>();
    wfa->SetPath(placesToSee);
    wfa->pace = pace;
    RoundHud::ShowMap(false);
}

void GameMissionController::PreFirstTap()
{
    if (!wfa)
        return FirstTap();
    CameraCar& camera = *MapInfo::instance()->mainCamera;
    wfa->Owner().Destroy(*wfa);
    camera.isInstantAvoidSphere = true;
    camera.UpdateAvoidSpheres();
    camera.UpdateFocus();
    camera.UpdateCameraPosition();
    if (WayFlyerController* flight = WayFlyerController::current.Get())
        return flight->FinalFly(camera); // calls FirstTap at its end

    camera.ResetPosiotion(); // without a transition, which would rush past everything in between
    FirstTap();
    WayFlyerController::TakeBack(camera);
}

void GameMissionController::FirstTap()
{
    if (wfa)
        return PreFirstTap();
    const bool online = OnlineRound::Now();
    if (!isWaitForTapBriffing || (online && !AllReadyForHide()))
        return;
    GetReadyForGameActions();
    RoundHud::LeaveBriefing();
    BoosterManager::CheckBoostersNow();
    if (Driver* driver = Me(); driver && BoosterManager::IsBoosterEnabled(BoosterType::reload))
        for (const auto& powerUp : driver->powerups->powerups)
            powerUp->boosterBonus = BoosterManager::GetBoosterValue(BoosterType::reload);
    if (!online) // online, the server ends the wait
        isWaitForTapBriffing = false;
}

// Shows the comic that explains a mode: only the first time, and never online.
void GameMissionController::ShowFirstTime(PlayerScriptCariera::Tutorials lesson, std::string_view comics)
{
    if (OnlineRound::Now())
        return;
    PlayerScript& player = PlayerScript::playerScript();
    const Object* prefab = FindTemplate(comics);
    if (prefab && !launchOptions.drive && !player.cariera.CheckTutorial(lesson))
    {
        Copy(*prefab);
        RoundHud::DisableTapToStart();
        player.cariera.CompleateTutorial(lesson);
    }
    player.Save();
}

void GameMissionController::CountDown()
{
    isGameCounterStarted = !isTutorial;
    if (HasTrafficLight() && !trafficLight && MapInfo::instance() && MapInfo::instance()->mainCamera)
        trafficLight = TrafficLight::CreateTrafficLight(MapInfo::instance()->mainCamera->Owner());

    const int before = Truncate(briffingTime);
    briffingTime -= Clock::FrameTime();
    if (OnlineRound::Now() && _localGamePlayTime == 0) // green light at the same time on all clients
        briffingTime = -ServerTimeToGameTime(std::int64_t(Vek::SharedTime()));
    if (const int now = Truncate(briffingTime); now != before)
    {
        if (trafficLight)
            trafficLight->SetTick(now + 1);
        else if (now + 1 <= 3)
        {
            RoundHud::ShowCounter(now + 1);
            PlaySoundForPlayer(Join("count_", now + 1).c_str());
        }
    }
    if (briffingTime > 0)
        return;
    if (!trafficLight)
        PlaySoundForPlayer("count_go");
    Play();
}

void GameMissionController::Play()
{
    if (trafficLight)
        trafficLight->StartRoutine(trafficLight->DestroyTrafficLight());
    RoundHud::HideCounter();
    gameState = GameState::Play;
    if (isNetwork)
        SetOnGame(true);
    if (_localGamePlayTime < 1) // not for further kick-offs
    {
        StatSystem::AddValue(1, StatisticKeys::Starts);
        if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
            audio->PlayInGameMusic();
    }
    if (!waitPU.IsRunning())
        waitPU = StartRoutine(WaitPowerUps());
    OnStartGame();
}

void GameMissionController::OnStartGame()
{
    maxGameTime = gameTime.Value();
}

Routine GameMissionController::WaitPowerUps()
{
    if (!isTutorial && WeaponsWaitAtStart())
        for (int seconds = 5; seconds > 0; --seconds)
        {
            RoundHud::ShowPowerUpTimer(seconds);
            co_yield Seconds(1);
        }
    OnFinishStartWaitPowerUps();
}

void GameMissionController::OnFinishStartWaitPowerUps()
{
    RoundHud::HidePowerUpTimer();
    RoundHud::ShowAbilityButtons(true);
    for (const auto& driver : players)
        for (const auto& powerUp : driver->powerups->powerups)
            powerUp->DropReload();
}

// ------------------------------------------------------------------------------------------------------------- play
void GameMissionController::OnFrame()
{
    const Driver* driver = Me();
    // Checked in each frame, because the focus can be lost before the HUD is ready to pause.
    if (!Screen::hasFocus && CanBePaused())
        RoundHud::Pause();
    if (gameState == GameState::Briffing && driver && driver->readyForStart && !isWaitForTapBriffing)
    {
        CountDown();
        if (gameState == GameState::Play)
            return;
    }

    if (gameState == GameState::Play)
    {
        if (timeControl)
        {
            // FrameTime is already scaled. Scaling it again almost stops the clock in slow motion.
            gameTime.SetValue(std::max(0.f, gameTime.Value() - Clock::FrameTime() * Clock::Scale()));
            if (IsEndOfGameCondition())
                gameState = GameState::EndGame;
        }
        _localGamePlayTime += Clock::FrameTime();
        for (const auto& player : players)
            player->powerups->Update();
    }
    else if (gameState == GameState::Briffing && driver)
        driver->powerups->UpdateButtonsFillState();
    else if (gameState == GameState::EndGame)
        for (const auto& player : players)
            if (PowerUpsManager::PowerUp& gun = *player->powerups->powerups[std::size_t(PowerUpType::Fire)];
                gun.waitEnd)
                gun.ActionBreak(); // otherwise its barrels would keep spinning behind the results

    if (gameState == GameState::Play && timeControl)
        gameTime.StartSync();
    else
        gameTime.StopSync();
}

bool GameMissionController::CarsDrive() const
{
    return gameState == GameState::Play || gameState == GameState::EndGame ||
           (gameState == GameState::Briffing && BriffingDrive());
}

bool GameMissionController::IsEndOfGameCondition() const
{
    return gameTime.Value() <= 0;
}

float GameMissionController::gamePlayeTime() const
{
    if (!OnlineRound::Now())
        return _localGamePlayTime;
    return gameState == GameState::Play ? ServerTimeToGameTime(std::int64_t(Vek::SharedTime())) : 0;
}

void GameMissionController::SetDuration(int duration)
{
    constexpr std::array names = {"quickGame", "mediumGame", "longGame"};
    const auto chosen = std::size_t(std::clamp(duration, 0, 2));
    LogInfo("SetDuration ", names[chosen]);
    gameTime.SetValue(float(Dromvex::Gameplay::GameConfig::Round::Minutes[chosen]) * 60);
}

void GameMissionController::CarActivateAnility(int slot, int participant)
{
    if (gameState != GameState::Play || participant < 0 || participant >= int(players.size()))
        return;
    Driver& driver = *players[std::size_t(participant)];
    CarScript* car = driver.currentCar.Get();
    if (!car || car->isDestroyed)
        return;
    PowerUpsManager::PowerUp& powerUp = *driver.powerups->powerups.at(std::size_t(slot));
    const std::string use = powerUp.TryFire(*car);
    if (use == PowerUpsManager::kUnavaible)
        return;
    if (OnlineRound* online = OnlineRound::Now(); online && !dynamic_cast<PowerUpsManager::GatlingGun*>(&powerUp))
        online->SendPowerUpUse(*car, slot, {use}); // the gatling gun sends its own volleys
    powerUp.Action(*car, use);
    if (slot == int(PowerUpType::Buff) && participant == me)
        MissionManager::instance().AddEventAction(MissionManager::kUseBuff, 1);
}

bool GameMissionController::isPreloder()
{
    return Screens::isPreloaderShowed();
}

bool GameMissionController::CanBePaused() const
{
    return (gameState == GameState::Briffing || gameState == GameState::Play) && !IsDriverFinished(me);
}

void GameMissionController::OnPaused(bool)
{
    if (!OnlineRound::Now() && CanBePaused())
        RoundHud::Pause();
}

void GameMissionController::OnQuit()
{
    PayIfOver();
    PlayerScript::playerScript().SaveNow(); // the profile may already have been saved without the payment
}

// ----------------------------------------------------------------------------------------------------------------- end
void GameMissionController::ShowEndWindow()
{
    RoundHud::Hide();
}

std::map<std::string, std::string> GameMissionController::GetReplayMetadata() const
{
    return {{"kills", Join(Me()->LvlKill)}, {"customTitle", CustomReplayHeader()}};
}

void GameMissionController::EndGame(bool)
{
    LogInfo("End Game");
    gameState = GameState::Briffing;
    DestroyGMC();
}

void GameMissionController::DestroyCars()
{
    for (const auto& driver : players)
        if (driver->currentCar)
            driver->currentCar->Owner().Destroy();
}

void GameMissionController::DestroyGMC()
{
    LogInfo(" --------------- \nDestroyGMC\n --------------- ");
    PayIfOver();
    if (OnlineRound* online = OnlineRound::Now())
        online->CloseConnection();
    RoundHud::CloseWindows();
    BoosterManager::BoosterConsumed(); // even if the player left the round
    DestroyCars();
    Owner().Destroy();
}

void GameMissionController::OnRestartActions()
{
    RoundHud::CloseWindows();
    BoosterManager::BoosterConsumed(); // each round uses up a new booster
    PlayerScript& player = PlayerScript::playerScript();
    player.winSubContract = player.winSubContractFirstTime = false;
    StopRoutines();
    UnregisterBots();
    DestroyCars();
    ClearScores();
    players.clear();
    resultPlayers.clear();
    networkLost.clear();
    isGameCounterStarted = false;
    gameTime.SetValue(0);
    gameState = GameState::Loading;
    MissionManager::instance().ClearContractSaves();
}

void GameMissionController::ClearScores()
{
    for (const auto& driver : players)
        driver->ClearRaceStats();
    _localGamePlayTime = 0;
    isWaitForTapBriffing = true;
    briffingTime = kBriffingTimeNormal;
}

void GameMissionController::RestartLevel()
{
    OnRestartActions();
    RoundHud::ShowAbilityButtons(false);
    RoundHud::HidePowerUpTimer();
    if (World::IsLoaded(levelName))
        World::Unload(levelName);
    StartLoadingLevel(true);
}

DESCRIBE_RECORD(RoundMap::Rule, icon, text);
DESCRIBE(GameMissionController, Component, levelName, env, environmentPrefab, levelInfo, barrelObject, rules, stake,
         rewardMoney, rewardXP, isTutorial, isNetwork, timeControl);
