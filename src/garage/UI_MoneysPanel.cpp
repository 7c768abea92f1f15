#include "garage/UI_MoneysPanel.h"

#include "app/Constants.h"
#include "app/MoneyFormater.h"
#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/maths/Dice.h"
#include "engine/sound/AudioSource.h"
#include "garage/BoxholdWindowTimer.h"
#include "garage/PopUpManager.h"
#include "garage/UI_Shop.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;

void UI_MoneysPanel::OnEnabled()
{
    PlayerScript::onMoneyChange.Add(this, &UI_MoneysPanel::CheckState);
    onPermanentChange.Add(this, &UI_MoneysPanel::CheckState);
    nowCry = PlayerScript::playerCry();
    nowCoins = PlayerScript::playerCoins();
    Show(nowCoins, nowCry);
    CheckState();
}

void UI_MoneysPanel::OnDisabled()
{
    PlayerScript::onMoneyChange.RemoveAll(this);
    onPermanentChange.RemoveAll(this);
}

bool UI_MoneysPanel::IsVisibleOnMode(BoxholdCommands command) const
{
    return isPermanetnShow || BoxholdWindowAnimated::IsVisibleOnMode(command);
}

bool UI_MoneysPanel::IsVisible() const
{
    return isPermanetnShow || BoxholdWindowAnimated::IsVisible();
}

// On screens without a settings button, moves the panel to where that button would be.
void UI_MoneysPanel::PreAnimShow(BoxholdCommands command)
{
    using enum BoxholdCommands;
    constexpr BoxholdCommands without[] = {shop, selectGame, profile, leagueList, missions, events};
    const bool isAlone = std::ranges::find(without, command) != std::end(without);
    onShowRect.x = onHideRect.x = isAlone ? 128 : 0;
    for (const Ref<Button>& buy : buyButtons)
    {
        buy->interactable = UI_Shop::IsOpenForPlayer();
        buy->Owner().Find("Plus")->SetActive(buy->interactable);
    }
    BoxholdWindowAnimated::PreAnimShow(command);
}

void UI_MoneysPanel::Show(int coins, int crystals)
{
    cointText->SetText(MoneyFormater::IntToMoneyString(coins));
    cryText->SetText(MoneyFormater::IntToMoneyString(crystals));
}

void UI_MoneysPanel::CheckState()
{
    if (currentRout.IsRunning())
        return;
    LogInfo("-- CheckState --");
    if (nowCry != PlayerScript::playerCry() || nowCoins != PlayerScript::playerCoins())
        currentRout = StartRoutine(Count());
}

void UI_MoneysPanel::OpenCry()
{
    UI_Shop::OpenShop(ShopPages::real);
}

void UI_MoneysPanel::OpenCoins()
{
    UI_Shop::OpenShop(ShopPages::coins);
}

void UI_MoneysPanel::OnFrame()
{
    for (const Touch& touch : Input::Touches())
        lastTap = touch.position;
}

bool UI_MoneysPanel::Throw(const Text& counter, int won) const
{
    constexpr int most = 8;
    if (won <= 0)
        return false;
    const Rect place = Rectangle::Of(counter.Owner()).Pixels();
    const Vector2 purse{place.x + place.height / 2, place.Middle().y}; // centre of the currency icon
    for (int i = 0; i < std::min(won, most); ++i)
    {
        Object& thrown = Copy(Template("FlyingMoney"), &Owner());
        thrown.Get<Image>()->sprite = counter.icon;
        const Vector2 aside = Canvas::ToPixels({Dice::Float(-80, 80), Dice::Float(-60, 60)});
        thrown.Get<UI_FlyingMoney>()->Fly(lastTap + aside, purse, 0.04f * float(i));
    }
    return true;
}

void UI_FlyingMoney::Fly(Vector2 from, Vector2 to, float delay)
{
    Rectangle::Of(Owner()).SetAnchors({0, 0});
    Rectangle::Of(Owner()).SetAnchoredPosition(Canvas::ToUnits(from));
    StartRoutine(Move(from, to, delay));
}

