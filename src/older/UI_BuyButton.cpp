#include "older/UI_BuyButton.h"

#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "garage/InfoPanel.h"
#include "older/Gui.h"
#include "profile/LootBoxLibrary.h"
#include "profile/ShopItemObj.h"
#include "ui/PriceTag.h"

bool UI_BuyButton::interactable() const
{
    return button->interactable;
}

void UI_BuyButton::SetInteractable(bool isOn)
{
    button->interactable = isOn;
}

void UI_BuyButton::ClickMe()
{
    Gui()->UseSelected();
}

void UI_BuyButton::SetValues(const ShopItemObj* item, int carUpgradeParameter)
{
    using Action = BoxholdUI::ItemButton::Action;
    if (!item)
        return SetDisabledText("");
    if (item->type == ShopItemTypes::car && item->isUsed() && carUpgradeParameter < 0)
        return SetValues(Texts::Get("ID_sh2_upgrade"), 0, false);
    const Action action = BoxholdUI::ItemButton::ActionFor(*item);
    if (action == Action::None) // equipped, or only available once the shop is unlocked
        return SetDisabledText(item->isUsed() ? Texts::Get("ID_button_Used") : "");
    if (action == Action::Leagues)
        return LockAt(item->league());
    const BoxholdUI::ItemButton::Label label = BoxholdUI::ItemButton::LabelFor(*item);
    Show("", label.icon, true, label.cost);
    textBuy->SetKey(label.key);
}

void UI_BuyButton::SetValues(const std::string& text, int cost, bool isCry)
{
    if (cost <= 0 && text == Texts::Get("ID_button_Used"))
        return SetDisabledText(text);
    Show(text, "", true, cost, isCry);
}

void UI_BuyButton::SetDisabledText(const std::string& text)
{
    Show(text, "", false);
}

void UI_BuyButton::LockAt(int league, int cost, bool isCry)
{
    Show(LootBoxLibrary::LeagueTitle(league), "lock", false, cost, isCry);
}

void UI_BuyButton::Show(const std::string& text, const char* icon, bool isOn, int cost, bool isCry)
{
    SetInteractable(isOn);
    textBuy->icon = icon;
    textBuy->SetText(text);
    between->SetActive(cost > 0);
    textBuyCost->Owner().SetActive(cost > 0);
    PriceTag::Show(*textBuyCost, cost, isCry);
}

DESCRIBE(UI_BuyButton, Component, button, textBuy, textBuyCost, between, ClickMe);
