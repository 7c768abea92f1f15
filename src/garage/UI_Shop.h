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
    real // offers
};

// The shop: pages below each other, one tab for each. It also owns the small presents for videos: whichever button of
// that kind was shown last offers what is left of them today.
class UI_Shop : public BoxholdWindow
{
public:
    static inline Ref<UI_Shop> instance;
    static bool IsOpenForPlayer();        // after the lesson about new modes
    static void OpenShop(ShopPages page); // unless it is still closed for the player
    void ShowPage(ShopPages page);
    void ClickTab(int page);
    void ApplyComand(BoxholdCommands command) override;
    void SetVisible(bool isVisible) override;
    static int PresentsWaiting(const Object& page); // free things that could be taken now

    // --- the service that offers come from
    void ShopRestartInit();
    void ShopInitComplete();
    void ShopInitFailedWithError(std::string_view erorString);
    void StartBuy(const std::string& indx); // an offer; a service that is just starting gets a second

    // --- presents for videos
    static void OfferVideo(UI_AdVideoUniversal& button); // on the screen that opens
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
    std::vector<Ref<Button>> tabs; // by page
    Ref<Object> blackMarket, adPlace;
    Ref<UI_AdVideoUniversal> adButton; // in adPlace
    Ref<Text> ErrorText;
    Ref<Button> refreshButon;
    int openPage = 3;
    static inline Ref<UI_AdVideoUniversal> abVideoBtn;
    static inline bool isRewardCry = true; // what it offers now; else coins
    static inline int rewardCount = 1;
    static inline std::string rewardKey; // of its counter in AdManager
};
}

// Counts the free things that wait in the shop, or on one page of it.
class ShopAlert : public Component
{
    void OnEnabled() override;
    Routine Watch();
    Ref<Object> page;
    Ref<Text> txt;
};

// Offers a present for a video, wherever it is placed.
class MainMenuAdReward : public Component
{
    void OnEnabled() override;
    void OnDisabled() override;
    void Offer();
    Ref<UI_AdVideoUniversal> adButton;
};