Routine UI_FlyingMoney::Move(Vector2 from, Vector2 to, float delay)
{
    constexpr float time = 0.55f; // seconds
    co_yield Seconds(delay);
    for (float t = 0; t < time; t += Clock::UnscaledFrameTime())
    {
        const float way = t / time;
        Rectangle::Of(Owner()).SetAnchoredPosition(Canvas::ToUnits(Lerp(from, to, way * way)));
        co_yield NextFrame();
    }
    Owner().Destroy();
}

Routine UI_MoneysPanel::Count()
{
    constexpr float countTime = 0.5f; // seconds
    while (PopUpManager::IsOpen())
        co_yield NextFrame();
    const int fromCry = nowCry, fromCoins = nowCoins;
    if (!IsVisible() && Screens::IsGarageShown()) // rounds show money in their own way
    {
        isPermanetnShow = true;
        BoxholdWindowTimer::RunPersonalAnimationForWindow(*this, true);
        co_yield Seconds(0.41f);
        isPermanetnShow = false;
    }
    if (Screens::IsGarageShown())
    {
        const bool isCoins = Throw(*cointText, PlayerScript::playerCoins() - fromCoins);
        if (Throw(*cryText, PlayerScript::playerCry() - fromCry) || isCoins)
            co_yield Seconds(0.5f); // until the first coins or crystals arrive
        sound->Play();
    }
    for (float t = 0; t < countTime;)
    {
        t += Clock::FrameTime();
        const auto blend = [&](int from, int to)
        { return Truncate(Lerp(float(from), float(to), Clamp01(t / countTime))); };
        Show(blend(fromCoins, PlayerScript::playerCoins()), blend(fromCry, PlayerScript::playerCry()));
        co_yield NextFrame();
    }
    sound->Stop();
    nowCry = PlayerScript::playerCry();
    nowCoins = PlayerScript::playerCoins();
    Show(nowCoins, nowCry);
    if (!IsVisibleOnMode(TopCommand())) // hides the panel again if it was only shown for this animation
        SetVisible(false);
}

// --------------------------------------------------------------------------------------------------------------- level
int XPshower::currentPlayerRate()
{
    return PlayerScript::playerScript().GetRate() - Constants::StartOfLevel(PlayerScript::playerLevel());
}

void XPshower::OnEnabled()
{
    PlayerScript::onRateChange.Add(this, &XPshower::OnRateChange);
    const int now = currentPlayerRate();
    OnRateChangedAnimation(now, now);
}

void XPshower::OnDisabled()
{
    PlayerScript::onRateChange.RemoveAll(this);
}

void XPshower::OnRateChange(int from, int to)
{
    const int start = Constants::StartOfLevel(PlayerScript::playerLevel());
    OnRateChangedAnimation(from - start, to - start);
}

void XPshower::OnRateChangedAnimation(int from, int to)
{
    if (levelText)
        levelText->SetText(Join(PlayerScript::playerLevel()));
    if (from == to)
        SetCurRate(from);
    else if (Owner().IsActive())
        StartRoutine(Count(from < 0 || from > to ? 0 : from, to));
}

Routine XPshower::Count(int from, int to)
{
    for (float t = 0; t <= 1;)
    {
        t += Clock::FrameTime();
        SetCurRate(Truncate(Lerp(float(from), float(to), t)));
        co_yield NextFrame();
    }
}

void XPshower::SetCurRate(int rate)
{
    const int level = PlayerScript::playerLevel(),
              span = Constants::StartOfLevel(level + 1) - Constants::StartOfLevel(level);
    const std::string all = span > 0 ? Join("<color=grey> / ", MoneyFormater::IntToMoneyString(span), "</color>") : "";
    rateText->SetText(Join("<b>", MoneyFormater::IntToMoneyString(rate), "</b>", all));
    for (const Ref<Image>& filled : {imageFiller, levelRing})
        if (filled)
            filled->fill = span > 0 ? Clamp01(float(rate) / float(span)) : 1; // full at the last level
}

DESCRIBE(UI_FlyingMoney, Component);
DESCRIBE(UI_MoneysPanel, BoxholdWindowAnimated, cointText, cryText, buyButtons, sound, OpenCry, OpenCoins);
DESCRIBE(XPshower, Component, levelText, rateText, imageFiller, levelRing);
