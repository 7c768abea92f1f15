#pragma once
// The black market: three offers that change every few minutes. If possible, one of them is a part for a car or weapon
// that is close to its next upgrade. Offers can be bought repeatedly, but the price rises each time.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/storage/DateTime.h"
#include "profile/BlackMarketSave.h"
#include <optional>

class ButtonFace;
class Text;
class UI_Card;

class BlackMarketItem : public Component
{
public:
    void SetItem(int offer);
    void Click();

private:
    void Buy(std::int64_t ofPeriod, int askedPrice);
    Ref<Text> priceText;
    Ref<UI_Card> cardUI;
    Ref<ButtonFace> button;
    Ref<Object> useful; // label shown on a part for the next upgrade
    int index = 0;      // index into the player's offers
};

class BlackMarketController : public Component
{
public:
    static constexpr TimeSpan TimeToRefresh = 4 * OneMinute;
    static constexpr int kCryResetCost = 1;
    static inline Signal<> onShow, onHide;

    static bool IsKnown();                           // false for new players, who don't see the black market yet
    static std::vector<BlackMarketSave>& GetItems(); // replaces expired offers first
    static TimeSpan GetTimeForRefresh();             // negative if new offers are due
    static void Reload();                            // refreshes the page if it is open

    void Build();
    void ResetItems();
    void ResetClickAd();
    void ResetClickCry();

    // --- generating offers
    static BlackMarketSave Generate();
    // Offers a part for the car or power-up that is closest to its next upgrade, ignoring the last three items that
    // were offered this way. Returns empty if there is no such item.
    static std::optional<BlackMarketSave> GenerateUsefulCardByCount();
    // Offers a part for the car whose next upgrade would exceed the power of the player's best car. Prefers a large
    // gain and few missing parts. If there is no such car, offers a part for the best car. Not called anywhere.
    static BlackMarketSave GenerateUsefulCard();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Routine Count();
    std::vector<Ref<BlackMarketItem>> items;
    Ref<Text> timer, cryCostText;
    Ref<Object> adSkipBtn, crySkipBtn;
    static inline Ref<BlackMarketController> _instance;
};

// Badge that is visible while there are offers the player hasn't seen.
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
