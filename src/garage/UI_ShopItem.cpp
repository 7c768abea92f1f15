#include "garage/UI_ShopItem.h"

#include "app/AudioSystemManager.h"
#include "app/CountdownText.h"
#include "app/MoneyFormater.h"
#include "app/Screens.h"
#include "app/TextTools.h"
#include "engine/interface/Image.h"
#include "engine/interface/Sprite.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/GarageItems.h"
#include "garage/PopUpManager.h"
#include "garage/Purchase.h"
#include "garage/ShopInAppPurchase.h"
#include "profile/Library.h"
#include "profile/LootBoxUnopened.h"
#include "profile/PlayerScript.h"
#include "ui/PriceTag.h"

static std::string Money(int amount)
{
    return MoneyFormater::IntToMoneyString(amount);
}

static void GiveBox(int type)
{
    UI_LootBoxWindowSoloCard::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(type, PlayerScript::playerLeague()));
}

void UI_ShopItem::VisualUpdate()
{
    if (cost)
        cost->SetText(GetCost());
    if (recive)
        recive->SetText(GetRecive());
}

// ---------------------------------------------------------------------------------------------------------- free items
TimeSpan UI_ShopFreeItem::Left() const
{
    return PlayerScript::playerScript().inventory().GetTimeForClaimFree(GetKey(), delaySeconds);
}

void UI_ShopFreeItem::VisualUpdate()
{
    UI_ShopItem::VisualUpdate();
    countdown.Stop();
    countdown = StartRoutine(Countdown());
}

Routine UI_ShopFreeItem::Countdown()
{
    const bool hasWaited = Left() > 0;
    btn->Owner().SetActive(!hasWaited);
    text->Owner().SetActive(hasWaited);
    while (Left() > 0)
    {
        text->SetText(CountdownText(Left()));
        co_yield Seconds(1);
    }
    text->Owner().SetActive(false);
    btn->Owner().SetActive(true);
    if (hasWaited && Screens::IsGarageShown()) // the shop also exists in rounds
        AudioSystemManager::ClickSound("ui_timer");
}

void UI_ShopFreeItem::ClickIt()
{
    if (Left() > 0)
        return;
    AudioSystemManager::ClickSound("ui_buy");
    PlayerScript::playerScript().inventory().ClaimTimeItemComplete(GetKey()); // saved together with the gift
    ClaimAction();
    PopUpManager::CheckWindows();
    VisualUpdate();
}

const char* UI_TimeBox::GetKey() const
{
    return Inventory::kFreeBox;
}

static std::string Contents(int type, const char* between)
{
    const LootBoxUnopened box(type, PlayerScript::playerLeague());
    return Join("<sprite=cards> ×", box.cardsCount(), between, "<sprite=coin> ", Money(box.minCoins()), "–",
                Money(box.maxCoins()));
}

static constexpr int freeBox = 5;

std::string UI_TimeBox::GetRecive() const
{
    return Contents(freeBox, "   ");
}

void UI_TimeBox::ClaimAction()
{
    GiveBox(freeBox);
}

const char* UI_TimeCoins::GetKey() const
{
    return Inventory::kFreeCoins;
}

int UI_TimeCoins::addCoins() const
{
    return coinsCount + int(float(PlayerScript::playerLeague()) * 3.72f);
}

std::string UI_TimeCoins::GetRecive() const
{
    return Money(addCoins());
}

void UI_TimeCoins::ClaimAction()
{
    PlayerScript::playerScript().AddGold(addCoins(), false);
}

const char* UI_TimeCrys::GetKey() const
{
    return Inventory::kFreeCry;
}

int UI_TimeCrys::addCry() const
{
    return cryCount + int(float(PlayerScript::playerLeague()) * 1.3f);
}

std::string UI_TimeCrys::GetRecive() const
{
    return Money(addCry());
}

void UI_TimeCrys::ClaimAction()
{
    PlayerScript::playerScript().AddCry(addCry(), false);
}

