#include "ui/SmallPieces.h"

#include "app/TextTools.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/maths/Dice.h"

static float Aspect()
{
    return float(Screen::width) / float(Screen::height);
}

// ----------------------------------------------------------------------------------------------- fitting to the screen
void UI_CanvasMiniScaler::OnStarted()
{
    constexpr float usual = 16 / 9.f;
    const float scale = Clamp01(Aspect() / usual);
    LogInfo("normScale ", WithDecimals(usual, 2), "\tnowScale ", WithDecimals(Aspect(), 2), "\tNORM SCALE ",
            WithDecimals(scale, 2));
    Owner().SetLocalScale(Owner().LocalScale() * scale);
}

void DragFitter::OnStarted()
{
    constexpr float usualDensity = 160;                  // pixels per inch
    static const float least = Interface::dragThreshold; // the original value, however often this runs
    Interface::dragThreshold = std::max(least, std::trunc(Screen::Density() * least / usualDensity));
}

void BackGroundMenuSprite::OnStarted()
{
    Owner().SetLocalScale({Aspect(), 1, 1});
}

// ----------------------------------------------------------------------------------------------------------- UI camera
Camera* UI_Camera::mainCamera()
{
    return _instance ? _instance->mainCam.Get() : nullptr;
}

void UI_Camera::OnStarted()
{
    if (!KeepFirst(_instance, this))
        return;
    mainCam = Owner().Get<Camera>();
    Owner().MakePersistent();
    onInitAction();
}

void UI_CameraInstaller::OnStarted()
{
    if (UI_Camera::mainCamera())
        InstalCamera();
    else
        UI_Camera::onInitAction.Add(this, &UI_CameraInstaller::InstalCamera);
}

void UI_CameraInstaller::InstalCamera()
{
    Owner().Get<Canvas>()->camera = UI_Camera::mainCamera();
}

// -------------------------------------------------------------------------------------------------- showing and hiding
void UI_Installer::OnStarted()
{
    for (const Ref<Object>& one : templates)
    {
        Object& copy = Copy(*one, &Owner());
        copy.SetLocalScale(Vector3(1));
        copy.SetActive(false); // shown by the code that needs it
    }
}

void DisableOnStart::OnStarted()
{
    Owner().SetActive(false);
    SetOn(false);
}

void EnableCanvas::OnStarted()
{
    Owner().Get<Canvas>()->SetOn(true);
}

void DeviceText::OnFrame()
{
    const int device = Input::LastUsed() == Device::Mouse ? int(Device::Keyboard) : int(Input::LastUsed());
    if (std::exchange(shown, device) == device)
        return;
    Text& text = *Owner().Get<Text>();
    const std::string& key = keys[std::size_t(device)];
    key.empty() ? text.SetText("") : text.SetKey(key);
}

void RandomText::OnFrame()
{
    oldVal = (oldVal + Dice::Int(0, 10000)) % 100000;
    fpsTextPro->SetText(Join(oldVal));
}

// ------------------------------------------------------------------------------------------------------------ movement
void UI_LoadingRoundIcon::OnFrame()
{
    const float turn = rotationSpeed * Clock::UnscaledFrameTime() * 360;
    Owner().SetLocalRotation(Owner().LocalRotation() * FromEuler({0, 0, turn}));
}

void UnscaledAnimator::OnEnabled()
{
    if (!anim)
        anim = Owner().Get<AnimationPlayer>();
    if (anim)
        rout = StartRoutine(Play());
}

Routine UnscaledAnimator::Play()
{
    const float length = anim->Length();
    for (float t = 0; t < length;)
    {
        anim->Sample(t);
        co_yield NextFrame();
        t += Clock::UnscaledFrameTime() * animationSpeed;
        if (isLoop)
            t = std::fmod(t, length);
    }
}

void UI_ClickAnimation::OnStarted()
{
    if (isAutostart)
        Init();
}

void UI_ClickAnimation::Init()
{
    if (std::exchange(isReady, true))
        return;
    targAnim = Owner().Get<AnimationPlayer>();
    targAnim->AddClip(clicAnim, animName);
    Owner().Get<Button>()->onTap.Add(this, &UI_ClickAnimation::StartAnim);
}

void UI_ClickAnimation::StartAnim()
{
    targAnim->Restart(animName);
}

void UI_AppearAnimation::OnEnabled()
{
    if (!isThere) // starts again if the button was hidden before it had fully appeared
        StartRoutine(Appear());
}

Routine UI_AppearAnimation::Appear()
{
    Button& button = *Owner().Get<Button>();
    const Ref<AnimationPlayer> player = Owner().Get<AnimationPlayer>();
    button.interactable = false;
    player->Sample(appearClip, 0);
    co_yield NextFrame();
    co_yield Seconds(delatTime);
    player->Restart(appearClip);
    co_yield Seconds(player->Length(appearClip));
    isThere = true;
    Owner().Get<Button>()->interactable = true;
    if (UI_ClickAnimation* click = Owner().Get<UI_ClickAnimation>())
        click->Init();
}

void SpeedScr::OnStarted()
{
    if (!anim)
        anim = Owner().Get<Animator>();
    anim->speed = 0;
}

void SpeedScr::OnFrame()
{
    using enum TouchState;
    if (!Input::Touches().empty())
    {
        const TouchPhase phase = Input::Touches().front().phase;
        if (phase == TouchPhase::Ended && (currentState == start || currentState == wait))
            Enter(end);
        else if (phase == TouchPhase::Began && currentState == end)
            willBeLoad = true;
        else if (phase == TouchPhase::Began && currentState == nothing)
        {
            actionTimer = 0;
            Enter(start);
        }
    }
    const float passed = Clock::FrameTime();
    switch (currentState)
    {
    case start:
        anim->speed = StartCurv.At(Timer / StartTimer);
        actionTimer += passed;
        Timer += passed;
        if (Timer >= StartTimer)
        {
            anim->speed = 1;
            Enter(wait);
        }
        break;
    case wait:
        actionTimer += passed;
        break;
    case end:
        anim->speed = Lerp(anim->speed, 0.f, Timer / StopTimer);
        Timer += passed;
        if (Timer >= StopTimer)
        {
            anim->speed = 0;
            Enter(std::exchange(willBeLoad, false) ? start : nothing);
        }
        break;
    case nothing:
        break;
    }
}

DESCRIBE(UI_CanvasMiniScaler, Component);
DESCRIBE(DragFitter, Component);
DESCRIBE(BackGroundMenuSprite, Component);
DESCRIBE(UI_Camera, Component);
DESCRIBE(UI_CameraInstaller, Component, InstalCamera);
DESCRIBE(UI_Installer, Component, templates);
DESCRIBE(DisableOnStart, Component, DestroyYourself);
DESCRIBE(EnableCanvas, Component);
DESCRIBE(ButtonHold, Component, OnPointerDown, OnPointerUp);
DESCRIBE(DeviceText, Component, keys);
DESCRIBE(RandomText, Component, fpsTextPro);
DESCRIBE(UI_LoadingRoundIcon, Component, rotationSpeed);
DESCRIBE(UnscaledAnimator, Component, isLoop, animationSpeed, anim);
DESCRIBE(UI_ClickAnimation, Component, clicAnim, isAutostart, Init, StartAnim);
DESCRIBE(UI_AppearAnimation, Component, delatTime, appearClip, isThere);
DESCRIBE(SpeedScr, Component, anim, StartCurv, StartTimer, StopTimer);
