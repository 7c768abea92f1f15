#include "garage/UI_ShopItem.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "app/SpanText.h"
#include "app/TextTools.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/ShopInAppPurchase.h"
#include "garage/GarageItems.h"
#include "garage/Purchase.h"
#include "loot/LootBoxController.h"
#include "loot/LootBoxUnopened.h"
#include "profile/Library.h"
#include "profile/Neighbours.h"
#include "profile/PlayerScript.h"
#include "ui/CarPicture.h"
#include "ui/UI_ReciveItemWindow.h"

static std::string Money(int amount)
{
    return MoneyFormater::IntToMoneyString(amount);
}

static void OpenBox(int type)
{
    Neighbours::OpenBox(LootBoxUnopened(type, PlayerScript::playerLeague()));
}

void UI_ShopItem::VisualUpdate()
{
    if (cost)
        cost->SetText(GetCost());
    if (recive)
        recive->SetText(GetRecive());
}

// ---------------------------------------------------------------------------------------------------------- for nothing
TimeSpan UI_ShopFreeItem::Left() const
{
    return PlayerScript::playerScript().inventory().GetTimeForClaimFree(GetKey(), delaySeconds);
}

void UI_ShopFreeItem::OnEnabled()
{
    VisualUpdate();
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
        text->SetText(SpanText(Left()));
        co_yield Seconds(1);
    }
    text->Owner().SetActive(false);
    btn->Owner().SetActive(true);
    if (hasWaited)
        AudioSystemManager::ClickSound("ui_timer");
}

void UI_ShopFreeItem::ClickIt()
{
    if (Left() > 0)
        return;
    AudioSystemManager::ClickSound("ui_buy");
    PlayerScript::playerScript().inventory().ClaimTimeItemComplete(GetKey()); // saved together with the present
    ClaimAction();
    Neighbours::CheckWindows();
    VisualUpdate();
}

const char* UI_TimeBox::GetKey() const
{
    return Inventory::kFreeBox;
}

