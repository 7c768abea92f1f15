#pragma once
#include "engine/animation/Motion.h"
#include "garage/BoxholdWindow.h"

namespace BoxholdUI
{
class BoxholdWindowAnimated;

// Moves all windows when the screen changes: out, swap, in.
class BoxholdWindowTimer : public Component
{
public:
    static inline Ref<BoxholdWindowTimer> instance;
    Curve curveAnim = CurveOf(Motion::Slide);
    float animTime = 0.4f; // seconds each way
    float Evalute(float f) const { return curveAnim.At(f); }
    static inline Signal<BoxholdCommands> onPreAnimationCall; // a change begins
    static inline Signal<> onHideAllCall;                     // all are out

    void SwapAnimation(BoxholdCommands toCommand); // one that still runs stops where it is
    static void RunPersonalAnimationForWindow(BoxholdWindowAnimated& window, bool isShow);

private:
    void OnCreated() override;
    Routine SwapAnim(BoxholdCommands toCommand);
    Routine SwapAnimToWindow(Ref<BoxholdWindowAnimated> window, bool isShow);
    RoutineHandle rout;
};
}
