#include "tutorial/IntroSteps.h"

#include "ai/AI_TutorialPlayer.h"
#include "app/AudioSystemManager.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/interface/Rectangle.h"
#include "engine/physics/Body.h"
#include "flow/TutorialFlow.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/GUIinGame2.h"
#include "hud/UsefulItem.h"
#include "modes/RaceCheckpoint.h"
#include "profile/PlayerScript.h"
#include "round/Driver.h"
#include "tutorial/PauseTutorialSystem.h"
#include "tutorial/TutorialController.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputBoolControll.h"
#include "vehicle/PlayerInputJoystick.h"
#include "vehicle/PlayerInputReciver.h"
#include "vehicle/SteeringWheelGamma.h"

Routine StepSaves1::ActionBody()
{
    UI_SettingsPanel::SetControlType(UI_SettingsPanel::ControlType::arrows); // touch controls without a throttle
    UI_SettingsPanel::SetIsFlip(false);
    co_yield NextFrame();
}

// ----------------------------------------------------------------------------------------------------------- cinematic
Routine Step0Cinematic::ActionBody()
{
    Camera& game = controller->inGameCamera();
    std::vector<Ref<Driver>> others;
    for (const Vector4& rival : rivals)
    {
        Driver& driver = controller->AddDriver(int(rival.x));
        driver.currentCar->Owner().SetPose({rival.y, 0.5f, rival.z}, Turn(rival.w, Up));
        driver.currentCar->Owner().Add<AI_TutorialPlayer>().Take(driver, nullptr);
        others.emplace_back(driver);
    }
    controller->playerCar().Owner().SetPose({-82, 0.5f, -58}, Turn(6, Up)); // beside the camera
    controller->screen().Show(false);
    sunrise->SetActive(true);
    lines->SetActive(true);
    for (UI_TutorialBlackLine* line : lines->GetAllBelow<UI_TutorialBlackLine>())
        line->Show();
    cinematicCamera->SetActive(true);
    game.SetOn(false);
    introAnimation->Play();
    LogInfo("Animation Started");
    isFilm = true;
    while (introAnimation->IsPlaying())
    {
        Roll();
        co_yield NextFrame();
    }
    isFilm = false;

    controller->screen().Show(true);
    game.SetOn(true);
    cinematicCamera->SetActive(false);
    sunrise->SetActive(false);
    World::Find("great-gate-beam")->SetActive(false); // in the path of the camera
    for (const Ref<Driver>& other : others)
        other->currentCar->Owner().SetActive(false);
    AudioSystemManager::musicManager->PlayInGameMusic();
    for (UI_TutorialBlackLine* line : lines->GetAllBelow<UI_TutorialBlackLine>())
        line->Hide();
}

// Drives so slowly that the gate is still ahead when the cinematic ends.
void Step0Cinematic::Roll()
{
    constexpr float speed = 2.3f; // m/s
    CarScript& car = controller->playerCar();
    const Vector3 way = car.Owner().Forward() * speed;
    car.cachedRigidBody()->SetVelocity({way.x, car.cachedRigidBody()->Velocity().y, way.z});
    car.SetAcceleration(true, false, 0.1f);
}

// In its last seconds, the cinematic camera moves to the position of the normal one.
void Step0Cinematic::OnLateFrame()
{
    constexpr float landing = 2.5f; // seconds
    if (!isFilm)
        return;
    const float left = introAnimation->Length() - introAnimation->Time();
    const float share = Clamp01(1 - left / landing), smooth = share * share * (3 - 2 * share);
    if (smooth <= 0)
        return;
    const Object& game = controller->inGameCamera().Owner();
    Object& film = *cinematicCamera;
    film.SetPose(Lerp(film.Position(), game.Position(), smooth), glm::slerp(film.Rotation(), game.Rotation(), smooth));
}

void UI_TutorialBlackLine::OnCreated()
{
    rt = Rectangle::Of(Owner());
    basicSize = rt->SizeDelta();
    rt->SetSizeDelta({basicSize.x, 0});
}

void UI_TutorialBlackLine::Show()
{
    rt->SetSizeDelta(basicSize);
}

Routine UI_TutorialBlackLine::Shrink()
{
    for (float t = 0; t < 1; co_yield NextFrame())
    {
        t += Clock::UnscaledFrameTime();
        rt->SetSizeDelta({basicSize.x, basicSize.y * (1 - Clamp01(t))});
    }
}

