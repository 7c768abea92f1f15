#include "garage/UI_ShopItemInfo.h"

#include "app/AudioSystemManager.h"
#include "engine/core/FirstCopy.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "garage/boxes/BlackMarketController.h"
#include "garage/ClickCommands.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageItems.h"
#include "garage/InfoPanel.h"
#include "garage/UI_Shop.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"
#include "ui/PriceTag.h"

using namespace BoxholdUI;
using Boxhold::DromvexShopController;

UI_ShopItemInfo& UI_ShopItemInfo::Window()
{
    return FirstCopy(instance, "ItemWindow", /*active*/ false);
}

void UI_ShopItemInfo::ShopItemInfo(const ShopItemObj& item)
{
    Window().SetItem(&item);
    Window().Owner().SetActive(true);
}

void UI_ShopItemInfo::OnEnabled()
{
    DromvexShopController::onSelectObject.Add(this, &UI_ShopItemInfo::ItemReselect);
}

void UI_ShopItemInfo::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
}

void UI_ShopItemInfo::ItemReselect(const ShopItemObj* item)
{
    if (item == currentObject)
        SetItem(item);
}

static void ShowCard(Object& card, const ShopItemObj& item)
{
    const int have = item.GetPartsCount(), needed = item.IsMaxLevel() ? 0 : item.NeedUpgradePartsCount();
    const auto text = [&](const char* name) -> Text& { return *card.Find(name)->Get<Text>(); };
    card.Get<Accent>()->color = item.rarityColor();
    text("Kind").SetKeyOf(GarageItems::RarityKey(item.rarity()), "MainMenu");
    text("Kind").icon = GarageItems::IconOf(item.type);
    card.Find("Picture")->Get<Image>()->sprite = GarageItems::PictureOf(item);
    card.Find("Count")->SetActive(false);
    text("Name").SetText(item.itemNameTranslated());
    text("Level").SetText(Join(item.GetLevel() + 1));
    text("PartCount").SetText(needed > 0 ? Join(have, "/", needed) : Join(have));
    card.Find("Progress")->Get<Bar>()->fill = needed > 0 ? Clamp01(float(have) / float(needed)) : 1;
    card.Find("Upgrade")->SetActive(item.IsOwned() && item.IsCanUpgrade());
}

void UI_ShopItemInfo::SetItem(const ShopItemObj* item)
{
    currentObject = item;
    const bool isOwned = item->IsOwned(), canUpgrade = isOwned && item->IsCanUpgrade();
    ShowCard(*cardShow, *item);
    titleTxt->SetText(item->itemNameTranslated());
    levels->SetActive(isOwned);
    perk->icon = GarageItems::PerkIconOf(*item);
    perk->SetText(GarageItems::PerksOf(*item));
    description->SetText(GarageItems::DescriptionOf(*item));
    fromLvlTxt->SetText(Join(item->GetLevel() + 1));
    toLvlTxt->SetText(Join(item->GetLevel() + 2));
    toLvlTxt->Owner().SetActive(!item->IsMaxLevel());
    upgradeArrow->SetActive(!item->IsMaxLevel());
    if (isOwned)
        values->ShowNext(*item); // matches the upgrade button below
    else
        values->Show(*item);
    notOwnedPanel->SetActive(!isOwned);
    howTo->SetText(GarageItems::HowToGet(*item));
    upgradeBtn->Owner().SetActive(isOwned && !item->IsMaxLevel());
    upgradeBtn->interactable = canUpgrade;
    PriceTag::Show(*upgradeCost, item->NeedUpgradeCost(), /*isCrystals*/ false);
    moreBoxes->Owner().SetActive(!canUpgrade && !item->IsMaxLevel() && !GarageItems::IsLocked(*item) &&
                                 UI_Shop::IsOpenForPlayer());
    Text& button = *moreBoxes->Owner().Get<Text>();
    button.SetKey(IsOnMarket() ? "black_market" : "more_boxes");
    button.icon = IsOnMarket() ? "market" : "box";
    onSetItem(item);
}

// Items without a league are rare in boxes, so the button leads to the black market instead.
bool UI_ShopItemInfo::IsOnMarket() const
{
    return !currentObject->IsOwned() && currentObject->league() <= 0 && BlackMarketController::IsKnown();
}

void UI_ShopItemInfo::Hide()
{
    AudioSystemManager::ClickSound("ui_back");
    Owner().SetActive(false);
}

void UI_ShopItemInfo::UpgradeClick()
{
    AudioSystemManager::ClickSound();
    Owner().SetActive(false);
    ClickCommands::Upgrade(currentObject);
}

void UI_ShopItemInfo::GetBoxes()
{
    Owner().SetActive(false);
    if (IsOnMarket())
        UI_Shop::OpenShop(ShopPages::blackMarket);
    else
        ClickCommands::GetMoreLootBoxes();
}

DESCRIBE(UI_ShopItemInfo, Component, cardShow, levels, upgradeArrow, notOwnedPanel, titleTxt, perk, description,
         fromLvlTxt, toLvlTxt, howTo, upgradeCost, values, upgradeBtn, moreBoxes, Hide, UpgradeClick, GetBoxes);
