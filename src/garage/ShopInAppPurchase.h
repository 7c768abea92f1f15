#pragma once
// Special offers. Phones sell them; here each is a present that can be taken so often a day, and is granted at once.
#include "engine/core/Describe.h"
#include "engine/core/Signal.h"
#include "engine/storage/DateTime.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class ShopCar;

struct ShopProduct
{
    std::string id, price;
    int perDay = 1;
};

struct CarPack
{
    std::string keyAndroid;
    int quality = 0, needCarIndex = 0, giveCarIndex = 0, cryBonus = 0, coinsBonus = 0, cardsBonus = 0;
    int discount = 0; // percent; a badge tells it
    WrittenAt written;
    bool IsOtherBeter(const CarPack* other) const { return other && other->quality > quality; }
};

struct MoneyPack
{
    std::string keyAndroid;
    int cryCount = 0, coinsCount = 0;
    int discount = 0; // percent
    WrittenAt written;
};

struct SpecialOffer // of the moment
{
    std::string key; // also of its name, in the sheet "Store"
    const ShopCar* car = nullptr;
    int crystals = 0, coins = 0;
    int discount = 0; // percent
    std::string Picture() const;
    std::string Badge() const; // "−30%"; empty: it costs what it always does
    bool IsWithoutAds() const; // ends all videos that nobody asked for
};

class ShopInAppPurchaseController
{
public:
    enum class InAppPurchaseStateMy
    {
        Disabled,
        Ready = 3
    };
    static inline InAppPurchaseStateMy currSate = InAppPurchaseStateMy::Disabled;
    static inline Signal<> onShopInitComplete;
    static inline Signal<const std::string&> onBuyItem; // the offer with this id was taken
    static bool StartInit();                            // false: there is no service now
    static bool IsInAppPurchasesEnabled() { return currSate != InAppPurchaseStateMy::Disabled; }
    static void InitBuyItem(std::string_view id); // only while some of it are left today
    static void UnlockContentForPurduct(const std::string& identificator);
    static int LeftToday(std::string_view id);
    static std::string GetProductPriceByID(std::string_view id); // as players read it
};

// The one offer that changes: now a car that fits the player, now money.
class ShopInAppPurchaseCarPacks
{
public:
    static constexpr int kRacesBeforeShowSpecialOfferWithoutCars = 3;
    static constexpr double kTimeToSwitchInHours = 0.1;

    static const CarPack* GetCarPackForCar(int carIndex);
    static const CarPack* GetCarPack(); // for the best car that the player has; none when no pack fits
    static const MoneyPack* GetMoneyPack();
    static std::optional<SpecialOffer> GetSpecialOffer(); // none while none runs
    static TimeSpan TimeToSwitch();                       // to the next one
    static bool IsNeedToShowSpecialOffer();
    static bool IsTimeToShowCurrency();
    static void NeedShowCar();                                  // at the next look
    static bool IsThisPurchasePackRecive(std::string_view key); // grants it; false when no pack has that key
};
