#pragma once
#include "engine/animation/Motion.h"
#include "garage/BoxholdWindow.h"

namespace BoxholdUI
{
class BoxholdWindowAnimated;

// Animates the change of screens: windows slide out, are shown or hidden, and slide in.
class BoxholdWindowTimer : public Component
{
public:
    static inline Ref<BoxholdWindowTimer> instance;
    Curve curveAnim = CurveOf(Motion::Slide);
    float animTime = 0.4f; // seconds, for each direction
    float Evalute(float f) const { return curveAnim.At(f); }
    static inline Signal<BoxholdCommands> onPreAnimationCall; // the screen starts to change
    static inline Signal<> onHideAllCall;                     // all windows have slid out

    void SwapAnimation(BoxholdCommands toCommand); // interrupts a running animation
    static void RunPersonalAnimationForWindow(BoxholdWindowAnimated& window, bool isShow);

private:
    void OnCreated() override;
    Routine SwapAnim(BoxholdCommands toCommand);
    Routine SwapAnimToWindow(Ref<BoxholdWindowAnimated> window, bool isShow);
    RoutineHandle rout;
};
}
