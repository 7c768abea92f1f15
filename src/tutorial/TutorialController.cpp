#include "tutorial/TutorialController.h"

#include "ai/AI_TutorialPlayer.h"
#include "ai/Graph.h"
#include "app/AudioSystemManager.h"
#include "combat/ObjectCache.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "flow/GameCacher.h"
#include "flow/Preloader.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "hud/UI_InGameBlackLines.h"
#include "hud/UI_InGameUIs.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "profile/Library.h"
#include "round/Participants.h"
#include "tutorial/CheckpointHighlightSystem.h"
#include "tutorial/PauseTutorialSystem.h"
#include "tutorial/TutorialStep.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"

void TutorialController::OnCreated()
{
    instance = this;
    RoundView::Begin(*this, *this);
    Participants::Begin(_players, *this);
}

void TutorialController::OnStarted()
{
    StartRoutine(Begin());
}

// --------------------------------------------------------------------------------------------------------------- level
Routine TutorialController::Begin()
{
    Clock::SetScale(1);
    AudioSystemManager::InitAudio();
    AudioSystemManager::musicManager->MuteInGame(false);
    GameCacher::ResolutionCalc();
    Physics::NewWorld(); // so that every start is the same
    ObjectCache::instance();
    RaceCheckpoint::onCarEnter.Add(this, &TutorialController::CarEnterCheckpoint);
    _pauseControler = Owner().Get<PauseTutorialSystem>();
    _pauseControler->SetCamera(cameraCar->Owner());
    graph = World::FindOne<Graph>();
    graph->InitInWayPoints();

    AddDriver(0).currentCar->onDeath.Add(this, [this](CarScript&) { StartRoutine(BringBack()); });
    _screen = LessonScreen::Place();
    GUIinGame2& gui = screen().gui();
    gui.SetPlayer(playerCar());
    gui.isEnabledControl = true;
    gui.onAbilityActivation.Add(this, &TutorialController::AbilityPressed);
    GetAbilityButton(PowerUpType::Fire).cooldown = 2;
    PowerUpsManager& powerUps = *Me()->powerups;
    powerUps.SetAbilButton(int(PowerUpType::Fire), gui.abilityButtonRocket);
    powerUps.SetAbilButton(int(PowerUpType::Drop), gui.abilityButtonMine);
    powerUps.SetAbilButton(int(PowerUpType::Buff), gui.abilityButtonNitro);
    screen().ResetUIpos();
    playerAI = playerCar().Owner().Add<AI_TutorialPlayer>();
    playerAI->Take(*Me(), graph.Get());
    EnableAI(true);
    MapInfo::instance()->mainCamera = cameraCar;
    cameraCar->target = playerCar();
    LogInfo("---- CAR ASIGNED!");
    cameraCar->InitPlayerCamera();
    co_yield NextFrame();

    Preloader::HidePreloaderStatic();
    UI_InGameUIs::instance().blackLines->HidePanels(false);
    std::vector<TutorialStep*> steps = Owner().GetAll<TutorialStep>();
    steps.erase(steps.begin(), steps.begin() + std::clamp(startStepIndex, 0, int(steps.size())));
    if (startStepIndex > 0 && !steps.empty() && steps.front()->startCheckpoint >= 0)
    {
        const Object& startPoint = checkpoints().at(std::size_t(steps.front()->startCheckpoint))->Owner();
        playerCar().Owner().SetPose(startPoint.Position() + Up, startPoint.Rotation());
        cameraCar->ResetPosiotion();
        EnableAI(false);
        EnableAI(true); // restarts the autopilot from there
    }
    for (TutorialStep* step : steps)
        co_yield step->StartRoutine(step->Launch(this));
    LogInfo("<color=green>\tEND OF TUTORIAL</color>");
}

Camera& TutorialController::inGameCamera() const
{
    return *cameraCar->Owner().GetBelow<Camera>();
}

const std::vector<Ref<RaceCheckpoint>>& TutorialController::checkpoints() const
{
    return MapInfo::instance()->checkPoints;
}