void UI_TimeBox::ClaimAction()
{
    constexpr int freeBox = 5;
    OpenBox(freeBox);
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

// --------------------------------------------------------------------------------------------------------- for crystals
std::string UI_BuyByCryItem::GetCost() const
{
    return Money(cryCost);
}

void UI_BuyByCryItem::ClickIt()
{
    const auto grant = [self = Ref<UI_BuyByCryItem>(this)] { self->Recive(); };
    Purchase::ByCrystals(cryCost, grant, IsThanked());
}

std::string UI_BuyGoldItem::GetRecive() const
{
    return Money(moneyRecive);
}

void UI_BuyGoldItem::Recive()
{
    PlayerScript::playerScript().AddGold(moneyRecive, false);
}

std::string UI_BuyBoxCryItem::GetRecive() const
{
    const LootboxData& box = Library::instance().lootBoxSettings.boxes.at(std::size_t(boxIndx));
    const std::string cards = Join("<sprite=cards> ", box.GetPartsCount(PlayerScript::playerLeague()));
    return coinsBonus > 0 ? Join(cards, "   <sprite=coin> ", Money(coinsBonus)) : cards;
}

void UI_BuyBoxCryItem::Recive()
{
    PlayerScript::playerScript().AddGold(coinsBonus, false);
    OpenBox(boxIndx);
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
    if (items.empty())
        return;
    cryCost = items[std::size_t(indx)].cry;
    minB->SetActive(indx > 0);
    maxB->SetActive(indx + 1 < int(items.size()));
    for (std::size_t i = 0; i < dots.size(); ++i)
        dots[i]->color = Color::Hex(int(i) == indx ? 0xFFC83D : 0x56607A);
    UI_ShopItem::VisualUpdate();
}

std::string UI_BuyGoldItemMulti::GetRecive() const
{
    return Money(items[std::size_t(indx)].couins);
}

void UI_BuyGoldItemMulti::Recive()
{
    PlayerScript::playerScript().AddGold(items[std::size_t(indx)].couins, false);
}

std::string UI_InAppBoosterPack::GetRecive() const
{
    return WithNumber(Texts::Get("ID_ui_each", "ui"), Join(packSize));
}

void UI_InAppBoosterPack::Recive()
{
    for (const BoosterType type :
         {BoosterType::defence, BoosterType::reload, BoosterType::respawn, BoosterType::rewards})
        for (int i = 0; i < packSize; ++i)
            PlayerScript::playerScript().data.AddBooster(type);
}

// --------------------------------------------------------------------------------------------------------------- offers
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

// Taken for today: the button says when there is more.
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

ShopItemObj* UI_InAppPurchaseItemPack::Item() const
{
    return Library::instance().GetShopItemOfTypeByIndex(itemType, itemIndex);
}

void UI_InAppPurchaseItemPack::VisualUpdate()
{
    UI_InAppPurchaseItem::VisualUpdate();
    itemIcon->sprite = GarageItems::PictureOf(*Item());
}

std::string UI_InAppPurchaseItemPack::GetRecive() const
{
    return Join("<sprite=", GarageItems::IconOf(itemType), "> ×", cardsCount, "   <sprite=coin> ", Money(bonusCoins));
}

void UI_InAppPurchaseItemPack::ReciveItem()
{
    PlayerScript::playerScript().AddGold(bonusCoins, false);
    Item()->AddCards(cardsCount);
    PlayerScript::playerScript().Save();
    UI_ReciveItemWindow::ShowReciveItemWindow(UI_ReciveItemWindow::WindowType::buy, *Item());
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

// --------------------------------------------------------------------------------------------------- the special offer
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
    offer->SetActive(bool(now));
    nothing->SetActive(!now);
    smallPack->SetActive(bool(now));
    if (!now)
        return;
    key = now->key;
    title->SetText(Texts::Get(key, "Store"));
    time->SetText(SpanText(ShopInAppPurchaseCarPacks::TimeToSwitch()));
    crystals->SetText(Money(now->crystals));
    coins->SetText(Money(now->coins));
    carPlace->SetActive(now->car);
    picture->sprite = now->car ? GarageItems::PictureOf(*now->car) : "coin";
    if (now->car)
        car->SetText(now->car->itemNameTranslated());
    cost->SetText(PriceToday(key));
    btn->interactable = ShopInAppPurchaseController::LeftToday(key) > 0;
}

void UI_InAppPurchaseStarterPack::ClickIt()
{
    AudioSystemManager::ClickSound();
    ShopInAppPurchaseController::InitBuyItem(key);
    VisualUpdate();
}

DESCRIBE_RECORD(ConvertPair, cry, couins);
DESCRIBE(UI_ShopItem, Component, cost, recive, ClickIt);
DESCRIBE(UI_ShopFreeItem, UI_ShopItem, btn, text, delaySeconds);
DESCRIBE(UI_TimeBox, UI_ShopFreeItem);
DESCRIBE(UI_TimeCoins, UI_ShopFreeItem, coinsCount);
DESCRIBE(UI_TimeCrys, UI_ShopFreeItem, cryCount);
DESCRIBE(UI_BuyByCryItem, UI_ShopItem, cryCost);
DESCRIBE(UI_BuyGoldItem, UI_BuyByCryItem, moneyRecive);
DESCRIBE(UI_BuyBoxCryItem, UI_BuyByCryItem, boxIndx, coinsBonus);
DESCRIBE(UI_BuyGoldItemMulti, UI_BuyByCryItem, items, dots, minB, maxB, Less, More);
DESCRIBE(UI_InAppBoosterPack, UI_BuyByCryItem, packSize);
DESCRIBE(UI_InAppPurchaseItem, UI_ShopItem, inAppItemKeyAndroid, title, btn);
DESCRIBE(UI_InAppPurchaseItemPack, UI_InAppPurchaseItem, itemType, itemIndex, cardsCount, bonusCoins, itemIcon);
DESCRIBE(UI_InAppPurchaseItemDisableAd, UI_InAppPurchaseItem);
DESCRIBE(UI_InAppPurchaseStarterPack, UI_ShopItem, title, time, car, crystals, coins, picture, offer, nothing,
         smallPack, carPlace, btn);
