#include "garage/InfoPanel.h"

#include "app/AudioSystemManager.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "garage/ClickCommands.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageItems.h"
#include "garage/UI_CollectionPanel.h"
#include "garage/UI_Shop.h"
#include "garage/UI_ShopItemInfo.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "ui/PriceTag.h"

using namespace BoxholdUI;
using Boxhold::DromvexShopController;

// --------------------------------------------------------------------------------------------------------------- stats
static void Fill(Object& list, const std::vector<GarageItems::Value>& values)
{
    for (int i = 0; i < list.ChildCount(); ++i)
    {
        Object& line = list.Child(i);
        line.SetActive(i < int(values.size()));
        if (!line.IsSwitchedOn())
            continue;
        const GarageItems::Value& value = values[std::size_t(i)];
        Text &what = *line.Find("What")->Get<Text>(), &now = *line.Find("Now")->Get<Text>();
        what.icon = value.icon;
        what.SetText(value.name);
        const char* color = value.isBetter ? "#5BD66F" : "#FF7272";
        now.SetText(value.change.empty() ? value.now
                                         : Join(value.now, " <color=", color, ">", value.change, "</color>"));
        Bar& bar = *line.Find("Bar")->Get<Bar>();
        bar.fill = value.share;
        bar.gain = value.gain;
    }
}

void ItemValues::Show(const ShopItemObj& item)
{
    ::Fill(Owner(), GarageItems::ValuesOf(item));
}

void ItemValues::ShowNext(const ShopItemObj& item)
{
    ::Fill(Owner(), GarageItems::ValuesOfNext(item));
}

void ItemValues::ShowStep(const ShopItemObj& item, int level, int before)
{
    std::vector<GarageItems::Value> now = GarageItems::ValuesAt(item, level, item, level);
    const std::vector<GarageItems::Value> step = GarageItems::ValuesAt(item, before, item, level);
    for (std::size_t i = 0; i < now.size(); ++i)
        now[i].change = step[i].change, now[i].isBetter = step[i].isBetter;
    ::Fill(Owner(), now);
}

// -------------------------------------------------------------------------------------------------------------- button
void ItemButton::OnCreated()
{
    DromvexShopController::onSelectObject.Add(this, &ItemButton::SetBtn);
    PlayerScript::onMoneyChange.Add(this, &ItemButton::ShowAgain);
    if (DromvexShopController::instance) // a copied button might be created after the selection
        SetBtn(DromvexShopController::instance->selectedObject());
}

void ItemButton::OnDestroyed()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
    PlayerScript::onMoneyChange.RemoveAll(this);
}

ItemButton::Action ItemButton::ActionFor(const ShopItemObj& item)
{
    if (item.type == ShopItemTypes::color)
        return GarageItems::InUse(item.type) == &item ? Action::None : Action::Recolor;
    const Action moreLoot = UI_Shop::IsOpenForPlayer() ? Action::MoreLoot : Action::None;
    if (!item.IsOwned())
        return item.type == ShopItemTypes::decal ? Action::Buy
               : GarageItems::IsLocked(item)     ? Action::Leagues // the player's boxes can't contain it
                                                 : moreLoot;
    if (!item.isUsed())
        return Action::Use;
    if (item.type == ShopItemTypes::decal)
        return Action::None;
    return item.IsCanUpgrade() ? Action::Upgrade : moreLoot;
}

ItemButton::Label ItemButton::LabelFor(const ShopItemObj& item)
{
    switch (ActionFor(item))
    {
    case Action::Use:
        return {"use", "check", 0};
    case Action::Upgrade:
        return {"ID_sh2_upgrade", "", item.NeedUpgradeCost()};
    case Action::Buy:
        return {"buy", "", static_cast<const ShopDecal&>(item).buyCostCoins()};
    case Action::Recolor:
        return {"repaint", "ad-video", 0};
    case Action::MoreLoot:
        return {"more_boxes", "box", 0};
    case Action::Leagues:
        return {"leagues", "trophy", 0};
    case Action::None:
        break;
    }
    return {"", "", 0};
}

void ItemButton::SetBtn(const ShopItemObj* item)
{
    shown = item;
    if (!item)
        return;
    action = ActionFor(*item);
    const Label label = LabelFor(*item);
    isPoor = PlayerScript::playerCoins() < label.cost;
    Owner().SetActive(action != Action::None);
    const bool leadsAway = action == Action::MoreLoot || action == Action::Leagues;
    Owner().Get<ButtonFace>()->kind = leadsAway                   ? ButtonKind::Secondary
                                      : action == Action::Recolor ? ButtonKind::Video
                                                                  : ButtonKind::Primary;
    what->icon = label.icon;
    what->SetKey(label.key);
    between->SetActive(label.cost > 0);
    price->Owner().SetActive(label.cost > 0);
    PriceTag::Show(*price, label.cost, /*isCrystals*/ false);
}

void ItemButton::Act()
{
    if (shown)
        Do(*shown);
}

void ItemButton::Do(const ShopItemObj& item)
{
    switch (ActionFor(item))
    {
    case Action::Use:
        return ClickCommands::Use(&item);
    case Action::Upgrade:
        AudioSystemManager::ClickSound();
        return ClickCommands::Upgrade(&item);
    case Action::Buy:
        return ClickCommands::Buy(&item);
    case Action::Recolor:
        return ClickCommands::Recolor(&item);
    case Action::MoreLoot:
        return ClickCommands::GetMoreLootBoxes();
    case Action::Leagues:
        return ClickCommands::ShowLeagues();
    case Action::None:
        break;
    }
}

