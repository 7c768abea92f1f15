#include "hud/RaceRewardsWindow.h"

#include "app/AdManager.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/CountdownText.h"
#include "app/MoneyFormater.h"
#include "app/TextTools.h"
#include "engine/core/Clock.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/sound/AudioSource.h"
#include "engine/storage/Texts.h"
#include "flow/UI_AdVideoUniversal.h"
#include "garage/PopUpManager.h"
#include "hud/UI_InGameBlackLines.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "ui/UI_StarCounter.h"

static constexpr auto Money = MoneyFormater::IntToMoneyString;

// Returns a text about the league that the player has reached or lost, or about the trophies at stake. Empty if the
// league is the same and no trophies were lost.
static std::string AboutTrophies(const GameMissionController& round)
{
    const int change = round.trophiesGet, now = PlayerScript::playerTrophies();
    const int league = LootBoxLibrary::GetLeagueByRate(now), before = LootBoxLibrary::GetLeagueByRate(now - change);
    if (league > before)
        return WithNumber(Join("<color=#5BD66F>", Texts::Get("ID_ui_league_won", "ui"), "</color>"), Join(league));
    if (change >= 0)
        return "";
    if (league == before)
        return round.StakeText(round.trophiesAtStake);
    const std::string text =
        WithNumber(Texts::Get("ID_ui_league_lost", "ui"), Join(LootBoxLibrary::leagueSteps[league - 1] - now));
    return WithNumber(text, Join(league), "{Y}");
}

void RaceRewardsWindow::InitThis()
{
    const GameMissionController* round = GameMissionController::Instance();
    if (!round)
        return;
    rate = 1;
    recivedRate = 0;
    boxes = round->recivedLootBox >= 0;
    lines.clear();
    ShowHeadings(*round);
    // An overheated trailer isn't paid.
    const bool isLoadPaid = round->IsDeliveryWay() && round->pay.gold + round->pay.xp > 0;
    bonusYelowLine->Find("What")->Get<Text>()->SetKey(isLoadPaid ? "cool_load" : "bonus");
    bonusText->SetActive(false);
    boxPanel->SetActive(false);
    UI_InGameUIs::ShowRestart(*buttonRestart, *round);
    UI_InGameUIs::instance().blackLines->ShowPanels(true);
    Owner().SetActive(true);
    if (adButton)
        adButton->Owner().Destroy();
    if (round->pay.GoldSum() + round->pay.XPSum() > 0)
    {
        adButton = UI_AdVideoUniversal::InstallAdButton(
            *adPlace, [this] { AdClicked(); }, Join(Texts::Get("ID_sh2_extra_loot"), " <size=44>×2</size>"), nullptr,
            AdManager::kDoubleReward);
        adButton->RunAdChecker();
    }
    ShowStars(*round);
    SetRewards(*round);
}

// Uses the same headings as the results: a place, victory or defeat, or a delivery.
void RaceRewardsWindow::ShowHeadings(const GameMissionController& round)
{
    Text& what = *resultGold->Owner().Parent()->Find("What")->Get<Text>();
    if (round.HasTeams())
    {
        placeText->SetKey(round.IsWon() ? "ID_sh2_football_victory" : "ID_sh2_football_defeat");
        what.SetKey("result_trashball");
    }
    else if (round.IsDeliveryWay())
    {
        placeText->SetText(round.GetModeName());
        what.SetKey("finish");
    }
    else
    {
        placeText->SetText(Join(Texts::Get("ID_sh2_PosResult"), " <b>", round.GetMyFinishPosition() + 1, "</b>"));
        what.SetKey("place");
    }
}

void RaceRewardsWindow::ShowStars(const GameMissionController& round)
{
    const SubContractCondition* stars = round.subContractCondition();
    const bool isForStars = stars && stars->Count() > 0;
    starsLine->SetActive(isForStars);
    if (isForStars)
        starsRow->SetStars(round.onStartSave.starsCount(), round._nowStars, stars->Count(), /*delay*/ 1);
}

void RaceRewardsWindow::OnDisabled()
{
    PlayerScript::onMoneyChange.RemoveAll(this);
    PopUpManager::customAction = nullptr;
}

