#include "garage/BoxholdWindowAnimated.h"

#include "engine/interface/Rectangle.h"
#include "garage/BoxholdWindowTimer.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;

Rectangle& BoxholdWindowAnimated::myRectTransorm() const
{
    return Rectangle::Of(Owner());
}

float BoxholdWindowAnimated::GetLerpVal(float t) const
{
    return isUseCustomCurve ? customCurve.At(t) : BoxholdWindowTimer::instance->Evalute(t);
}

void BoxholdWindowAnimated::SetHideAnim(float lerpVal, BoxholdCommands)
{
    if (IsVisible())
        myRectTransorm().SetAnchoredPosition(onShowRect + (onHideRect - onShowRect) * GetLerpVal(lerpVal));
}

void BoxholdWindowAnimated::SetShowAnim(float lerpVal, BoxholdCommands toCommand)
{
    if (IsVisible() || IsVisibleOnMode(toCommand)) // the slide continues while UI_ReciveItemWindow hides the window
        myRectTransorm().SetAnchoredPosition(onHideRect + (onShowRect - onHideRect) * GetLerpVal(lerpVal));
}

void BoxholdWindowAnimated::PreAnimShow(BoxholdCommands command)
{
    if (isNeedDisableEnable)
    {
        Owner().SetActive(false);
        Owner().SetActive(true);
    }
    if (IsVisibleOnMode(command))
        SetVisible(true);
}

void BoxholdWindowAnimated::PostAnimHide(BoxholdCommands command)
{
    if (!IsVisibleOnMode(command))
        SetVisible(false);
}

bool BoxholdWindowNews::IsVisibleOnMode(BoxholdCommands command) const
{
    return PlayerScript::playerScript().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::ShowMVP) &&
           BoxholdWindowAnimated::IsVisibleOnMode(command);
}

DESCRIBE(BoxholdWindowAnimated, BoxholdWindow, onShowRect, onHideRect, isNeedDisableEnable, isUseCustomCurve,
         customCurve);
DESCRIBE(BoxholdWindowNews, BoxholdWindowAnimated);
