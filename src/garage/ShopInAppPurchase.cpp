#include "garage/ShopInAppPurchase.h"

#include "app/LocalPlatform.h"
#include "engine/core/Templates.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "garage/GarageItems.h"
#include "garage/UI_PromoStarterPack.h"
#include "garage/UI_ReciveItemWindow.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

struct OfferTable
{
    std::vector<ShopProduct> products;
    std::vector<CarPack> _packs;
    std::vector<MoneyPack> _packsMoney;
};
DESCRIBE_RECORD(ShopProduct, id, price, perDay);
DESCRIBE_RECORD(CarPack, keyAndroid, quality, needCarIndex, giveCarIndex, cryBonus, coinsBonus, cardsBonus, discount,
                written);
DESCRIBE_RECORD(MoneyPack, keyAndroid, cryCount, coinsCount, discount, written);
DESCRIBE_RECORD(OfferTable, products, _packs, _packsMoney);

static void CheckPacks(const OfferTable& table)
{
    const auto isOffered = [&](const auto& pack)
    {
        if (std::ranges::find(table.products, pack.keyAndroid, &ShopProduct::id) == table.products.end())
            LogError(pack.written, ": add \"", pack.keyAndroid, "\" to \"products\", or nobody can take it");
        if (!Texts::Has(pack.keyAndroid, "Store"))
            LogError(pack.written, ": \"", pack.keyAndroid, "\" has no name; add one to texts/Store.json");
    };
    std::ranges::for_each(table._packs, isOffered);
    std::ranges::for_each(table._packsMoney, isOffered);
    if (table._packsMoney.empty())
        LogError("No Valid Money Pack");
    const int cars = int(Library::instance().shop_Cars.size());
    for (const CarPack& pack : table._packs)
        if (std::min(pack.needCarIndex, pack.giveCarIndex) < 0 ||
            std::max(pack.needCarIndex, pack.giveCarIndex) >= cars)
            LogError(pack.written, ": ", pack.keyAndroid, " names a car that doesn't exist; write 0 to ", cars - 1);
}

static const OfferTable& Offers()
{
    static const OfferTable table = []
    {
        OfferTable read;
        ReadTable("tables/shop.json", read);
        CheckPacks(read);
        return read;
    }();
    return table;
}

// ------------------------------------------------------------------------------------------------------------- service
bool ShopInAppPurchaseController::StartInit()
{
    if (LocalPlatform::behaviour.fails)
    {
        currSate = InAppPurchaseStateMy::Disabled;
        return false;
    }
    currSate = InAppPurchaseStateMy::Ready;
    onShopInitComplete();
    return true;
}

static const ShopProduct* Find(std::string_view id)
{
    for (const ShopProduct& product : Offers().products)
        if (product.id == id)
            return &product;
    return nullptr;
}

// Each offer's preference, which is saved with the profile, stores: day number * mostPerDay + offers claimed that day.
static constexpr int mostPerDay = 100;

static int Today()
{
    return int(DateTime::Now().Date().ticks / OneDay) * mostPerDay;
}

static int TakenToday(std::string_view id)
{
    const int taken = Preferences::GetInt(Join("Offer_", id)) - Today();
    return taken > 0 && taken < mostPerDay ? taken : 0;
}

int ShopInAppPurchaseController::LeftToday(std::string_view id)
{
    const ShopProduct* product = Find(id);
    return product ? std::max(0, product->perDay - TakenToday(id)) : 0;
}

void ShopInAppPurchaseController::InitBuyItem(std::string_view id)
{
    if (currSate != InAppPurchaseStateMy::Ready || LeftToday(id) <= 0)
        return;
    const std::string key(id);
    Preferences::SetInt("Offer_" + key, Today() + TakenToday(id) + 1);
    UnlockContentForPurduct(key);
    PlayerScript::playerScript().Save();
}

void ShopInAppPurchaseController::UnlockContentForPurduct(const std::string& identificator)
{
    ShopInAppPurchaseCarPacks::IsThisPurchasePackRecive(identificator);
    onBuyItem(identificator);
}

std::string ShopInAppPurchaseController::GetProductPriceByID(std::string_view id)
{
    const ShopProduct* product = Find(id);
    return !product || product->price.empty() ? "-.--"
           : product->price == "free"         ? Texts::Get("ID_ui_free", "ui")
                                              : product->price;
}

// ------------------------------------------------------------------------------------------------------- special offer
std::string SpecialOffer::Picture() const
{
    return car ? GarageItems::PictureOf(*car) : "models/" + key;
}

std::string SpecialOffer::Badge() const
{
    return discount > 0 ? Join("−", discount, '%') : "";
}

bool SpecialOffer::IsWithoutAds() const
{
    return car && key == PlayerScriptData::kStarterPack;
}

const CarPack* ShopInAppPurchaseCarPacks::GetCarPackForCar(int carIndex)
{
    for (const CarPack& pack : Offers()._packs)
        if (pack.needCarIndex == carIndex)
            return &pack;
    return nullptr;
}

static const ShopItemObj* BestCar()
{
    const ShopItemObj* best = nullptr;
    for (const Inventory::OwnedCar& owned : PlayerScript::playerScript().inventory().cars)
        if (const ShopItemObj* car = Library::instance().GetShopItemOfTypeByIndex(ShopItemTypes::car, owned.index);
            car && (!best || car->league() > best->league()))
            best = car;
    return best;
}

