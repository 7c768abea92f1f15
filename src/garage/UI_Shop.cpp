#include "garage/UI_Shop.h"

#include "app/AudioSystemManager.h"
#include "app/LocalPlatform.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "flow/UI_AdVideoUniversal.h"
#include "garage/boxes/BlackMarketController.h"
#include "garage/DromvexShopController.h"
#include "garage/ShopInAppPurchase.h"
#include "garage/UI_ShopItem.h"
#include "profile/PlayerScript.h"
#include "ui/ScrollHelpers.h"

using namespace BoxholdUI;

bool UI_Shop::IsOpenForPlayer()
{
    return PlayerScript::playerScript().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::NewModes);
}

// --------------------------------------------------------------------------------------------------------------- pages
void UI_Shop::OnCreated()
{
    if (instance && !(instance == this))
        return Owner().Root().Destroy();
    instance = this;
    Owner().MakePersistent();
    AddWindow(*this);
    ShopRestartInit();
    if (adPlace)
        InitRewardButton();
}

void UI_Shop::InitRewardButton()
{
    adButton = UI_AdVideoUniversal::InstallAdButton(
        *adPlace, [] { ReciveAdReward(); }, Texts::Get("ID_sh2_extra_currency"), nullptr, AdManager::kShopCry);
}

void UI_Shop::OpenShop(ShopPages page)
{
    if (!IsOpenForPlayer())
        return;
    AudioSystemManager::ClickSound();
    Push(BoxholdCommands::shop);
    if (instance)
        instance->ShowPage(page);
}

void UI_Shop::ShowPage(ShopPages page)
{
    StartRoutine(ScrollTo(int(page)));
}

Routine UI_Shop::ScrollTo(int page)
{
    co_yield NextFrame(); // wait for the layout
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
        ShowTabs(scrollAnchorer->Nearest()); // the player has scrolled
}

void UI_Shop::ApplyComand(BoxholdCommands command)
{
    SetVisible(command == BoxholdCommands::shop);
}

void UI_Shop::SetVisible(bool isVisible)
{
    const bool isKnown = BlackMarketController::IsKnown();
    blackMarket->SetActive(isVisible && isKnown); // inactive while hidden: its countdown would replace expired offers
    if (isVisible)
    {
        tabs.at(std::size_t(ShopPages::blackMarket))->Owner().SetActive(isKnown);
        ShowTabs(openPage);
        ShowPage(ShopPages(openPage)); // again, because showing the black market changes the layout
        UpdateItems();
        if (adButton)
        {
            SetCurrentAdVideoButton(adButton.Get());
            UpdateAdRewards();
        }
    }
    BoxholdWindow::SetVisible(isVisible);
}

void UI_Shop::UpdateItems()
{
    for (UI_ShopItem* item : Owner().GetAllBelow<UI_ShopItem>())
        item->VisualUpdate();
}

int UI_Shop::CountClaimableItems(const Object& page)
{
    const auto presents = page.GetAllBelow<UI_ShopFreeItem>(/*inactiveToo*/ true);
    return int(std::ranges::count_if(presents, [](const UI_ShopFreeItem* item) { return item->CanClaim(); }));
}

void ShopAlert::OnEnabled()
{
    StartRoutine(Watch());
}

Routine ShopAlert::Watch()
{
    for (;;)
    {
        const int count = UI_Shop::instance && UI_Shop::IsOpenForPlayer()
                              ? UI_Shop::CountClaimableItems(page ? *page : UI_Shop::instance->Owner())
                              : 0;
        txt->Owner().SetActive(count > 0);
        txt->SetText(Join(count));
        co_yield Seconds(1);
    }
}

// ------------------------------------------------------------------------------------------------------------- service
void UI_Shop::ShopRestartInit()
{
    StartRoutine(Restart());
}

Routine UI_Shop::Restart()
{
    refreshButon->interactable = false;
    co_yield Seconds(LocalPlatform::behaviour.delay);
    if (ShopInAppPurchaseController::StartInit())
        ShopInitComplete();
    else
        ShopInitFailedWithError("no service");
}

void UI_Shop::ShopInitComplete()
{
    refreshButon->interactable = true;
    UpdateItems();
    if (IsVisible())
        ShowPage(ShopPages::coins);
}

void UI_Shop::ShopInitFailedWithError(std::string_view)
{
    LogInfo(" && Shop Init Fail");
    ErrorText->SetKey("ID_sh2_connect_try_again");
    refreshButon->interactable = true;
    UpdateItems();
}

void UI_Shop::StartBuy(const std::string& indx)
{
    StartRoutine(BuyWhenReady(indx));
}

Routine UI_Shop::BuyWhenReady(std::string indx)
{
    using Service = ShopInAppPurchaseController;
    for (float t = 0; t < 1 && Service::currSate != Service::InAppPurchaseStateMy::Ready; t += Clock::FrameTime())
        co_yield NextFrame();
    Service::InitBuyItem(indx); // does nothing if it still isn't ready
}

// ----------------------------------------------------------------------------------------------------- rewarded videos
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
    for (const AdReward& reward : rewards)
    {
        isRewardCry = reward.worth.isCrystalCost, rewardCount = reward.worth.cost, rewardKey = reward.key;
        if (!today.IsCanShowAdToday(rewardKey))
            continue;
        button->SetOnRewardAndKey([] { ReciveAdReward(); }, Texts::Get("ID_sh2_extra_currency"), rewardKey);
        button->SetRewardCost(&reward.worth);
        return button->RunAdChecker();
    }
    button->HideButton();
}

void UI_Shop::ReciveAdReward()
{
    PlayerScript& player = PlayerScript::playerScript();
    if (isRewardCry)
        player.AddCry(rewardCount, false);
    else
    {
        Preferences::SetInt("CountCoinsVideo", Preferences::GetInt("CountCoinsVideo") + 1);
        player.AddGold(rewardCount, false);
    }
    UpdateAdRewards();
}

void MainMenuAdReward::OnEnabled()
{
    // When the player returns to the main screen, takes over again from the video buttons of other screens.
    Boxhold::DromvexShopController::onEnterRoot.Add(this, &MainMenuAdReward::Offer);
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

DESCRIBE(UI_Shop, BoxholdWindow, scrollAnchorer, tabs, blackMarket, adPlace, ErrorText, refreshButon, ClickTab,
         ShopRestartInit, StartBuy);
DESCRIBE(ShopAlert, Component, page, txt);
DESCRIBE(MainMenuAdReward, Component, adButton);