// -------------------------------------------------------------------------------------------------------- for crystals
void UI_BuyByCryItem::VisualUpdate()
{
    UI_ShopItem::VisualUpdate();
    if (cost)
        PriceTag::Show(*cost, cryCost, /*isCrystals*/ true);
}

void UI_BuyByCryItem::ClickIt()
{
    const auto grant = [self = Ref<UI_BuyByCryItem>(this)] { self->Recive(); };
    Purchase::ByCrystals(What(), cryCost, grant, ShowsThanks());
}

static std::string Coins(const std::string& amount)
{
    return Join(Texts::Get("ID_coins", "MainMenu"), ": ", amount);
}

std::string UI_BuyGoldItem::GetRecive() const
{
    return Money(moneyRecive);
}

std::string UI_BuyGoldItem::What() const
{
    return Coins(GetRecive());
}

void UI_BuyGoldItem::Recive()
{
    PlayerScript::playerScript().AddGold(moneyRecive, false);
}

std::string UI_BuyBoxCryItem::GetRecive() const
{
    return Contents(boxIndx, "\n");
}

std::string UI_BuyBoxCryItem::What() const
{
    return LootBoxUnopened(boxIndx, PlayerScript::playerLeague()).title();
}

void UI_BuyBoxCryItem::Recive()
{
    GiveBox(boxIndx);
}

std::string UI_InAppBuyBoxes::GetRecive() const
{
    return Join(UI_BuyBoxCryItem::GetRecive(), "\n<color=#5BD66F>+</color> <sprite=coin> <color=#5BD66F>",
                Money(coinsBonus), "</color>");
}

void UI_InAppBuyBoxes::Recive()
{
    PlayerScript::playerScript().AddGold(coinsBonus, false);
    UI_BuyBoxCryItem::Recive();
    PopUpManager::CheckWindows();
}

void UI_BuyGoldItemMulti::Step(int by)
{
    if (items.empty())
        return;
    AudioSystemManager::ClickSound("ui_tab");
    const int count = int(items.size());
    indx = (indx + by + count) % count;
    VisualUpdate();
}

void UI_BuyGoldItemMulti::VisualUpdate()
{
    if (!items.empty())
        SetVals();
}

void UI_BuyGoldItemMulti::SetVals()
{
    cryCost = items[std::size_t(indx)].cry;
    minB->SetActive(indx > 0);
    maxB->SetActive(indx + 1 < int(items.size()));
    for (std::size_t i = 0; i < dots.size(); ++i)
        dots[i]->color = Color::Hex(int(i) == indx ? 0xFFC83D : 0x56607A);
    for (std::size_t i = 0; i < piles.size(); ++i)
        piles[i]->SetActive(int(i) == indx);
    title->SetKey(items[std::size_t(indx)].name);
    UI_BuyByCryItem::VisualUpdate();
}

std::string UI_BuyGoldItemMulti::GetRecive() const
{
    return Money(items[std::size_t(indx)].couins);
}

std::string UI_BuyGoldItemMulti::What() const
{
    return Coins(GetRecive());
}

void UI_BuyGoldItemMulti::Recive()
{
    PlayerScript::playerScript().AddGold(items[std::size_t(indx)].couins, false);
}

std::string UI_InAppBoosterPack::GetRecive() const
{
    return WithNumber(Texts::Get("ID_ui_each", "ui"), Join(packSize));
}

std::string UI_InAppBoosterPack::What() const
{
    return Texts::Get("ID_boosterpack", "Store");
}

void UI_InAppBoosterPack::Recive()
{
    for (int i = 0; i < packSize; ++i)
        for (const BoosterType type :
             {BoosterType::defence, BoosterType::reload, BoosterType::respawn, BoosterType::rewards})
            PlayerScript::playerScript().data.AddBooster(type);
}

// ------------------------------------------------------------------------------------------------------ special offers
void UI_InAppPurchaseItem::OnEnabled()
{
    ShopInAppPurchaseController::onShopInitComplete.Add(this, [this] { VisualUpdate(); });
    ShopInAppPurchaseController::onBuyItem.Add(this, &UI_InAppPurchaseItem::OnBuyItem);
    VisualUpdate();
}