const CarPack* ShopInAppPurchaseCarPacks::GetCarPack()
{
    const ShopItemObj* best = BestCar();
    const CarPack* pack = best ? GetCarPackForCar(best->index) : nullptr;
    if (!pack)
        return nullptr;
    const bool isNew = !PlayerScript::playerScript().inventory().GetCar(pack->giveCarIndex);
    return isNew && Library::instance().GetCar(pack->giveCarIndex).enabled ? pack : nullptr;
}

const MoneyPack* ShopInAppPurchaseCarPacks::GetMoneyPack()
{
    const std::vector<MoneyPack>& packs = Offers()._packsMoney;
    const ShopItemObj* best = BestCar();
    const int league = best ? best->league() : 0;
    const std::size_t place = league >= 18 ? 2 : league >= 10 ? 1 : 0;
    return packs.empty() ? nullptr : &packs[std::min(place, packs.size() - 1)];
}

bool ShopInAppPurchaseCarPacks::IsTimeToShowCurrency()
{
    return !PlayerScript::playerScript().data.isSpecialInAppCar;
}

void ShopInAppPurchaseCarPacks::NeedShowCar()
{
    PlayerScript::playerScript().data.NeedShowCar();
}

bool ShopInAppPurchaseCarPacks::IsNeedToShowSpecialOffer()
{
    constexpr TimeSpan shownFor = TimeSpan(kTimeToSwitchInHours * double(OneHour));
    if (Offers()._packsMoney.empty() || !ShopInAppPurchaseController::IsInAppPurchasesEnabled())
        return false;
    PlayerScript& player = PlayerScript::playerScript();
    PlayerScriptData& data = player.data;
    const std::int64_t now = DateTime::Now().ToFileTime();
    if (data.versionUpdate <= 0)
    {
        data.versionUpdate = 1;
        data.racesBeforeSpecialInApp = 0;
        data.timeToSwitchSpecialInApp = now - 100;
    }
    if (data.racesBeforeSpecialInApp > 0)
        return false;
    const bool fits = GetCarPack();
    if (data.isSpecialInAppCar && !fits)
        data.timeToSwitchSpecialInApp = -1;
    if (data.timeToSwitchSpecialInApp >= now && data.timeToSwitchSpecialInApp <= now + shownFor)
        return true;
    LogInfo(" >> IsTimeToShowCurrency() SWAP TIME!");
    if (!data.isSpecialInAppCar && !fits)
    {
        data.racesBeforeSpecialInApp = kRacesBeforeShowSpecialOfferWithoutCars;
        data.timeToSwitchSpecialInApp = -1;
        data.isSpecialInAppCar = true;
        player.Save();
        return false;
    }
    data.isSpecialInAppCar = !data.isSpecialInAppCar;
    data.timeToSwitchSpecialInApp = now + shownFor;
    player.Save();
    return true;
}

std::optional<SpecialOffer> ShopInAppPurchaseCarPacks::GetSpecialOffer()
{
    if (!IsNeedToShowSpecialOffer())
        return {};
    if (const CarPack* pack = IsTimeToShowCurrency() ? nullptr : GetCarPack())
        return SpecialOffer{pack->keyAndroid, &Library::instance().GetCar(pack->giveCarIndex), pack->cryBonus,
                            pack->coinsBonus, pack->discount};
    const MoneyPack* pack = GetMoneyPack();
    if (!pack)
        return {};
    return SpecialOffer{
        .key = pack->keyAndroid, .crystals = pack->cryCount, .coins = pack->coinsCount, .discount = pack->discount};
}

TimeSpan ShopInAppPurchaseCarPacks::TimeToSwitch()
{
    return PlayerScript::playerScript().data.timeToSwitchSpecialInApp - DateTime::Now().ToFileTime();
}

static void Grant(const MoneyPack& pack)
{
    PlayerScript& player = PlayerScript::playerScript();
    player.AddCry(pack.cryCount, false);
    player.AddGold(pack.coinsCount, false);
    player.data.racesBeforeSpecialInApp = PlayerScriptData::kRacesBeforeShowSpecialOffer;
    player.data.timeToSwitchSpecialInApp = -1;
    UI_ReciveItemWindow::ShowReciveInAppWindow(UI_ReciveItemWindow::kMoneyPack, false, pack.cryCount, pack.coinsCount);
}

static void Grant(const CarPack& pack)
{
    PlayerScript& player = PlayerScript::playerScript();
    if (player.data.IsNonConsumbleBuyed(pack.keyAndroid))
        return LogInfo(" >> ", pack.keyAndroid, " >> this item already owned");
    Library::instance().GetCar(pack.giveCarIndex).AddCards(1);
    if (Inventory::OwnedCar* car = player.inventory().GetCar(pack.giveCarIndex))
        car->level = car->customization.upgradeLvl = std::max(1, car->level);
    player.AddCry(pack.cryBonus, false);
    player.AddGold(pack.coinsBonus, false);
    player.data.AddNonConsumbleItem(pack.keyAndroid);
    UI_ReciveItemWindow::ShowReciveInAppWindow(pack.giveCarIndex, pack.keyAndroid == PlayerScriptData::kStarterPack,
                                               pack.cryBonus, pack.coinsBonus);
}

bool ShopInAppPurchaseCarPacks::IsThisPurchasePackRecive(std::string_view key)
{
    const auto take = [&](const auto& packs)
    {
        for (const auto& pack : packs)
            if (pack.keyAndroid == key)
            {
                Grant(pack);
                PlayerScript::playerScript().Save();
                UI_PromoAnimatedBannerInAppSpecial::UpdateBanner();
                return true;
            }
        return false;
    };
    return take(Offers()._packsMoney) || take(Offers()._packs);
}
