#include "hud/ThumbControls.h"

#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/BrakeHint.h"
#include "round/RoundView.h"
#include "ui/TutorialHand.h"

static constexpr float Unseen = 0.001f; // alpha; controls with alpha 0 can't be touched
static constexpr float FadeTime = 0.2f; // seconds
static constexpr float ForKeys = 0.72f; // scale of the power-up buttons while the player uses keys or a gamepad

bool ThumbControls::IsUnseen(const Object& control)
{
    const Fade* const fade = control.Get<Fade>();
    return fade && fade->alpha <= Unseen;
}

bool ThumbControls::IsPressed() const
{
    return std::ranges::any_of(Input::Touches(),
                               [this](const Touch& touch)
                               {
                                   if (touch.phase != TouchPhase::Began || Interface::IsBlocked())
                                       return false;
                                   const Object* const hit = Interface::ObjectAt(touch.position);
                                   const bool isRoad = !hit || road == hit;
                                   return isRoad ? RoundView::Now().IsPlay() : hit->IsBelow(Owner());
                               });
}

static bool IsPointedAt(const Object& control)
{
    const BrakeHint* const hint = control.Get<BrakeHint>();
    return (hint && hint->IsShown()) ||
           std::ranges::any_of(World::FindAll<TutorialHand>(), [&](const TutorialHand* hand)
                               { return hand->Target() && hand->Target()->IsBelow(control); });
}

// Returns true if a finger that was already down has begun to hold a control. Always false while the controls slide in.
bool ThumbControls::IsHeldAnew()
{
    const Vector2 now = Rectangle::Of(Owner()).Middle();
    return std::exchange(place, now) == now && Interface::HoldByAnyFinger(Owner(), road.Get());
}

void ThumbControls::OnFrame()
{
    if (IsHeldAnew() || IsPressed())
        UI_SettingsPanel::SetDrivesByKeys(false);
    const bool areUnneeded = UI_SettingsPanel::drivesByKeys();
    for (const Ref<Fade>& part : parts)
        part->alpha = MoveTowards(part->alpha, areUnneeded && !IsPointedAt(part->Owner()) ? Unseen : 1,
                                  Clock::UnscaledFrameTime() / FadeTime);
    if (!dials)
        return;
    constexpr float rim = 0.075f; // pivot; keeps the buttons away from the screen edge, which some TVs cut off
    Rectangle::Of(*dials).SetPivot({UI_SettingsPanel::isFlip() ? rim : 1 - rim, 0});
    dials->SetLocalScale(Vector3(areUnneeded ? ForKeys : 1));
}

DESCRIBE(ThumbControls, Component, parts, road, dials);
