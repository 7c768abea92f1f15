#pragma once
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include "garage/BoxholdWindow.h"

class Rectangle;

namespace BoxholdUI
{
// Slides in and out while screens change. One that is seen on both screens goes out and comes back.
class BoxholdWindowAnimated : public BoxholdWindow
{
public:
    Vector2 onShowRect{0, 0}, onHideRect{0, 0}; // its anchored positions, y upward
    bool isNeedDisableEnable = false;           // what lies in it is laid out anew before each show
    bool isUseCustomCurve = false;              // else the one that all share
    Curve customCurve = Curve::Linear(0, 0, 1, 1);
    Rectangle& myRectTransorm() const;
    float GetLerpVal(float t) const;

    void SetHideAnim(float lerpVal, BoxholdCommands toCommand) override;
    void SetShowAnim(float lerpVal, BoxholdCommands toCommand) override;
    void PreAnimShow(BoxholdCommands command) override;
    void PostAnimHide(BoxholdCommands command) override;
    void ApplyComand(BoxholdCommands) override {}
};

// Hidden until the player has been told about it.
class BoxholdWindowNews : public BoxholdWindowAnimated
{
public:
    bool IsVisibleOnMode(BoxholdCommands command) const override;
};
}