Vector3 TutorialController::Spot(std::string_view name)
{
    const Object* spot = World::Find(name);
    if (!spot)
        throw std::runtime_error(Join("the level has no place ", name));
    return spot->Position();
}

Routine TutorialController::DelayDisable(Ref<Object> go, float time)
{
    co_yield Seconds(time);
    if (go)
        go->SetActive(false);
}

// ---------------------------------------------------------------------------------------------------------------- cars
Driver& TutorialController::AddDriver(int carID)
{
    const ShopCar& model = Library::instance().GetCar(carID);
    Driver& driver = *_players.emplace_back(std::make_unique<Driver>("non"));
    driver.index = int(_players.size()) - 1;
    driver.powerups = std::make_unique<PowerUpsManager>(0, 0, 0, 0, 0, 0, driver);
    driver.customization = cust;
    ++cust.usedColor;

    CarScript& car = *Copy(*model.cachedItem(), Owner().Position(), Owner().Rotation()).Get<CarScript>();
    car.carData = &model;
    driver.currentCar = car;
    car.InstalDriver(driver);
    car.SetCarUpgrades(0, false);
    car.Owner().Get<CarCustomizer>()->SetCustomization(&model, driver.customization, 0, /*onlyWheel=*/false);
    for (const auto& powerUp : driver.powerups->powerups)
        powerUp->DropReload();
    car.SetTitle("");
    return driver;
}

void TutorialController::EnableAI(bool isEnable)
{
    PlayerInputReciver& hub = screen().inputReciver();
    playerAI->SetOn(isEnable);
    playerCar().myAi = isEnable ? playerAI.Get() : nullptr;
    hub.SetOn(!isEnable);
    if (isEnable)
        return screen().HidePanelLeft();
    screen().gui().LeftBotPanel->SetActive(true);
    playerCar().SetTargetAngle(playerCar().currentRotation());
    hub.DropHold(PlayerInputReciver::INPUT_PRIORITY_CAR);
}

CarScript& TutorialController::playerCar() const
{
    return *Me()->currentCar;
}

PowerUpsManager::PowerUp& TutorialController::GetAbilityButton(PowerUpType slot) const
{
    return *Me()->powerups->powerups.at(std::size_t(slot));
}

PauseTutorialSystem& TutorialController::pause() const
{
    return *_pauseControler;
}

CarScript* TutorialController::MyCar() const
{
    return Me() ? Me()->currentCar.Get() : nullptr;
}

Driver* TutorialController::GetDriverByCar(const CarScript* car) const
{
    const auto found = std::ranges::find_if(_players, [=](const auto& driver) { return driver->currentCar == car; });
    return car && found != _players.end() ? found->get() : nullptr;
}

Routine TutorialController::BringBack()
{
    co_yield Seconds(2);
    if (playerCar().isDestroyed)
        RespawnCar(playerCar());
}

// Respawns a stuck car: beginners might not know how to reverse from a wall, and the autopilot doesn't do it. Checks
// the position, because a car that keeps bouncing off a wall is fast at times.
void TutorialController::LookForStuck()
{
    constexpr float patience = 3.5f, away = 3; // seconds, metres
    const CarScript& car = playerCar();
    const Vector3 place = car.Owner().Position();
    if (!car.isAcceleration() || IsBraking() || Length(place - stuckAt) > away)
    {
        stuckAt = place;
        stuckFor = 0;
    }
    stuckFor += Clock::FrameTime();
    if (stuckFor > patience)
    {
        stuckFor = 0;
        RespawnCar(playerCar());
    }
}

// Respawns the player's car. Other cars stay destroyed, but are put back on their wheels if they are on their roof.
void TutorialController::RespawnCar(CarScript& car)
{
    const bool isMine = MyCar() == &car;
    if (!isMine && car.isDestroyed)
        return;
    const Object* place = &car.Owner();
    if (isMine)
        place = Me()->lastCheckpoint < 0 ? &Owner() : &checkpoints()[std::size_t(Me()->lastCheckpoint)]->Owner();
    car.HideNitroParticles();
    car.CarReborn(/*withoutInvul=*/false);
    const Comeback back = isMine && comesBack ? *comesBack : Comeback{place->Position(), place->Yaw()};
    car.NetRespawnSync(back.place + Up, Turn(back.heading, Up));
    car.DropBodyRoll();
    if (isMine)
        PlayerInputReciver::CheckCarRespawn(car, PlayerInputReciver::INPUT_PRIORITY_CAR);
}

