#pragma once
#include "garage/BoxholdWindow.h"

class Button;
class Text;
class UI_AdVideoUniversal;
class UI_ScrollAnchorer;

namespace BoxholdUI
{
enum class ShopPages
{
    coins,
    blackMarket,
    boxes,
    real // special offers
};

// The shop: one scrolling list with a tab for each page. It also manages the small rewards for watching videos, which
// have daily limits. Only the video button that was shown last offers them.
class UI_Shop : public BoxholdWindow
{
public:
    static inline Ref<UI_Shop> instance;
    static bool IsOpenForPlayer();        // unlocked at the end of the last tutorial
    static void OpenShop(ShopPages page); // does nothing while the shop is locked
    void ShowPage(ShopPages page);
    void ClickTab(int page);
    void ApplyComand(BoxholdCommands command) override;
    void SetVisible(bool isVisible) override;
    static int CountClaimableItems(const Object& page);

    // --- service for special offers
    void ShopRestartInit();
    void ShopInitComplete();
    void ShopInitFailedWithError(std::string_view erorString);
    void StartBuy(const std::string& indx); // waits up to a second for the service to start

    // --- rewarded videos
    static void OfferVideo(UI_AdVideoUniversal& button); // call it when a screen with a video button opens
    static void SetCurrentAdVideoButton(UI_AdVideoUniversal* button);
    static void UpdateAdRewards();
    static void ReciveAdReward();

private:
    void OnCreated() override;
    void OnFrame() override;
    void ShowTabs(int page);
    Routine ScrollTo(int page);
    Routine Restart();
    Routine BuyWhenReady(std::string indx);
    void InitRewardButton();
    void UpdateItems();
    Ref<UI_ScrollAnchorer> scrollAnchorer;
    std::vector<Ref<Button>> tabs; // indexed by ShopPages
    Ref<Object> blackMarket, adPlace;
    Ref<UI_AdVideoUniversal> adButton;
    Ref<Text> ErrorText;
    Ref<Button> refreshButon;
    int openPage = int(ShopPages::real);
    static inline Ref<UI_AdVideoUniversal> abVideoBtn;
    static inline bool isRewardCry = true; // current reward: crystals, otherwise coins
    static inline int rewardCount = 1;
    static inline std::string rewardKey; // key of its daily counter in AdManager
};
}

// Badge with the number of free items that wait in the shop, or on one of its pages.
class ShopAlert : public Component
{
    void OnEnabled() override;
    Routine Watch();
    Ref<Object> page;
    Ref<Text> txt;
};

// Offers a rewarded video on the screen where it is placed.
class MainMenuAdReward : public Component
{
    void OnEnabled() override;
    void OnDisabled() override;
    void Offer();
    Ref<UI_AdVideoUniversal> adButton;
};
