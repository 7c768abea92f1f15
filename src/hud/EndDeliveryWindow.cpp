#include "hud/EndDeliveryWindow.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/MoneyFormater.h"
#include "app/TextTools.h"
#include "engine/core/Clock.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "hud/GUIinGame2.h"
#include "hud/ResultTable.h"
#include "hud/UI_DeliveryTemperature.h"
#include "hud/UI_InGameUIs.h"
#include "modes/EndlessModeGameController.h"
#include "profile/PlayerScript.h"
#include "ui/ShownName.h"
#include <limits>

static constexpr auto Money = MoneyFormater::IntToMoneyString;

void EndDeliveryWindow::InitThis()
{
    const EndlessModeGameController* const round = EndlessModeGameController::Instance();
    if (!round)
        return;
    LogInfo("END DELIVERY");
    UI_InGameUIs::instance().BeginResults(Owner());
    UI_LootBoxWindowSoloCard::PreloadLootboxReciver();
    FillFigures(*round);
    allRate = round->pay.XPSum();
    StartRoutine(RunBar(round->rateInStart));
}

void EndDeliveryWindow::FillFigures(const EndlessModeGameController& round)
{
    const GameMissionController::Pay& pay = round.pay;
    const bool hasTwoLines = !round.fail && round.rewardMoney != 0; // otherwise only the bonus was earned
    coins->SetText(Money(hasTwoLines ? pay.gold : pay.goldBonus));
    expirienc->SetText(Money(hasTwoLines ? pay.xp : pay.xpBonus));
    bonusYelowLine->SetActive(hasTwoLines);
    coinsBonus->SetText("+" + Money(pay.goldBonus));
    expiriencBonus->SetText("+" + Money(pay.xpBonus));
    totalCoins->SetText(Money(pay.GoldSum()));
    totalExpirienc->SetText(Money(pay.XPSum()));

    if (trophies)
    {
        trophies->Owner().SetActive(round.trophiesGet < 0); // beginners have none to lose
        trophies->SetText(round.StakeText(-round.trophiesGet));
    }
    driver->SetText(ShownName(round.Me()->name));
    mapName->SetKey(round.nameDecorative());
    timeEnd->SetText(GUIinGame2::FloatToTimeString(GameMissionController::inGameTimeFloat(), true));
    kills->SetText(Join(round.Me()->LvlKill));
    place->SetText(Join(round.GetMyFinishPosition() + 1));
    medal->color = ResultTable::PlaceColor(round.GetMyFinishPosition());
    const int tenths = RoundHalfEven(round.currentTemperature() * 1000);
    water->SetText(Join(tenths / 10, Texts::Get("ID_ui_decimal_mark", "ui"), tenths % 10, '%'));
    heat->fill = round.currentTemperature();
}

// ---------------------------------------------------------------------------------------------------------- level ring
void EndDeliveryWindow::ShowBar(int rateInStart)
{
    const int start = Constants::StartOfLevel(lvl), end = Constants::StartOfLevel(lvl + 1);
    const bool isLast = end <= start;
    need = isLast ? std::numeric_limits<int>::max() : end - rateInStart;
    LvlCircle->fill = isLast ? 1 : Clamp01(float(rateInStart + get - start) / float(end - start));
    NumLevel->SetText(Join(lvl));
    GetXP->SetText(Join("+", Money(get), " XP"));
    const std::string needed =
        WithNumber(Texts::Get("ID_ui_to_level", "ui"), Join("<b>", Money(std::max(0, need - get)), "</b>"));
    NeedXP->SetText(isLast ? Texts::Get("ID_ui_max_level", "ui") : WithNumber(needed, Join(lvl + 1), "{Y}"));
}

Routine EndDeliveryWindow::RunBar(int rateInStart)
{
    constexpr float timeAnim = 2; // seconds
    lvl = PlayerScript::GetLevelByRate(rateInStart);
    get = 0;
    textLevelUp->SetActive(false);
    ShowBar(rateInStart);
    co_yield Seconds(1);
    for (float t = 0; t < 1 || get >= need; co_yield NextFrame())
    {
        t = std::min(1.f, t + Clock::FrameTime() / timeAnim);
        get = Truncate(float(allRate) * t);
        ShowBar(rateInStart);
        if (get < need)
            continue;
        co_yield Seconds(0.2f);
        textLevelUp->SetActive(false); // restarts its animation
        textLevelUp->SetActive(true);
        ++lvl;
        ShowBar(rateInStart);
        co_yield Seconds(1.2f);
    }
}

void EndDeliveryWindow::Next()
{
    AudioSystemManager::ClickSound();
    Owner().SetActive(false);
    const EndlessModeGameController* const round = EndlessModeGameController::Instance();
    const bool paysMore = round && !round->fail && (round->pay.GoldSum() > 0 || round->pay.XPSum() > 0);
    if (paysMore || (round && (round->trophiesGet > 0 || round->wonLootBox >= 0)))
        return UI_InGameUIs::instance().ShowRewards();
    UI_InGameUIs::LeaveRound(); // the rewards window would show nothing new, as the losses are shown here
}

DESCRIBE(EndDeliveryWindow, Component, trophies, driver, place, medal, mapName, timeEnd, kills, water, heat, coins,
         expirienc, coinsBonus, expiriencBonus, totalCoins, totalExpirienc, bonusYelowLine, textLevelUp, LvlCircle,
         NumLevel, GetXP, NeedXP, Next);
