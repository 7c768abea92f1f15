#include "garage/UI_Shop.h"

#include "app/AudioSystemManager.h"
#include "boxes/BlackMarketController.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "flow/ShopInAppPurchase.h"
#include "flow/UI_AdVideoUniversal.h"
#include "garage/DromvexShopController.h"
#include "profile/PlayerScript.h"
#include "ui/ScrollHelpers.h"

using namespace BoxholdUI;

bool UI_Shop::IsOpenForPlayer()
{
    return PlayerScript::playerScript().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::NewModes);
}

// ------------------------------------------------------------------------------------------------------------- the pages
void UI_Shop::OnCreated()
{
    if (instance && !(instance == this))
        return Owner().Root().Destroy();
    instance = this;
    Owner().Survive();
    AddWindow(*this);
    ShopInAppPurchaseController::StartInit();
    if (adPlace)
        SetCurrentAdVideoButton(&UI_AdVideoUniversal::InstallAdButton(
            *adPlace, [] { ReciveAdReward(); }, "", nullptr, AdManager::kShopCry));
}

void UI_Shop::OpenShop(ShopPages page)
{
    if (!instance || !IsOpenForPlayer())
        return;
    AudioSystemManager::ClickSound();
    Push(BoxholdCommands::shop);
    instance->ShowPage(page);
}

void UI_Shop::ShowPage(ShopPages page)
{
    StartRoutine(ScrollTo(int(page)));
}

Routine UI_Shop::ScrollTo(int page)
{
    co_yield NextFrame(); // laid out by then
    scrollAnchorer->ScrollTo(page);
    ShowTabs(page);
}

void UI_Shop::ClickTab(int page)
{
    AudioSystemManager::ClickSound("ui_tab");
    scrollAnchorer->GlideTo(page);
    ShowTabs(page);
}

void UI_Shop::ShowTabs(int page)
{
    openPage = page;
    for (std::size_t i = 0; i < tabs.size(); ++i)
        tabs[i]->interactable = int(i) != page;
}

void UI_Shop::OnFrame()
{
    if (IsVisible() && !scrollAnchorer->IsGliding() && scrollAnchorer->Nearest() != openPage)
        ShowTabs(scrollAnchorer->Nearest()); // a finger has moved it
}

void UI_Shop::ApplyComand(BoxholdCommands command)
{
    SetVisible(command == BoxholdCommands::shop);
}

void UI_Shop::SetVisible(bool isVisible)
{
    const bool isKnown = BlackMarketController::IsKnown();
    blackMarket->SetActive(isVisible && isKnown); // its offers change only while somebody looks
    if (isVisible)
    {
        tabs.at(1)->Owner().SetActive(isKnown);
        if (adPlace)
        {
            SetCurrentAdVideoButton(adPlace->GetBelow<UI_AdVideoUniversal>(/*inactiveToo*/ true));
            UpdateAdRewards();
        }
    }
    BoxholdWindow::SetVisible(isVisible);
}

// ---------------------------------------------------------------------------------------------------- presents for videos
struct AdReward
{
    const char* key;
    FullCost worth;
};
static const AdReward rewards[] = {{AdManager::kShopCry, {1, /*crystals*/ true}},
                                   {AdManager::kShopCoinsBig, {1000, false}},
                                   {AdManager::kShopCoins, {500, false}}};

void UI_Shop::SetCurrentAdVideoButton(UI_AdVideoUniversal* button)
{
    abVideoBtn = button;
}

void UI_Shop::OfferVideo(UI_AdVideoUniversal& button)
{
    if (!IsOpenForPlayer())
        return button.HideButton();
    SetCurrentAdVideoButton(&button);
    UpdateAdRewards();
}

void UI_Shop::UpdateAdRewards()
{
    UI_AdVideoUniversal* button = abVideoBtn.Get();
    if (!button)
        return;
    AdManager& today = PlayerScript::playerScript().data.adManager();
    const auto next = std::ranges::find_if(rewards, [&](const AdReward& r) { return today.IsCanShowAdToday(r.key); });
    if (next == std::end(rewards))
        return button->HideButton();
    reward = int(next - rewards);
    button->SetOnRewardAndKey([] { ReciveAdReward(); }, Texts::Get("ID_sh2_extra_currency"), next->key);
    button->SetRewardCost(&next->worth);
    button->RunAdChecker();
}

void UI_Shop::ReciveAdReward()
{
    PlayerScript& player = PlayerScript::playerScript();
    const FullCost& worth = rewards[reward].worth;
    if (worth.isCrystalCost)
        player.AddCry(worth.cost, false);
    else
    {
        Preferences::SetInt("CountCoinsVideo", Preferences::GetInt("CountCoinsVideo") + 1);
        player.AddGold(worth.cost, false);
    }
    UpdateAdRewards();
}

void MainMenuAdReward::OnEnabled()
{
    Boxhold::DromvexShopController::onEnterRoot.Add(this, &MainMenuAdReward::Offer); // the shop has its own button
    Offer();
}

void MainMenuAdReward::OnDisabled()
{
    Boxhold::DromvexShopController::onEnterRoot.RemoveAll(this);
}

void MainMenuAdReward::Offer()
{
    UI_Shop::OfferVideo(*adButton);
}

DESCRIBE(UI_Shop, BoxholdWindow, scrollAnchorer, tabs, blackMarket, adPlace, ClickTab);
DESCRIBE(MainMenuAdReward, Component, adButton);
