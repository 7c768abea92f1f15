#include "spare/InterfaceParts.h"

#include "app/AudioSystemManager.h"
#include "app/TextTools.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/maths/Dice.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_GlobalMultiplayerLobyPanel.h"
#include "flow/UI_GlobalMultiplayerMode.h"
#include "profile/PlayerScript.h"

static float Aspect()
{
    return float(Screen::width) / float(Screen::height);
}

void UI_CanvasMiniScaler::OnStarted()
{
    constexpr float usual = 16 / 9.f;
    const float scale = Clamp01(Aspect() / usual);
    LogInfo("normScale ", WithDecimals(usual, 2), "\tnowScale ", WithDecimals(Aspect(), 2), "\tNORM SCALE ",
            WithDecimals(scale, 2));
    Owner().SetLocalScale(Owner().LocalScale() * scale);
}

void BackGroundMenuSprite::OnStarted()
{
    Owner().SetLocalScale({Aspect(), 1, 1});
}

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

void RandomText::OnFrame()
{
    oldVal = (oldVal + Dice::Int(0, 10000)) % 100000;
    fpsTextPro->SetText(Join(oldVal));
}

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

void ScrolledText::OnEnabled()
{
    StartRoutine(Run());
}

const std::string& ScrolledText::text() const
{
    return textFiled->GetText();
}

void ScrolledText::SetText(std::string_view text)
{
    textFiled->SetText(text);
}

Routine ScrolledText::Run()
{
    for (;;)
    {
        Rectangle& place = Rectangle::Of(textFiled->Owner());
        place.SetAnchoredPosition({0, 0});
        co_yield Seconds(startWaitTime);
        const float window = Rectangle::Of(Owner()).Width(), length = place.Width();
        while (length > window && window * 0.5f - place.AnchoredPosition().x < length)
        {
            place.SetAnchoredX(place.AnchoredPosition().x - scrollSpeed * Clock::FrameTime());
            co_yield NextFrame();
        }
    }
}

void UI_ScrollerButtons::OnStarted()
{
    if (!scroll && Owner().Parent())
        scroll = Owner().Parent()->Get<ScrollView>();
    PointerTrigger& hand = scroll->Owner().Add<PointerTrigger>();
    hand.onDragEnded.Add(this, [this](const Pointer&) { Scroll(0); });
    Scroll(0);
}

void UI_ScrollerButtons::Scroll(int direction)
{
    const int steps = std::max(0, scroll->content->Owner().ChildCount() - inRowCount);
    const int target = std::clamp(direction + int(std::nearbyint(scroll->Position().x * float(steps))), 0, steps);
    const float to = steps > 0 ? float(target) / float(steps) : 0;
    btnNext->interactable = target < steps;
    btnPrev->interactable = target > 0;
    fastLerp.Stop();
    fastLerp = StartRoutine(Glide(to));
}

Routine UI_ScrollerButtons::Glide(float to)
{
    while (!scroll->IsDragged() && std::abs(scroll->Position().x - to) > 0.001f)
    {
        scroll->SetHorizontal(Lerp(scroll->Position().x, to, Clock::UnscaledFrameTime() * 10));
        co_yield NextFrame();
    }
}

void UI_ScrollButtonsPopulator::OnStarted()
{
    LogInfo(Owner().Name());
    UI_ScrollerButtons& buttons = Copy(Template<UI_ScrollerButtons>("ScrollButtonsPrefab"), &Owner());
    buttons.inRowCount = inRow;
    Rectangle::Of(buttons.Owner()).Fill();
    Owner().Destroy(*this);
}

void UI_AutoScrollTop::OnEnabled()
{
    Rectangle::Of(Owner()).SetAnchoredPosition({0, 0});
}

// A second finger can start dragging before the first one has stopped.
void HideOnDragObject::OnRotator(bool isRot)
{
    if (isRot == std::exchange(isOnDrag, isRot))
        return;
    if (isRot)
        isActivOnStart = target->IsSwitchedOn();
    if (isActivOnStart)
        target->SetActive(!isRot);
}

void UI_OpenedBoxesCount::OnEnabled()
{
    const int drawn = PlayerScript::playerScript().inventory().lootBoxSaves().cardsCount();
    Owner().Get<Text>()->SetText(Join("BOXES: ", drawn / 4, "/", drawn));
}

void UI_GlobalMultiplayerCollector::UpdatePlayersList()
{
    UI_LobbyPlayer::ShowRound(players, Texts::Get("ID_Connected"));
}

void UI_BannerTrasbalSingleRace::ClickIt()
{
    AudioSystemManager::ClickSound();
    if (!isMultiplayer)
        return Preloader::LobbyForQuickRace("Football_00", /*isAnimated*/ true);
    BoxholdUI::UI_GlobalMultiplayerMode::instance->SelectMode(BoxholdUI::UI_GlobalMultiplayerMode::Trashball);
}

DESCRIBE(UI_CanvasMiniScaler, Component);
DESCRIBE(BackGroundMenuSprite, Component);
DESCRIBE(UI_Camera, Component);
DESCRIBE(UI_CameraInstaller, Component, InstalCamera);
DESCRIBE(UI_Installer, Component, templates);
DESCRIBE(DisableOnStart, Component, DestroyYourself);
DESCRIBE(EnableCanvas, Component);
DESCRIBE(ButtonHold, Component, OnPointerDown, OnPointerUp);
DESCRIBE(RandomText, Component, fpsTextPro);
DESCRIBE(UI_LoadingRoundIcon, Component, rotationSpeed);
DESCRIBE(UnscaledAnimator, Component, isLoop, animationSpeed, anim);
DESCRIBE(SpeedScr, Component, anim, StartCurv, StartTimer, StopTimer);
DESCRIBE(ScrolledText, Component, textFiled, startWaitTime, scrollSpeed);
DESCRIBE(UI_ScrollerButtons, Component, scroll, btnNext, btnPrev, inRowCount, Scroll, OnValueChanged, EndDrag);
DESCRIBE(UI_ScrollButtonsPopulator, Component, inRow);
DESCRIBE(UI_AutoScrollTop, Component);
DESCRIBE(HideOnDragObject, HideOnDrag, target);
DESCRIBE(UI_OpenedBoxesCount, Component);
DESCRIBE(UI_GlobalMultiplayerCollector, Component, players);
DESCRIBE(UI_BannerTrasbalSingleRace, Component, isMultiplayer, ClickIt);