// --------------------------------------------------------------------------------------------- steering left and right
Routine Step1Controll::ActionBody()
{
    LessonScreen& screen = controller->screen();
    GUIinGame2& controlGUI = screen.gui();
    const Ref<Object> arrowLeft = controlGUI.CanvasButtonControll->Find("Left"),
                      arrowRight = controlGUI.CanvasButtonControll->Find("Right");
    const Ref<Object> brakes = controlGUI.bigArrowsControllTormoz;
    controlGUI.SetControll(int(UI_SettingsPanel::controlType()));
    controlGUI.FlipControll();
    for (const Ref<Object>& button : {arrowLeft, arrowRight, brakes})
        button->SetActive(false);
    screen.ResetUIpos();
    controller->EnableAI(false);
    arrowLeft->SetActive(true);
    co_yield screen.StartRoutine(screen.ShowPanelLeft());

    screen.ShowTopMessage("ID_turn_left");
    co_yield StartRoutine(WaitAngle(firstDirection, /*isRight=*/false, arrowLeft));
    screen.ShowTopMessage("ID_turn_right");
    co_yield StartRoutine(WaitAngle(secondDirection, /*isRight=*/true, arrowRight));

    for (const Ref<Object>& button : {arrowLeft, arrowRight, brakes})
        button->SetActive(true);
    screen.ShowTopMessage("ID_tutor_we_drive");
    controller->EnableAI(true);
}

// Returns the steering control that is visible.
static Object& SteeringOf(const GUIinGame2& gui, bool isRight)
{
    for (const Ref<Object>& arrows : {gui.CanvasButtonControll, gui.bigArrowsControll})
        if (arrows->IsSwitchedOn())
            return *arrows->Find(isRight ? "Right" : "Left");
    return gui.steeringWheel->Owner();
}

// Waits until the player has turned to `heading`. The game slows down while they don't steer there.
Routine Step1Controll::WaitAngle(float heading, bool isRight, Ref<Object> buttonToShow)
{
    LessonScreen& screen = controller->screen();
    PauseTutorialSystem& pause = controller->pause();
    buttonToShow->SetActive(true);
    pause.StartPause();
    const auto isThere = [&]
    { return std::abs(DeltaAngle(controller->playerCar().currentRotation(), heading)) <= delthaAngle; };
    const Object* shown = nullptr;
    // Reaching the heading by turning the other way doesn't count.
    for (bool isRightWay = true; !isRightWay || !isThere(); co_yield NextFrame())
    {
        Object& steering = SteeringOf(screen.gui(), isRight); // can change in the settings
        if (std::exchange(shown, &steering) != &steering)
            screen.ShowArrow(steering, /*isHeld=*/true);
        isRightWay = controller->SteersToward(heading, isRight);
        pause.Let(isRightWay || controller->playerCar().isDestroyed);
    }
    pause.EndPause();
    screen.Done();
    screen.HideArrow();
    buttonToShow->SetActive(false);
    // Release the button at once, as a thumb might still hold it.
    PlayerInputArrows& arrowsController = *buttonToShow->GetAbove<PlayerInputArrows>();
    arrowsController.PressToSideLeft(false);
    arrowsController.PressToSideRight(false);
}

// ----------------------------------------------------------------------------------------------------------- reversing
Routine Step2Backride::ActionBody()
{
    LessonScreen& screen = controller->screen();
    PauseTutorialSystem& pause = controller->pause();
    Object& brake = screen.gui().bigArrowsControllTormoz->Child(0);
    controller->EnableAI(false);
    screen.ShowTopMessage("ID_intro_tutor_Brake");
    StartRoutine(screen.ShowPanelLeft());
    screen.ShowArrow(brake, /*isHeld=*/true);

    float held = 0;
    pause.StartPause();
    for (; held < HoldTime; co_yield NextFrame())
    {
        const bool isHeld = controller->IsBraking();
        pause.Let(isHeld || controller->playerCar().isDestroyed);
        held = isHeld ? held + Clock::UnscaledFrameTime() : 0;
        screen.ShowHeld(held / HoldTime);
    }
    pause.EndPause();
    screen.Done();
    screen.HideArrow();
    screen.ShowTopMessage("ID_tutor_we_drive");
    controller->playerCar().ForceStopDrift();
    controller->EnableAI(true);
    screen.inputReciver().StopTormoz(PlayerInputReciver::INPUT_PRIORITY_TOUCH);
}

// --------------------------------------------------------------------------------------------------------------- arena
Routine Step3Arena::ActionBody()
{
    LessonScreen& screen = controller->screen();
    screen.HideTopMessage();
    StartRoutine(OpenGate());
    controller->EnableAI(false);
    controller->pause().StartPause();
    screen.HidePanelLeft();                     // slides in when the player has chosen
    isWait = !UI_SettingsPanel::drivesByKeys(); // with keys or a gamepad there is nothing to choose
    selectControlPanel->SetActive(isWait);
    morning->SetActive(isWait); // skipped if no panel hides the sudden change of the shadows
    while (isWait)
        co_yield NextFrame();
    selectControlPanel->SetActive(false);

    screen.ShowTopMessage("ID_curve_training");
    StartRoutine(screen.ShowPanelLeft());
    litPoint->SetActive(true);
    indicator->Owner().SetActive(true);
    for (int i = 0; i < arenaCheckpoints; ++i)
    {
        co_yield StartRoutine(DriveTo(TutorialController::Spot(Join("arenaCheckpoint ", i))));
        screen.Done();
        if (i == 0)
            screen.ShowTopMessage("ID_tutor_checkpoints");
    }
    controller->pause().EndPause();
    screen.HideArrow();
    controller->comesBack.reset();
    controller->aim.reset();
    litPoint->SetActive(false);
    indicator->Owner().SetActive(false);
    screen.ShowTopMessage("ID_training_completed");
    controller->EnableAI(true);
    controller->pause().StartPause(); // slow motion, because the way out can lead through tyres
    co_yield StartRoutine(WaitUnscaledTime(2.5f));
}