void UI_InAppPurchaseItem::OnDisabled()
{
    ShopInAppPurchaseController::onShopInitComplete.RemoveAll(this);
    ShopInAppPurchaseController::onBuyItem.RemoveAll(this);
}

// Returns the price of an offer, "tomorrow" if the offer is used up for today, or empty if the service is off.
static std::string PriceToday(std::string_view key)
{
    if (!ShopInAppPurchaseController::IsInAppPurchasesEnabled())
        return {};
    return ShopInAppPurchaseController::LeftToday(key) > 0 ? ShopInAppPurchaseController::GetProductPriceByID(key)
                                                           : Texts::Get("ID_sh2_tomorrow");
}

std::string UI_InAppPurchaseItem::GetCost() const
{
    return PriceToday(inAppItemKeyAndroid);
}

void UI_InAppPurchaseItem::VisualUpdate()
{
    UI_ShopItem::VisualUpdate();
    if (title)
        title->SetText(Texts::Get(inAppItemKeyAndroid, "Store"));
    btn->interactable = ShopInAppPurchaseController::LeftToday(inAppItemKeyAndroid) > 0;
}

void UI_InAppPurchaseItem::ClickIt()
{
    AudioSystemManager::ClickSound();
    ShopInAppPurchaseController::InitBuyItem(inAppItemKeyAndroid);
    VisualUpdate();
}

void UI_InAppPurchaseItem::OnBuyItem(const std::string& key)
{
    if (key == inAppItemKeyAndroid)
        ReciveItem();
}

std::string UI_InAppPurchaseCrystals::GetRecive() const
{
    return Join("<sprite=crystal> ", Money(reciveCryCount));
}

void UI_InAppPurchaseCrystals::ReciveItem()
{
    PlayerScript::playerScript().AddCry(reciveCryCount, false);
    PlayerScript::playerScript().Save();
}

std::string UI_InAppBuyBoxesSetReal::GetRecive() const
{
    return Join("<sprite=coin> ", Money(bonusCoins));
}

void UI_InAppBuyBoxesSetReal::ReciveItem()
{
    PlayerScript::playerScript().AddGold(bonusCoins, false);
    GiveBox(boxType);
}

ShopItemObj* UI_InAppPurchaseItemPack::Item() const
{
    return Library::instance().GetShopItemOfTypeByIndex(itemType, itemIndex);
}

void UI_InAppPurchaseItemPack::VisualUpdate()
{
    UI_InAppPurchaseItem::VisualUpdate();
    if (itemIcon)
        itemIcon->sprite = GarageItems::PictureOf(*Item());
}

std::string UI_InAppPurchaseItemPack::GetRecive() const
{
    return Join("<sprite=", GarageItems::IconOf(itemType), "> ×", cardsCount, "   <sprite=coin> ", Money(bonusCoins));
}

void UI_InAppPurchaseItemPack::ReciveItem()
{
    using Opening = UI_LootBoxWindowSoloCard;
    Opening::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(0, PlayerScript::playerLeague()),
                                Opening::Cards{Opening::Coins(bonusCoins), Opening::CardOf(*Item(), cardsCount)});
}

void UI_InAppPurchaseItemDisableAd::VisualUpdate()
{
    UI_InAppPurchaseItem::VisualUpdate();
    btn->Owner().SetActive(ShopInAppPurchaseController::IsInAppPurchasesEnabled() &&
                           !PlayerScript::playerScript().data.IsAdsDisabled());
}

void UI_InAppPurchaseItemDisableAd::ReciveItem()
{
    PlayerScript::playerScript().data.AddNonConsumbleItem(inAppItemKeyAndroid);
    PlayerScript::playerScript().Save();
    AudioSystemManager::ClickSound("ui_buy");
}

// ----------------------------------------------------------------------------------------------- current special offer
void UI_InAppPurchaseStarterPack::OnEnabled()
{
    StartRoutine(Watch());
}

