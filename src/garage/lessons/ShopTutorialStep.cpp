#include "garage/lessons/ShopTutorialStep.h"

#include "app/AudioSystemManager.h"
#include "app/Screens.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Widgets.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/BoxholdWindow.h"
#include "garage/lessons/ShadowButtonHolder.h"
#include "garage/UI_ReciveItemWindow.h"
#include "ui/KeyMenu.h"
#include "ui/ModalWindows.h"
#include "ui/TutorialHand.h"

using BoxholdUI::BoxholdCommands, BoxholdUI::BoxholdWindow;

void ShopTutorialStep::Launch(Action onFinishAction)
{
    onFinish = std::move(onFinishAction);
    Owner().SetActive(true);
}

void ShopTutorialStep::NextStep()
{
    Hide();
    if (const Action next = std::exchange(onFinish, nullptr))
        next();
}

// ---------------------------------------------------------------------------------------------------------------- hint
void ShopTutorialHint::PointAt(Object& button, bool leadsBack, bool isOnlyOne)
{
    target = button, isBack = leadsBack, takesKeys = isOnlyOne;
}

bool ShopTutorialHint::IsPointing() const
{
    const Rectangle* const place = Owner().IsActive() && target ? target->Get<Rectangle>() : nullptr;
    const Object* const hit = place && place->IsShown() ? Interface::ObjectAt(place->Middle()) : nullptr;
    return hit && hit->IsBelow(*target);
}

void ShopTutorialHint::OnLateFrame()
{
    constexpr float rest = 0.25f, fadeTime = 0.2f; // seconds; `rest`: how long the button must not have moved
    const Vector2 place = IsPointing() ? target->Get<Rectangle>()->Middle() : Vector2(0);
    const bool isStill = IsPointing() && Length(std::exchange(before, place) - place) < 1;
    still = isStill ? still + Clock::UnscaledFrameTime() : 0;
    plate->alpha = still > rest ? MoveTowards(plate->alpha, 1.f, Clock::UnscaledFrameTime() / fadeTime) : 0;
    if (still <= rest)
        return hand->Hide();
    if (hand->Target() != target.Get())
    {
        hand->Show(*target, /*isHeld=*/false);
        AudioSystemManager::ClickSound("ui_toast");
        if (KeyMenu* const menu = takesKeys ? nullptr : target->GetAbove<KeyMenu>())
            // Focuses the target, the first button of its menu, so that the key named beside the hand presses it.
            menu->ResetFocus();
    }
    PutPlate(*target->Get<Rectangle>());
    Button* const button = takesKeys ? target->GetBelow<Button>() : nullptr;
    if (button && (PressKey.WentDown() || (isBack && BackKey.WentDown())))
        button->Tap();
}

// Places the text next to the hand, inside the screen.
void ShopTutorialHint::PutPlate(const Rectangle& place)
{
    constexpr float handLength = 250, handWidth = 150, edge = 40;
    Rectangle& words = Rectangle::Of(plate->Owner());
    const Vector2 screen = Canvas::ScreenSize(), size = words.Size(), way = hand->Direction();
    const Vector2 middle = Canvas::ToUnits(place.Middle()), half = place.Size() / 2.f;
    constexpr float tall = 150;
    Vector2 at = middle + way * (half + Vector2(handLength)) + glm::round(way) * size / 2.f;
    if (half.y > tall && way.y < 0) // a tall button leaves no room beyond the hand, so the text goes above the button
        at.y = middle.y + half.y + size.y / 2 + edge / 2;
    if (way.y != 0 && way.x == 0)
        at.x = middle.x + size.x / 2 - half.x;
    if (way.y < 0 && at.y < edge + size.y / 2) // no room below the hand, so beside it
        at.x = middle.x - handWidth / 2 - size.x / 2;
    at.x = Clamp(at.x, edge + size.x / 2, screen.x - edge - size.x / 2);
    at.y = Clamp(at.y, edge + size.y / 2, screen.y - edge - size.y / 2);
    words.SetAnchoredPosition({at.x - size.x / 2, at.y}); // the text grows to the right
}

// -------------------------------------------------------------------------------------------------------------- button
void ShopTutorialStepShadowButton::Launch(Action onFinishAction)
{
    missing = 0;
    ShopTutorialStep::Launch(std::move(onFinishAction));
    Arm();
}

