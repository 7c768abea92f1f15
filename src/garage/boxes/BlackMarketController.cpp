#include "garage/boxes/BlackMarketController.h"

#include "app/AudioSystemManager.h"
#include "app/CountdownText.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/AdsController.h"
#include "garage/boxes/UI_Card.h"
#include "garage/Purchase.h"
#include "garage/UI_Shop.h"
#include "profile/Library.h"
#include "profile/LootBoxController.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"
#include "ui/PriceTag.h"

static PlayerScriptData& Data()
{
    return PlayerScript::playerScript().data;
}

// --------------------------------------------------------------------------------------------------- generating offers

static int SortedIndex(const ShopItemObj* item) // index into lootBoxCardsSorted, or -1
{
    const LootBoxSettings& settings = Library::instance().lootBoxSettings;
    const LootDropDataShopItem* card = settings.GetCardByObject(item);
    const auto& all = settings.lootBoxCardsSorted;
    const auto found = std::ranges::find(all, card, [](const auto& one) { return one.get(); });
    return card && found != all.end() ? int(found - all.begin()) : -1;
}

BlackMarketSave BlackMarketController::Generate()
{
    if (LootBoxController::GetRandom({10, 70}) == 0)
        return {.itemType = BlackMarketItemType::box};
    const auto pool = LootBoxController::GetPossibleList(nullptr, Rarity::common, /*league*/ 0);
    if (!pool.empty())
    {
        const auto& picked = *pool[std::size_t(Dice::Int(0, int(pool.size())))];
        if (const int index = SortedIndex(static_cast<const LootDropDataShopItem&>(picked).target()); index >= 0)
            return {.itemType = BlackMarketItemType::card, .idValue = index};
    }
    return {.itemType = BlackMarketItemType::coins, .idValue = 6000 + Dice::Int(0, 4000)};
}

static int MissingParts(const ShopItemObj& item) // for its next upgrade
{
    if (!item.IsOwned())
        return 1;
    return item.IsMaxLevel() ? 0 : item.NeedUpgradePartsCount() - item.GetPartsCount();
}

std::optional<BlackMarketSave> BlackMarketController::GenerateUsefulCardByCount()
{
    std::vector<int>& blackList = Data().blackMarketBlackList;
    std::optional<BlackMarketSave> choice;
    int best = 1000;
    const auto consider = [&](const Inventory::InventoryItem& own)
    {
        const ShopItemObj* item = Library::instance().GetShopItemOfTypeByIndex(own.itemType, own.index);
        const int index = item ? SortedIndex(item) : -1;
        if (index < 0)
            return;
        if (std::ranges::find(blackList, index) != blackList.end())
            return LogInfo("BANNED ITEM ", item->itemName);
        const int missing = MissingParts(*item);
        if (missing <= 0 || missing >= best)
            return;
        best = missing;
        choice = {.itemType = BlackMarketItemType::card,
                  .idValue = index,
                  .hintHas = own.cardsCount,
                  .hintNeed = own.cardsCount + missing};
    };
    const Inventory& inventory = PlayerScript::playerScript().inventory();
    std::ranges::for_each(inventory.cars, consider);
    std::ranges::for_each(inventory.powerUps, consider);
    if (!choice)
        return {};
    if (blackList.size() > 2)
        blackList.erase(blackList.begin());
    blackList.push_back(choice->idValue);
    return choice;
}

BlackMarketSave BlackMarketController::GenerateUsefulCard()
{
    const Library& library = Library::instance();
    const auto& cars = PlayerScript::playerScript().inventory().cars;

    const ShopCar* choice = &library.shop_Cars.front();
    float best = choice->Power(0);
    for (const Inventory::OwnedCar& own : cars)
    {
        const ShopCar& car = library.GetCar(own.index);
        const float power = car.Power(own.customization.upgradeLvl);
        if (power <= best)
            continue;
        best = power;
        choice = &car;
    }
    float bestScore = 0;
    for (const Inventory::OwnedCar& own : cars)
    {
        const ShopCar& car = library.GetCar(own.index);
        const int missing = MissingParts(car);
        const float gain = car.Power(car.GetLevel() + 1) - best;
        const float score = missing > 0 ? gain / std::pow(float(missing), 3.f) : 0;
        if (score <= bestScore)
            continue;
        bestScore = score;
        choice = &car;
    }
    return {.itemType = BlackMarketItemType::card, .idValue = std::max(0, SortedIndex(choice))};
}