// The target radius grows after a while, so that players who circle around the point also get there.
Routine Step3Arena::DriveTo(Vector3 point)
{
    constexpr float reached = 7.07f, patience = 15, help = 0.5f; // metres, seconds, metres per second
    // The car respawns if it strays at least this far from the point, because the arrow would lead it through rocks.
    constexpr float outside = 45; // metres
    const Ref<CarScript> car = controller->playerCar();
    const Vector3 from = car->Owner().Position();
    const float astray = std::max(outside, Distance(from, point) + 15);
    controller->comesBack = {{from, Heading(point - from)}};
    controller->aim = point;
    litPoint->SetPosition(point);
    indicator->SetInterestPoint(point);
    Vector3 way = point - from;
    for (float t = 0; Length(way) > reached + help * std::max(0.f, t - patience); t += Clock::FrameTime())
    {
        WaitForHand(Heading(way));
        if (Length(way) > astray && !car->isDestroyed)
            controller->RespawnCar(*car);
        co_yield NextFrame();
        way = point - car->Owner().Position();
    }
}

// If there was no input for a while, the game waits for it as soon as the car has to turn.
void Step3Arena::WaitForHand(float heading)
{
    constexpr float slight = 20; // degrees; for smaller turns, the hand isn't shown
    LessonScreen& screen = controller->screen();
    const CarScript& car = controller->playerCar();
    const bool isDriven = screen.inputReciver().IsSteered() || controller->IsBraking() || UpKey.IsHeld();
    idle = isDriven ? 0 : idle + Clock::UnscaledFrameTime();
    const float way = DeltaAngle(car.currentRotation(), heading);
    const bool waits = idle >= LongestStraight && std::abs(way) > slight;
    controller->pause().Let(!waits || car.isDestroyed);
    const bool stickSetsHeading = Input::LastUsed() == Device::Gamepad && PlayerInputJoystick::StickSetsHeading();
    const bool isRight = (stickSetsHeading ? std::sin(heading * ToRadians) : way) > 0;
    const int side = !waits ? 0 : isRight ? 1 : -1; // where to steer; changes with the next point
    if (std::exchange(shownSide, side) == side)
        return;
    waits ? screen.ShowArrow(SteeringOf(screen.gui(), isRight), /*isHeld=*/true) : screen.HideArrow();
}

void Step3Arena::SetControll(int type)
{
    AudioSystemManager::ClickSound();
    UI_SettingsPanel::SetControlType(UI_SettingsPanel::ControlType(type));
    controller->screen().gui().SetControll(type);
    isWait = false;
}

// The gate sinks into the ground. Open leaves would hide the cars behind them.
Routine Step3Arena::OpenGate()
{
    constexpr float seconds = 1.2f, tall = 3.6f; // metres
    std::vector<Ref<Object>> leaves;
    const Object& level = controller->checkpoints().front()->Owner().Root();
    for (Object* part : level.Children())
        if (part->Name() == "arena-gate-leaf")
            leaves.emplace_back(part);
    for (float t = 0; t < seconds; co_yield NextFrame())
    {
        t += Clock::UnscaledFrameTime(); // the game slows down meanwhile
        for (const Ref<Object>& leaf : leaves)
        {
            const Vector3 place = leaf->Position();
            leaf->SetPosition({place.x, -tall * Clamp01(t / seconds), place.z});
        }
    }
}

// ----------------------------------------------------------------------------------------- transition to the first lap
Routine Step4EnterName::ActionBody()
{
    controller->screen().HideTopMessage();
    controller->pause().Let(/*run*/ false); // the game might be paused already
    co_yield StartRoutine(WaitUnscaledTime(1.5f));
    controller->pause().EndPause();
    PlayerScript::playerScript().cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::Intro);
    TutorialFlow::Continue();
}

DESCRIBE(StepSaves1, TutorialStep);
DESCRIBE(Step0Cinematic, TutorialStep, introAnimation, cinematicCamera, sunrise, lines, rivals);
DESCRIBE(UI_TutorialBlackLine, Component);
DESCRIBE(Step1Controll, TutorialStep, firstDirection, secondDirection, delthaAngle);
DESCRIBE(Step2Backride, TutorialStep);
DESCRIBE(Step3Arena, TutorialStep, selectControlPanel, morning, indicator, litPoint, arenaCheckpoints, SetControll);
DESCRIBE(Step4EnterName, TutorialStep);