Object* ShopTutorialStepShadowButton::Original() const
{
    return ShadowButtonHolder::GetOriginal(shadowBtnName);
}

static bool IsSeen(const Object* object)
{
    const Rectangle* const place = object && object->IsActive() ? object->Get<Rectangle>() : nullptr;
    return place && place->IsShown();
}

Object* ShopTutorialStepShadowButton::GetShadowButtonPrefab()
{
    const Object* const original = instantOfBtn ? nullptr : Original();
    if (IsSeen(original))
    {
        instantOfBtn = ShadowButtonHolder::CopyOver(*original, Owner());
        instantOfBtn->SetSiblingIndex(0); // below the hand
        Dress(*original, *instantOfBtn);
    }
    return instantOfBtn.Get();
}

PointerTrigger* ShopTutorialStepShadowButton::GetEventTrigger() const
{
    return Owner().Get<PointerTrigger>();
}

void ShopTutorialStepShadowButton::Arm()
{
    Object* const copy = isFree ? Original() : GetShadowButtonPrefab();
    if (!copy)
        return;
    if (isFree)
        BoxholdWindow::onPush.Add(this,
                                  [this](BoxholdCommands window)
                                  {
                                      // The mission window can open the play menu, too.
                                      if (window == BoxholdCommands::selectGame)
                                          Tapped();
                                  });
    else if (Button* shadowButton = copy->GetBelow<Button>())
        shadowButton->onTap.Add(this, &ShopTutorialStepShadowButton::Tapped);
    else if (PointerTrigger* shadowTrigger = copy->GetBelow<PointerTrigger>())
        shadowTrigger->onPress.Add(this, [this](const Pointer&) { Tapped(); });
    if (ShopTutorialHint* hint = Owner().GetBelow<ShopTutorialHint>(/*inactiveToo*/ true))
        hint->PointAt(*copy, shadowBtnName == "back", !isFree);
}

void ShopTutorialStepShadowButton::Tapped()
{
    NextStep();
    AfterTap();
}

// Returns true if the tab is already open, or if the window has hidden the button.
bool ShopTutorialStepShadowButton::IsOver() const
{
    const Object* const original = Original();
    if (!original)
        return false;
    const Button* const button = original->Get<Button>();
    const bool isTaken = !original->IsSwitchedOn() && original->Parent() && original->Parent()->IsActive();
    return isTaken || (original->Get<TabFace>() && button && !button->interactable);
}

static bool IsCovered()
{
    return ModalWindows::IsOpen() || UI_ReciveItemWindow::IsOpen() || UI_LootBoxWindowSoloCard::IsDue() ||
           Screens::isPreloaderShowed();
}

void ShopTutorialStepWaitForWindows::OnLateFrame()
{
    if (!IsLaunched() || IsCovered())
        return;
    const Object* const uppermost = Interface::ObjectAt(Vector2(Screen::width, Screen::height) / 2.f);
    if (uppermost && uppermost->IsBelow(*Owner().Parent())) // otherwise a pop-up or a video covers the tutorial
        NextStep();
}

void ShopTutorialStepShadowButton::OnLateFrame()
{
    if (!IsLaunched() || isFree || IsCovered())
        return;
    constexpr float patience = 15; // seconds
    if (missing > patience)
        LogError("Can't find shadow button with key: ", shadowBtnName);
    if (IsOver() || missing > patience)
        return Tapped();
    if (!instantOfBtn)
        Arm();
    const Object* const original = Original();
    if (instantOfBtn && original)
        instantOfBtn->SetPosition(original->Position()); // the original's window might still slide in
    missing = instantOfBtn ? 0 : missing + Clock::UnscaledFrameTime();
}

void ShopTutorialStepShadowButton::OnDisabled()
{
    if (instantOfBtn)
        instantOfBtn->Destroy();
    BoxholdWindow::onPush.RemoveAll(this);
}

DESCRIBE(ShopTutorialStep, Component, prePause, isFree, NextStep);
DESCRIBE(ShopTutorialStepWaitForWindows, ShopTutorialStep);
DESCRIBE(ShopTutorialHint, Component, hand, plate);
DESCRIBE(ShopTutorialStepShadowButton, ShopTutorialStep, shadowBtnName);
