#pragma once
// Special offers. On phones they cost real money; here they are gifts with a daily limit, granted immediately.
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
    int discount = 0; // percent, shown on a badge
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

struct SpecialOffer
{
    std::string key; // also the key of its name in the sheet "Store"
    const ShopCar* car = nullptr;
    int crystals = 0, coins = 0;
    int discount = 0; // percent
    std::string Picture() const;
    std::string Badge() const; // "−30%", or empty without a discount
    bool IsWithoutAds() const; // the offer is advertised as removing ads, although there are none to remove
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
    static inline Signal<const std::string&> onBuyItem; // id of the claimed offer
    static bool StartInit();                            // returns false if the service is unavailable
    static bool IsInAppPurchasesEnabled() { return currSate != InAppPurchaseStateMy::Disabled; }
    static void InitBuyItem(std::string_view id); // does nothing if the offer is used up today or the service is off
    static void UnlockContentForPurduct(const std::string& identificator);
    static int LeftToday(std::string_view id);
    static std::string GetProductPriceByID(std::string_view id);
};

// The special offer. It alternates between a car that suits the player and money.
class ShopInAppPurchaseCarPacks
{
public:
    static constexpr int kRacesBeforeShowSpecialOfferWithoutCars = 3;
    static constexpr double kTimeToSwitchInHours = 0.1;

    static const CarPack* GetCarPackForCar(int carIndex);
    static const CarPack* GetCarPack(); // for the player's best car; null if no pack fits
    static const MoneyPack* GetMoneyPack();
    static std::optional<SpecialOffer> GetSpecialOffer(); // empty if no offer is running
    static TimeSpan TimeToSwitch();                       // time until the next offer
    static bool IsNeedToShowSpecialOffer(); // also starts the next offer when the time of the current one is over
    static bool IsTimeToShowCurrency();
    static void NeedShowCar(); // makes a car the next offer, if one suits the player
    // Grants a pack, unless it is a car that was claimed before. Returns false if there is no pack with that key.
    static bool IsThisPurchasePackRecive(std::string_view key);
};