bool BlackMarketController::IsKnown()
{
    constexpr int cardsBefore = 8;
    return PlayerScript::playerScript().inventory().lootBoxSaves().cardsCount() > cardsBefore;
}

TimeSpan BlackMarketController::GetTimeForRefresh()
{
    const TimeSpan left = TimeToRefresh - (DateTime::Now() - DateTime::FromFileTime(Data().blackMarketLastCheck));
    return left <= TimeToRefresh ? left : -1; // -1: the offers were saved while the clock was ahead
}

static bool IsUnknown(const BlackMarketSave& save) // no longer in the catalogue
{
    return save.itemType == BlackMarketItemType::card &&
           !dynamic_cast<const LootDropDataShopItem&>(*save.ToLootCard().data()).target();
}

std::vector<BlackMarketSave>& BlackMarketController::GetItems()
{
    PlayerScriptData& data = Data();
    if (GetTimeForRefresh() < 0 || std::ranges::any_of(data.blackMarketSaves, IsUnknown))
    {
        data.blackMarketSaves = {Generate(), Generate()};
        const auto useful = GenerateUsefulCardByCount();
        data.blackMarketSaves.push_back(useful ? *useful : Generate());
        data.blackMarketLastCheck = DateTime::Now().ToFileTime();
        PlayerScript::playerScript().Save();
    }
    return data.blackMarketSaves;
}

// ----------------------------------------------------------------------------------------------------------- one offer

void BlackMarketItem::SetItem(int offer)
{
    index = offer;
    const BlackMarketSave& save = BlackMarketController::GetItems().at(std::size_t(index));
    const LootCard card = save.ToLootCard();
    const auto* item = dynamic_cast<const LootDropDataShopItem*>(card.data().get());
    const bool isFull = item && item->hasCount() >= item->needCount(); // further parts are for later levels
    const bool isUseful = save.hintNeed > 0 && !isFull;
    cardUI->SetCard(card);
    PriceTag::Show(*priceText, save.PriceForItem(), !save.IsForGold());
    useful->SetActive(isUseful);
    button->kind = isUseful ? ButtonKind::Primary : ButtonKind::Secondary;
}

static std::string NameOf(const LootCard& card)
{
    const bool isPart = dynamic_cast<const LootDropDataShopItem*>(card.data().get());
    return isPart ? Join(card.lootName(), " · ", Texts::Get("ID_ui_parts", "ui"), ": ", card.count()) : card.GetName();
}

void BlackMarketItem::Click()
{
    if (BlackMarketController::GetTimeForRefresh() < 0) // the offer on screen has expired
        return BlackMarketController::Reload();
    const BlackMarketSave& save = BlackMarketController::GetItems().at(std::size_t(index));
    const PlayerScript& player = PlayerScript::playerScript();
    const int price = save.PriceForItem();
    const int has = save.IsForGold() ? PlayerScript::playerCoins() : PlayerScript::playerCry();
    AudioSystemManager::ClickSound(has < price ? "ui_poor" : "ui_click");
    if (save.itemType == BlackMarketItemType::box && !player.data.inventory.isCanAddLootBox())
        ModalWindows::Message(Texts::Get("error"), Texts::Get("ID_ui_boxes_full", "ui"));
    else if (has < price)
        ModalWindows::Message(Texts::Get("error"),
                              Texts::Get(save.IsForGold() ? "need more money" : "need more crystals"));
    else
        Purchase::Ask(NameOf(save.ToLootCard()), price, !save.IsForGold(),
                      [self = Ref(this), period = player.data.blackMarketLastCheck, price]
                      {
                          if (self)
                              self->Buy(period, price);
                      });
    BlackMarketController::Reload();
}

