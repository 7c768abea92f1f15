#pragma once
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include "garage/BoxholdWindow.h"

class Rectangle;

namespace BoxholdUI
{
// A window that slides out and in when the screen changes, even if it is visible on both screens.
class BoxholdWindowAnimated : public BoxholdWindow
{
public:
    Vector2 onShowRect{0, 0}, onHideRect{0, 0}; // anchored positions, y upward
    bool isNeedDisableEnable = false;           // deactivates and reactivates the object each time the screen changes
    bool isUseCustomCurve = false;              // otherwise the curve of BoxholdWindowTimer
    Curve customCurve = Curve::Linear(0, 0, 1, 1);
    Rectangle& myRectTransorm() const;
    float GetLerpVal(float t) const;

    void SetHideAnim(float lerpVal, BoxholdCommands toCommand) override;
    void SetShowAnim(float lerpVal, BoxholdCommands toCommand) override;
    void PreAnimShow(BoxholdCommands command) override;
    void PostAnimHide(BoxholdCommands command) override;
    void ApplyComand(BoxholdCommands) override {}
};

// A window that stays hidden for new players. It appears once a player who has trophies finishes a round in the first
// three places, or after the tutorials have been skipped.
class BoxholdWindowNews : public BoxholdWindowAnimated
{
public:
    bool IsVisibleOnMode(BoxholdCommands command) const override;
};
}
