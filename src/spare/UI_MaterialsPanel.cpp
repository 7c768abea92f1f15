#include "spare/UI_MaterialsPanel.h"

#include "app/MoneyFormater.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/Purchase.h"
#include "garage/UI_Shop.h"
#include "older/UI_ConfirmWindow.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"

void UI_BuyResourcesItem::InitWithValues(const BuyResourcesPreset& preset, const std::string& sprite,
                                         const Color& color)
{
    line->Owner().SetActive(!preset.lineText.empty());
    line->color = color;
    lineText->SetKey(preset.lineText);
    mySprite->sprite = sprite;
    name->SetKey(preset.name);
    costText->SetText(preset.cost);
    cost = std::max(1, std::atoi(preset.cost.c_str()));
    m_reward = preset.reward;
}

void UI_BuyResourcesItem::BeginBuy()
{
    if (isOnBuy)
        return;
    if (PlayerScript::playerCry() < cost)
        return UI_ConfirmWindow::ShowNotEnothMoney(
            Texts::Get("ID_Popup_Buy_at_Shop"), [] { BoxholdUI::UI_Shop::OpenShop(BoxholdUI::ShopPages::real); },
            FullCost(1, /*isCrystalCost*/ true));
    isOnBuy = true;
    StartRoutine(Ask());
}

Routine UI_BuyResourcesItem::Ask()
{
    UI_ConfirmWindow::ShowConfirmBuyItem(FullCost(cost, /*isCrystalCost*/ true), Texts::Get("ID_sh2_material_buy"),
                                         [self = Ref(*this)] { self->BuyConfirmed(); });
    co_yield NextFrame();
    isOnBuy = false;
}

void UI_BuyResourcesItem::BuyConfirmed()
{
    if (Purchase::Pay(cost, [this] { m_reward.ReciveRewards(/*isFromShop*/ true); }))
        UI_ConfirmWindow::ShowErrorInfo("ID_sh2_thanks", "ID_sh2_transaction_completed");
    else
        LogInfo("DFaq! ", PlayerScript::playerCry(), " ", cost);
}

void UI_MaterialsPanel::BuildPanel()
{
    constexpr float bundleWidth = 560; // units, with the gap
    if (std::exchange(isBuilded, true))
        return;
    const auto at = [](const auto& list, int place) { return list.at(std::size_t(place) % list.size()); };
    const std::vector<BuyResourcesPreset>& presets = MissionManager::buyResourcePresets();
    for (const BuyResourcesPreset& preset : presets)
        Copy(*itemTemplate, &contentPanel->Owner())
            .InitWithValues(preset, at(allSprite, preset.indexSprite), at(colors, preset.color));
    itemTemplate->Owner().SetActive(false);
    contentPanel->SetSizeDelta({bundleWidth * float(presets.size()), contentPanel->SizeDelta().y});
}

void UI_ResourceShower::SetMoneyValue(int money)
{
    if (moneyText)
        moneyText->SetText(MoneyFormater::IntToMoneyString(money));
}

void UI_LevelFiller::SetValue(float share)
{
    front->SetSizeDelta({Clamp01(share) * back->Width() - front->AnchoredPosition().x, front->SizeDelta().y});
}

DESCRIBE(UI_BuyResourcesItem, Component, name, costText, lineText, mySprite, line, BeginBuy);
DESCRIBE(UI_MaterialsPanel, Component, contentPanel, itemTemplate, allSprite, colors, BuildPanel);
DESCRIBE(UI_ResourceShower, Component, moneyText);
DESCRIBE(UI_LevelFiller, Component, back, front);
