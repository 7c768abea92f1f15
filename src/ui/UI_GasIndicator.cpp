#include "ui/UI_GasIndicator.h"

#include "app/Constants.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "profile/PlayerScript.h"

static GasController& Gas()
{
    return PlayerScript::playerScript().data.gas();
}

bool UI_GasIndicator::isFull()
{
    return Gas().gasNow() >= Constants::instance().kGasMax;
}

void UI_GasIndicator::OnEnabled()
{
    GasController::onConsume.Add(this, &UI_GasIndicator::GasUse);
    GasUse();
}

void UI_GasIndicator::OnDisabled()
{
    StopRoutines();
    GasController::onConsume.RemoveAll(this);
}

void UI_GasIndicator::GasUse()
{
    refresh.Stop();
    refresh = StartRoutine(Refresh());
}

Routine UI_GasIndicator::Refresh()
{
    for (;;)
    {
        UpdateVisual();
        TimerUpdate();
        if (isFull())
            co_return;
        co_yield Seconds(1);
    }
}

void UI_GasIndicator::UpdateVisual()
{
    const int now = Gas().gasNow(), most = Constants::instance().kGasMax;
    countText->SetText(now > 0 ? Join("<b>", now, "</b>/", most) : Join("-/", most));
    if (filler)
        filler->fill = Clamp01(float(now) / float(most));
}

void UI_GasIndicator::TimerUpdate()
{
    if (!timeText)
        return;
    if (isFull())
        return timeText->SetKey("ID_GasFull");
    const int left = int(Gas().secondsBeforeOneGas), minutes = left / 60;
    timeText->SetText(Join(minutes > 0 ? Join(minutes, ":") : "", SecondsToString(left % 60)));
}

std::string UI_GasIndicator::SecondsToString(int secs)
{
    return Join(secs > 9 ? "" : "0", secs);
}

DESCRIBE(UI_GasIndicator, Component, timeText, countText, filler);
