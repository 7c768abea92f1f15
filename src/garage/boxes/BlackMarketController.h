#pragma once
// The black market: three offers that change every few minutes. One of them is what the player needs most. Each can be
// bought as often as one likes, for more each time.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/storage/DateTime.h"
#include "profile/BlackMarketSave.h"
#include <optional>

class ButtonFace;
class Text;
class UI_Card;

class BlackMarketItem : public Component // one offer on the page
{
public:
    void SetItem(int offer); // its place among the player's offers
    void Click();

private:
    void Buy(std::int64_t ofPeriod, int askedPrice);
    Ref<Text> priceText;
    Ref<UI_Card> cardUI;
    Ref<ButtonFace> button;
    Ref<Object> useful; // shown if the player can use what is offered
    int place = 0;
};

class BlackMarketController : public Component
{
public:
    static constexpr TimeSpan TimeToRefresh = 4 * OneMinute;
    static constexpr int kCryResetCost = 1;
    static inline Signal<> onShow, onHide;

    static bool IsKnown();                           // a new player does not see it yet
    static std::vector<BlackMarketSave>& GetItems(); // new ones when their time is over
    static TimeSpan GetTimeForRefresh();             // below 0: new ones are due
    static void Reload();                            // the page, if it is open

    void Build();
    void ResetItems();
    void ResetClickAd();
    void ResetClickCry();

    // --- offers
    static BlackMarketSave Generate();
    static std::optional<BlackMarketSave> GenerateUsefulCardByCount(); // the fewest parts are missing
    static BlackMarketSave GenerateUsefulCard();                       // the car that gains most

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Routine Count();
    std::vector<Ref<BlackMarketItem>> items;
    Ref<Text> timer, cryCostText;
    Ref<Object> adSkipBtn, crySkipBtn;
    static inline Ref<BlackMarketController> _instance;
};

// Lights up while there are offers that the player has not seen.
class BlackMarketAlert : public Component
{
    void OnEnabled() override;
    void OnDisabled() override;
    void Check();
    void Hide();
    Routine ShowLater(TimeSpan left);
    Ref<Object> iconObj;
    RoutineHandle later;
};