void RaceRewardsWindow::SetRewards(const GameMissionController& round)
{
    const int change = round.trophiesGet;
    trophiesText->SetText(Join(change < 0 ? "<color=#FF7272>−" : "<color=#5BD66F>+", std::abs(change), "</color> (",
                               Money(PlayerScript::playerTrophies()), ")"));
    aboutTrophies->SetText(AboutTrophies(round));
    const GameMissionController::Pay& pay = round.pay;
    const bool isPaid = round.rewardMoney != 0; // otherwise only the bonus was earned
    bonusYelowLine->SetActive(isPaid);
    allRate = rate * pay.XPSum();

    std::vector<Line> now = {
        {resultGold, "", 0, isPaid ? pay.gold : pay.goldBonus},
        {resultXP, "", 0, isPaid ? pay.xp : pay.xpBonus},
        {bonusGold, "+", 0, pay.goldBonus},
        {bonusXP, "+", 0, pay.xpBonus},
        {perkBonusGoldText, "+", 0, pay.goldPerks},
        {perkBonusXPText, "+", 0, pay.xpPerks},
        {totalGold, "", 0, pay.GoldSum()},
        {totalXP, "", 0, pay.XPSum()},
    };
    for (std::size_t i = 0; i < now.size(); ++i)
    {
        now[i].from = lines.empty() ? 0 : lines[i].to;
        now[i].to *= rate;
        now[i].text->SetText(Join(now[i].sign, Money(now[i].from)));
    }
    lines = std::move(now);
    ShowStartOfBar();
    StartRoutine(Play());
}

// Counts up the rows of the table, and with the last one the player's balance. Then the loot box appears and the ring
// fills.
Routine RaceRewardsWindow::Play()
{
    PlayerScript& player = PlayerScript::playerScript();
    const int gold = player.GetGold();
    const Line& total = lines[lines.size() - 2]; // coins; the last line is XP
    const int won = total.to - total.from;
    coins->SetText(Money(gold - won));
    crystals->SetText(Money(player.GetCry()));

    constexpr float time = 0.3f; // seconds per row
    sound->Play();
    for (std::size_t i = 0; i < lines.size(); i += 2)
    {
        if (lines[i].from == lines[i].to && lines[i + 1].from == lines[i + 1].to)
            continue;
        const bool isTotal = i + 2 == lines.size();
        for (float t = 0; t < time;)
        {
            t += Clock::FrameTime();
            const auto count = [way = Clamp01(t / time)](int from, int to)
            { return Money(from + RoundHalfEven(way * float(to - from))); };
            for (const Line& line : {lines[i], lines[i + 1]})
                line.text->SetText(line.sign + count(line.from, line.to));
            if (isTotal)
                coins->SetText(count(gold - won, gold));
            co_yield NextFrame();
        }
    }
    sound->Stop();
    // The balance can still change, because completed tasks and the windows that follow can also pay rewards.
    PlayerScript::onMoneyChange.Add(this, &RaceRewardsWindow::ShowPurse);
    ShowPurse();
    if (const GameMissionController* round = GameMissionController::Instance())
        ShowBox(*round);
    PopUpManager::customAction = [this](PopUpManager::Done done) { StartRoutine(RunBar(std::move(done))); };
    PopUpManager::CheckWindows();
}

void RaceRewardsWindow::ShowPurse()
{
    coins->SetText(Money(PlayerScript::playerCoins()));
    crystals->SetText(Money(PlayerScript::playerCry()));
}

static std::string WaitForNewestBox()
{
    const Inventory& items = PlayerScript::playerScript().inventory();
    return CountdownText(TimeSpan(items.GetBox(items.boxesCount() - 1)->WaitOpen()) * OneSecond);
}

void RaceRewardsWindow::ShowBox(const GameMissionController& round)
{
    if (round.wonLootBox < 0)
        return;
    const LootboxData& box = Library::instance().lootBoxSettings.boxes.at(std::size_t(round.wonLootBox));
    boxSprite->sprite = box.boxSprite();
    boxNew->SetActive(boxes > 0);
    boxNameText->SetText(boxes == 2 ? box.boxTitle() + " ×2" : box.boxTitle());
    boxTimeText->SetText(boxes == rate ? Join(Texts::Get("ID_ui_opens_in", "ui"), " ", WaitForNewestBox())
                                       : Texts::Get(boxes > 0 ? "ID_ui_second_box_lost" : "ID_ui_box_lost", "ui"));
    boxPanel->SetActive(true);
    if (boxes == rate)
        sound->PlayOnce("card_rare");
}