Routine UI_InAppPurchaseStarterPack::Watch()
{
    for (;;)
    {
        VisualUpdate();
        co_yield Seconds(1);
    }
}

void UI_InAppPurchaseStarterPack::VisualUpdate()
{
    const auto now = ShopInAppPurchaseCarPacks::GetSpecialOffer();
    const bool hasService = ShopInAppPurchaseController::IsInAppPurchasesEnabled();
    offer->SetActive(bool(now));
    nothing->SetActive(!now && hasService);
    noService->SetActive(!hasService);
    smallPack->SetActive(bool(now));
    if (!now)
        return;
    if (std::exchange(thisID, now->key) != now->key) // called every second, so it logs only changes
    {
        if (now->car)
            LogInfo(" >> ShowCarPack");
        LogInfo(now->car ? Join(">>>>>> \t\tCAR ID: ", thisID)
                         : Join("<==> SHOW CURRENCY PACK ", thisID, " ", PriceToday(thisID)));
    }
    title->SetText(Texts::Get(thisID, "Store"));
    timer->SetText(CountdownText(ShopInAppPurchaseCarPacks::TimeToSwitch()));
    crystals->SetText(Money(now->crystals));
    coins->SetText(Money(now->coins));
    carPlace->SetActive(now->car);
    disableAdsText->SetActive(now->IsWithoutAds());
    discontImg->SetText(now->Badge());
    discontImg->Owner().SetActive(now->discount > 0);
    bigIcon->sprite = Sprites::Large(now->Picture());
    if (now->car)
        car->SetText(now->car->itemNameTranslated());
    cost->SetText(PriceToday(thisID));
    button->interactable = ShopInAppPurchaseController::LeftToday(thisID) > 0;
}

void UI_InAppPurchaseStarterPack::ClickIt()
{
    AudioSystemManager::ClickSound();
    LogInfo("Clicked UI_InAppPurchaseItem: ", thisID);
    ShopInAppPurchaseController::InitBuyItem(thisID);
    VisualUpdate();
}

DESCRIBE_RECORD(ConvertPair, cry, couins, name);
DESCRIBE(UI_ShopItem, Component, _uid, cost, recive, ClickIt);
DESCRIBE(UI_ShopFreeItem, UI_ShopItem, btn, text, delaySeconds);
DESCRIBE(UI_TimeBox, UI_ShopFreeItem);
DESCRIBE(UI_TimeCoins, UI_ShopFreeItem, coinsCount);
DESCRIBE(UI_TimeCrys, UI_ShopFreeItem, cryCount);
DESCRIBE(UI_BuyByCryItem, UI_ShopItem, cryCost);
DESCRIBE(UI_BuyGoldItem, UI_BuyByCryItem, moneyRecive);
DESCRIBE(UI_BuyBoxCryItem, UI_BuyByCryItem, boxIndx);
DESCRIBE(UI_InAppBuyBoxes, UI_BuyBoxCryItem, coinsBonus);
DESCRIBE(UI_BuyGoldItemMulti, UI_BuyByCryItem, items, dots, piles, title, minB, maxB, Less, More);
DESCRIBE(UI_InAppBoosterPack, UI_BuyByCryItem, packSize);
DESCRIBE(UI_InAppPurchaseItem, UI_ShopItem, inAppItemKeyAndroid, inAppItemKeyIOS, title, btn);
DESCRIBE(UI_InAppPurchaseCrystals, UI_InAppPurchaseItem, reciveCryCount);
DESCRIBE(UI_InAppBuyBoxesSetReal, UI_InAppPurchaseItem, boxType, bonusCoins);
DESCRIBE(UI_InAppPurchaseItemPack, UI_InAppPurchaseItem, itemType, itemIndex, cardsCount, bonusCoins, itemIcon);
DESCRIBE(UI_InAppPurchaseItemDisableAd, UI_InAppPurchaseItem);
DESCRIBE(UI_InAppPurchaseStarterPack, UI_ShopItem, title, timer, car, crystals, coins, discontImg, bigIcon, offer,
         nothing, noService, smallPack, carPlace, disableAdsText, button);
