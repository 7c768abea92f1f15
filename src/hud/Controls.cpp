// Touch control schemes of GUIinGame2, and their layout on the screen.
#include "engine/core/Clock.h"
#include "engine/interface/Rectangle.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/GUIinGame2.h"
#include "modes/GameMissionController.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"
#include "vehicle/SteeringWheelGamma.h"

using ControlType = UI_SettingsPanel::ControlType;

void GUIinGame2::SetControll(int controlType)
{
    CheckAutomove();
    const ControlType type = ControlType(controlType);
    const bool isStick = type == ControlType::stick || type == ControlType::stickDynamic;
    if (type == ControlType::wheel)
    {
        SteeringWheelDrop(0);
        UseAcceleration(false, 0, 1);
    }
    steeringWheel = isStick ? stick : wheel;
    wheel->Owner().SetActive(type == ControlType::wheel);
    stick->Owner().SetActive(isStick);
    Show(CanvasButtonControll, type == ControlType::arrows);
    Show(bigArrowsControll, type == ControlType::arrowsBig);
    const bool isAlone = type == ControlType::arrowsBig && !RoundView::Now().IsRound();
    Show(bigArrowsControllTormoz,
         controlType >= 0 && type <= ControlType::arrowsBig && !isAlone && RoundView::Now().CanBrake());
}

void GUIinGame2::CheckAutomove()
{
    if (PlayerInputReciver* hub = wheel->Reciver())
        hub->SetAcceleration(0, -1);
}

// ------------------------------------------------------------------------------------------------------- mirroring
static void PutAside(Object& element, bool isRight)
{
    Rectangle& place = Rectangle::Of(element);
    const float distance = std::abs(place.AnchoredPosition().x);
    place.SetAnchoredX(isRight ? -distance : distance);
}

static void PutInCorner(const Ref<Object>& element, bool isRight)
{
    if (!element)
        return;
    Rectangle::Of(*element).SetAnchors(isRight ? Vector2(1, 0) : Vector2(0, 0));
    PutAside(*element, isRight);
}

// The two small buttons are on either side of the large one, and keep their order from left to right.
static void PlaceDial(Object& dial, bool isFlip)
{
    const float x = dial.Name() == "ButtonNitro"  ? (isFlip ? 350.f : -90.f)
                    : dial.Name() == "ButtonMine" ? (isFlip ? 90.f : -350.f)
                                                  : 0;
    x != 0 ? Rectangle::Of(dial).SetAnchoredX(x) : PutAside(dial, !isFlip);
}

// Puts the controls of the left thumb on the right and vice versa, if the player has chosen that.
void GUIinGame2::FlipControll()
{
    const bool isFlip = UI_SettingsPanel::isFlip();
    PutInCorner(LeftBotPanel, isFlip);
    PutAside(*LeftBotPanel, !isFlip); // towards the screen edge
    for (std::size_t i = 0; i < ScalingButton.size(); ++i)
        PutInCorner(ScalingButton[i], isFlip != (i == Abilities));
    for (Object* button : ScalingButton.at(Abilities)->Children())
        PlaceDial(*button, isFlip);
    PutAside(bigArrowsControllTormoz->Child(0), isFlip);
}

// -------------------------------------------------------------------------------------------------------- player input
template <class T>
void GUIinGame2::Turn(T CarControlState::* what, T value, int slot)
{
    CarControlState& state = wheelControls[std::size_t(slot)];
    if (state.*what == value)
        return;
    state.*what = value;
    state.lastChangeTime = float(Clock::Now() - levelStart);
}

static bool IsSlot(int slot)
{
    return slot >= 0 && slot < int(std::tuple_size_v<decltype(GUIinGame2::wheelControls)>);
}

void GUIinGame2::SteeringWheelDrop(int slot)
{
    if (!IsSlot(slot))
        return;
    Turn(&CarControlState::isSteeringWheelHold, false, slot);
    if (const CarScript* driven = car())
        avtoAngle = driven->currentRotation();
}

void GUIinGame2::UseAcceleration(bool isUseAcc, int slot, float power)
{
    if (IsSlot(slot))
        wheelControls[std::size_t(slot)].steeringWheelMagnitude = isUseAcc ? power : 0;
}

void GUIinGame2::UseSteeringWheel(int slot)
{
    if (IsSlot(slot))
        Turn(&CarControlState::isSteeringWheelHold, true, slot);
}

void GUIinGame2::UseSteeringWheel(float angle, float, int slot)
{
    if (!isEnabledControl || !IsSlot(slot))
        return;
    UseSteeringWheel(slot);
    SetSteeringWheelAngle(angle, slot);
    lastAngle = angle;
}

void GUIinGame2::SetSteeringWheelAngle(float angle, int slot)
{
    if (IsSlot(slot))
        Turn(&CarControlState::steeringWheelAngle, angle, slot);
}

void GUIinGame2::StartTormoz(int slot)
{
    if (!IsSlot(slot))
        return;
    isBackNow = true;
    if (CanvasButtonControll->IsActive())
    {
        SteeringWheelDrop(slot);
        guiWheelControl.steeringWheelMagnitude = 0;
    }
    wheelControls[std::size_t(slot)].isBackButtonHold = true;
    wheelControls[std::size_t(slot)].steeringWheelMagnitude = 1;
}

void GUIinGame2::StopTormoz(int slot)
{
    if (!IsSlot(slot))
        return;
    isBackNow = false;
    wheelControls[std::size_t(slot)].isBackButtonHold = false;
    if (!steeringWheel || !steeringWheel->isTouchWheel)
        wheelControls[std::size_t(slot)].steeringWheelMagnitude = 0;
}

void GUIinGame2::Tormoz(bool isHeld)
{
    if (reservCar)
        reservCar->ChangTormoz(isHeld);
}