// ---------------------------------------------------------------------------------------------------------- level ring
// Returns the XP between this level and the next, or 0 for the last level.
static int XPOfLevel(int level)
{
    return Constants::StartOfLevel(level + 1) - Constants::StartOfLevel(level);
}

static float Fill(int xp, int level)
{
    const int length = XPOfLevel(level);
    return length > 0 ? Clamp01(float(xp - Constants::StartOfLevel(level)) / float(length)) : 1;
}

void RaceRewardsWindow::ShowStartOfBar()
{
    PlayerScript& player = PlayerScript::playerScript();
    // The result window of the delivery has already filled the ring.
    const bool wasShown = rate == 1 && RoundView::Now().IsDeliveryWay();
    const int seen = wasShown ? player.GetRate() : player.data.lastCheckedRate;
    if (wasShown)
        recivedRate = float(allRate);
    wasLvl = lvl = PlayerScript::GetLevelByRate(seen);
    willLvl = player.level();
    dXP = XPOfLevel(wasLvl);
    currentVal = Fill(seen, wasLvl);
    textLevelUp->SetActive(false);
    SetBar(currentVal);
}

void RaceRewardsWindow::SetBar(float fill)
{
    LvlCircle->fill = fill;
    NumLevel->SetText(Join(lvl));
    GetXP->SetText(Join("+", Money(Truncate(recivedRate)), " XP"));
    const int needed = dXP - Truncate(float(dXP) * fill);
    const std::string text = WithNumber(Texts::Get("ID_ui_to_level", "ui"), Join("<b>", Money(needed), "</b>"));
    NeedXP->SetText(dXP > 0 ? WithNumber(text, Join(lvl + 1), "{Y}") : Texts::Get("ID_ui_max_level", "ui"));
}

Routine RaceRewardsWindow::RunBar(std::function<void()> then)
{
    ShowStartOfBar();
    const bool isLevelUp = wasLvl < willLvl;
    const float target = isLevelUp ? 1 : Fill(PlayerScript::playerScript().GetRate(), willLvl);
    co_yield Seconds(0.5f);
    while (currentVal < target)
    {
        const float step = Clock::UnscaledFrameTime() * fillSpeed;
        recivedRate = std::min(float(allRate), recivedRate + step * float(dXP));
        currentVal = std::min(target, currentVal + step);
        if (currentVal == target && !isLevelUp)
            recivedRate = float(allRate);
        SetBar(currentVal);
        co_yield NextFrame();
    }
    if (isLevelUp)
    {
        co_yield Seconds(0.2f);
        textLevelUp->SetActive(true);
        NumLevel->SetText(Join(++lvl));
        NeedXP->SetText("");
        co_yield Seconds(1);
        textLevelUp->SetActive(false); // the next window also announces the level
    }
    then();
}

// ------------------------------------------------------------------------------------------------------------- buttons
void RaceRewardsWindow::ReciveReward()
{
    LogInfo("!!! END GAME WINDOW REWARD");
    if (GameMissionController* round = GameMissionController::Instance())
    {
        PlayerScript::onMoneyChange.RemoveAll(this); // Double() animates the new balance
        round->ReciveRewardsOnlyItems();
        boxes += round->recivedLootBox >= 0;
        StopRoutines();
        sound->Stop();
        StartRoutine(Double());
    }
}

Routine RaceRewardsWindow::Double()
{
    bonusText->SetActive(true);
    co_yield Seconds(1);
    bonusText->SetActive(false); // the text covers the ring
    rate = 2;
    if (const GameMissionController* round = GameMissionController::Instance())
        SetRewards(*round);
}

void RaceRewardsWindow::RestartLevel()
{
    AudioSystemManager::ClickSound();
    UI_InGameUIs::RestartRound();
}

void RaceRewardsWindow::PressNext()
{
    AudioSystemManager::ClickSound();
    UI_InGameUIs::LeaveRound();
}

DESCRIBE(RaceRewardsWindow, Component, resultGold, resultXP, bonusGold, bonusXP, perkBonusGoldText, perkBonusXPText,
         totalGold, totalXP, trophiesText, aboutTrophies, placeText, coins, crystals, bonusYelowLine, buttonRestart,
         bonusText, adPlace, LvlCircle, NumLevel, GetXP, NeedXP, textLevelUp, starsLine, starsRow, boxPanel, boxNew,
         boxSprite, boxNameText, boxTimeText, sound, RestartLevel, PressNext);