// Called when the player has confirmed. The offers might have changed while the dialog was open.
void BlackMarketItem::Buy(std::int64_t ofPeriod, int askedPrice)
{
    BlackMarketSave& save = BlackMarketController::GetItems().at(std::size_t(index));
    if (Data().blackMarketLastCheck != ofPeriod || save.PriceForItem() != askedPrice)
        return BlackMarketController::Reload();
    PlayerScript& player = PlayerScript::playerScript();
    const bool isPaid = save.IsForGold() ? player.BuyByGold(askedPrice) : player.BuyByCrystals(askedPrice);
    if (!isPaid)
        return;
    save.Recive();
    ++save.hintHas;
    AudioSystemManager::ClickSound("ui_buy");
    SetItem(index);
}

// ---------------------------------------------------------------------------------------------------------------- page

void BlackMarketController::OnEnabled()
{
    _instance = this;
    Build();
    onShow();
}

void BlackMarketController::OnDisabled()
{
    _instance = nullptr;
    onHide();
}

void BlackMarketController::Reload()
{
    if (_instance)
        _instance->Build();
}

void BlackMarketController::Build()
{
    const bool isVideoThere = AdsController::IsCanShowRewardedVido();
    adSkipBtn->SetActive(isVideoThere);
    crySkipBtn->SetActive(!isVideoThere);
    PriceTag::Show(*cryCostText, kCryResetCost, /*isCrystals*/ true);
    GetItems();
    for (int i = 0; i < int(items.size()); ++i)
        items[std::size_t(i)]->SetItem(i);
    StopRoutines();
    StartRoutine(Count());
}

Routine BlackMarketController::Count()
{
    while (GetTimeForRefresh() > 0)
    {
        timer->SetText(CountdownText(GetTimeForRefresh()));
        co_yield Seconds(1);
    }
    ResetItems();
}

void BlackMarketController::ResetItems()
{
    Data().blackMarketLastCheck = (DateTime::Now() - 8 * OneHour).ToFileTime();
    Build();
}

void BlackMarketController::ResetClickAd()
{
    AudioSystemManager::ClickSound();
    if (AdsController::IsCanShowRewardedVido())
        return AdsController::ShowRewardedVideo([this] { ResetItems(); }, {}, "BlackMarketDrop");
    ModalWindows::Message(Texts::Get("ID_sh2_multiplayer_unable_head", "list2"),
                          Texts::Get("ID_sh2_no_reward_video", "list2"),
                          [this]
                          {
                              adSkipBtn->SetActive(false);
                              crySkipBtn->SetActive(true);
                          });
}

void BlackMarketController::ResetClickCry()
{
    AudioSystemManager::ClickSound();
    if (PlayerScript::playerCry() < kCryResetCost)
        return BoxholdUI::UI_Shop::OpenShop(BoxholdUI::ShopPages::real);
    ModalWindows::Confirm("", Texts::Get("ID_reset_market", "Store"),
                          [this] { Purchase::Pay(kCryResetCost, [this] { ResetItems(); }); });
}

// --------------------------------------------------------------------------------------------------------------- badge

void BlackMarketAlert::OnEnabled()
{
    BlackMarketController::onShow.Add(this, &BlackMarketAlert::Hide);
    BlackMarketController::onHide.Add(this, &BlackMarketAlert::Check);
    Check();
}

void BlackMarketAlert::OnDisabled()
{
    BlackMarketController::onShow.RemoveAll(this);
    BlackMarketController::onHide.RemoveAll(this);
}

void BlackMarketAlert::Hide()
{
    later.Stop();
    iconObj->SetActive(false);
}

void BlackMarketAlert::Check()
{
    const TimeSpan left = BlackMarketController::GetTimeForRefresh();
    later.Stop();
    iconObj->SetActive(left <= 0 && BlackMarketController::IsKnown());
    if (left > 0)
        later = StartRoutine(ShowLater(left));
}

Routine BlackMarketAlert::ShowLater(TimeSpan left)
{
    co_yield Seconds(float(InSeconds(left)));
    iconObj->SetActive(true);
}

DESCRIBE(BlackMarketItem, Component, priceText, cardUI, button, useful, Click);
DESCRIBE(BlackMarketController, Component, items, timer, cryCostText, adSkipBtn, crySkipBtn, Build, ResetClickAd,
         ResetClickCry);
DESCRIBE(BlackMarketAlert, Component, iconObj);