// --------------------------------------------------------------------------------------------------------------- panel
void InfoPanel::OnEnabled()
{
    DromvexShopController::onSelectObject.Add(this, &InfoPanel::SelectItem);
    PlayerScript::onMoneyChange.Add(this, &InfoPanel::ShowAgain);
    shown = ClickCommands::selectedObj();
    ShowAgain();
}

void InfoPanel::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
    PlayerScript::onMoneyChange.RemoveAll(this);
}

void InfoPanel::SelectItem(const ShopItemObj* item)
{
    shown = item;
    ShowAgain();
    if (item && item->IsOwned())
        PlayerScript::playerScript().inventory().AlertItemRemove(*item);
}

void InfoPanel::ShowAgain()
{
    const ShopItemObj* const item = shown;
    if (!item)
        return;
    const int now = item->GetLevel();
    const bool isOwned = item->IsOwned(), hasLevels = item->GetMaxLevel() > 0, isTop = item->IsMaxLevel();
    itemName->SetText(item->itemNameTranslated());
    rarity->SetKeyOf(GarageItems::RarityKey(item->rarity()), "MainMenu");
    Owner().Get<Accent>()->color = item->rarityColor();
    const bool isCar = item->type == ShopItemTypes::car;
    description->SetText(GarageItems::DescriptionOf(*item));
    description->Owner().SetActive(!isCar); // cars show their equipment there
    levels->SetActive(hasLevels);
    level->SetText(Join(now + 1));
    nextLevels->SetActive(isOwned && item->IsCanUpgrade());
    nextLevel->SetText(Join(now + 2));
    partsObject->SetActive(hasLevels);
    partsObject->Find("What")->SetActive(!isTop);
    const int have = item->GetPartsCount(), needed = item->NeedUpgradePartsCount();
    parts->SetText(isTop            ? Texts::Get("ID_ui_max_level", "ui")
                   : have >= needed ? Join("<color=#5BD66F>", have, "/", needed, "</color>")
                                    : Join(have, "/", needed));
    values->Show(*item);

    xpObject->SetActive(!isTop && !isCar && !IsPowerUp(item->type) && hasLevels);
    xp->SetText(Join("+", LootBoxLibrary::instance().GetXPReward(isOwned ? now + 1 : 1, item->rarity()), " XP"));
    ShowFitted(*item);
    button->SetBtn(item);
    improve->SetActive(isOwned && !item->isUsed() && hasLevels && item->IsCanUpgrade());
    PriceTag::Show(*improveCost, item->NeedUpgradeCost(), /*isCrystals*/ false);
    constexpr float alone = 84, aboveAnother = 216; // units from the panel's lower edge to the button's centre
    repaint->Get<Rectangle>()->SetAnchoredY(button->IsNothingLeft() ? alone : aboveAnother);
    const bool areTwo = improve->IsSwitchedOn() || (repaint->IsSwitchedOn() && !button->IsNothingLeft());
    hint->Owner().SetActive(!areTwo); // two buttons leave no room for the hint
    hint->isWarning = button->IsPoor();
    hint->SetText(button->IsPoor()    ? Texts::Get("need more money")
                  : isCar && !isOwned ? GarageItems::HowToGet(*item)
                                      : GarageItems::PerksOf(*item));
}

// For a car, shows the player's weapon and gears as small tiles. They are the same for all cars.
void InfoPanel::ShowFitted(const ShopItemObj& item)
{
    const bool isCar = item.type == ShopItemTypes::car;
    fitted->SetActive(isCar);
    repaint->SetActive(isCar && item.IsOwned() && item.isUsed());
    if (!isCar)
        return;
    constexpr ShopItemTypes worn[] = {ShopItemTypes::powerUpFire, ShopItemTypes::frontGear, ShopItemTypes::sideGear,
                                      ShopItemTypes::backGear};
    for (int i = 0; i < fitted->ChildCount(); ++i)
        if (const ShopItemObj* part = GarageItems::InUse(worn[i]))
        {
            fitted->Child(i).Get<Accent>()->color = part->rarityColor();
            fitted->Child(i).Find("Picture")->Get<Image>()->sprite = GarageItems::PictureOf(*part);
        }
}

void InfoPanel::Repaint()
{
    AudioSystemManager::ClickSound();
    if (UI_CollectionPanel::instance)
        UI_CollectionPanel::instance->ShowDecals();
}

void InfoPanel::Improve()
{
    AudioSystemManager::ClickSound();
    ClickCommands::Upgrade(shown);
}

void InfoPanel::OpenItemWindow()
{
    AudioSystemManager::ClickSound();
    if (shown)
        UI_ShopItemInfo::ShopItemInfo(*shown);
}

DESCRIBE(ItemValues, Component);
DESCRIBE(ItemButton, Component, what, price, between, Act);
DESCRIBE(InfoPanel, Component, itemName, rarity, description, level, nextLevel, parts, xp, hint, levels, nextLevels,
         partsObject, xpObject, fitted, repaint, improve, improveCost, values, button, Repaint, Improve,
         OpenItemWindow);