// ---------------------------------------------------------------------------------------------- waiting for the player
void TutorialController::CarEnterCheckpoint(CarScript& car, RaceCheckpoint& checkpoint)
{
    if (MyCar() != &car)
        return;
    if (witCP == &checkpoint)
        witCP = nullptr;
    if (checkpoint.racePosition <= Me()->lastCheckpoint) // players who have driven back must not respawn there
        return;
    Me()->lastCheckpoint = checkpoint.racePosition;
    LogInfo(Me()->udid, " enter checkpoint ", checkpoint.Owner().Name());
    CheckpointHighlightSystem::LightCPs(*checkpoints()[std::size_t(checkpoint.racePosition + 1) % checkpoints().size()],
                                        CheckpointHighlightSystem::CheckpointType::next);
}

Routine TutorialController::WaitForCheckpoint(int index)
{
    witCP = checkpoints().at(std::size_t(index));
    while (witCP)
        co_yield NextFrame();
}

bool TutorialController::IsSteered() const
{
    const PlayerInputReciver& hub = screen().inputReciver();
    return hub.IsSteered() && std::abs(DeltaAngle(playerCar().currentRotation(), hub.SteeringTarget())) > 3;
}

// Turning to the given side can be the longer way. A stick that points in the right direction also counts, although the
// car then turns the shorter way.
bool TutorialController::SteersToward(float heading, bool isRight) const
{
    if (!IsSteered())
        return false;
    const PlayerInputReciver& hub = screen().inputReciver();
    const float now = playerCar().currentRotation(), wanted = hub.SteeringTarget();
    return (DeltaAngle(now, wanted) > 0) == isRight ||
           (hub.IsPointed() && std::abs(DeltaAngle(wanted, heading)) < std::abs(DeltaAngle(now, heading)));
}

bool TutorialController::IsBraking() const
{
    return screen().gui().isBack();
}

void TutorialController::AbilityPressed(int slot, int)
{
    if (!GetAbilityButton(PowerUpType(slot)).button->Owner().IsActive()) // keys can press hidden buttons, too
        return;
    ActivateAbulity(slot);
    if (awaitedSlot == slot)
        awaitedSlot = {};
}

void TutorialController::ActivateAbulity(int abilIndex)
{
    PowerUpsManager::PowerUp& powerUp = GetAbilityButton(PowerUpType(abilIndex));
    if (const std::string use = powerUp.TryFire(playerCar()); use != PowerUpsManager::kUnavaible)
        powerUp.Action(playerCar(), use);
}

Routine TutorialController::WaitForPress(PowerUpType slot)
{
    awaitedSlot = int(slot);
    while (awaitedSlot)
        co_yield NextFrame();
}

Routine TutorialController::AskFor(PowerUpType slot, std::string message)
{
    pause().StartPause();
    screen().ShowTopMessage(message);
    ShowAbilityButton(slot);
    screen().ShowArrow(GetAbilityButton(slot).button->Owner());
    co_yield StartRoutine(WaitForPress(slot));
}

void TutorialController::ShowAbilityButton(PowerUpType slot)
{
    screen().HideAbilityButtons();
    PowerUpsManager::PowerUp& powerUp = GetAbilityButton(slot);
    powerUp.delay = 0;
    powerUp.button->Owner().SetActive(true);
    powerUp.UpdateButtonFillState();
    StartRoutine(screen().ShowPowerUpButtonsAnim());
}

void TutorialController::OnFrame()
{
    for (const auto& driver : _players)
        driver->powerups->Update();
    if (_screen && !playerCar().isDestroyed && playerCar().Owner().IsActive())
        LookForStuck();
}

DESCRIBE(TutorialController, Component, startStepIndex, cameraCar);
