#include "garage/UI_MaterialsPanel.h"

#include "app/MoneyFormater.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/Purchase.h"
#include "profile/MissionManager.h"

void UI_BuyResourcesItem::InitWithValues(const BuyResourcesPreset& preset, const std::string& sprite,
                                         const Color& color)
{
    line->Owner().SetActive(!preset.lineText.empty());
    line->color = color;
    lineText->SetKey(preset.lineText);
    mySprite->sprite = sprite;
    name->SetKey(preset.name);
    costText->SetText(preset.cost);
    cost = std::max(1, std::atoi(preset.cost.c_str())); // no bundle is for nothing
    m_reward = preset.reward;
}

void UI_BuyResourcesItem::BeginBuy()
{
    Purchase::ByCrystals(name->GetText(), cost,
                         [reward = m_reward]() mutable { reward.ReciveRewards(/*isFromShop*/ true); },
                         /*isThanked*/ true, {Texts::Get("ID_sh2_material_buy"), Texts::Get("ID_sh2_thanks")});
}

void UI_MaterialsPanel::BuildPanel()
{
    constexpr float rowWidth = 560;
    if (std::exchange(isBuilded, true))
        return;
    const auto at = [](const auto& list, int place) { return list.at(std::size_t(place) % list.size()); };
    for (const BuyResourcesPreset& preset : MissionManager::buyResourcePresets())
        Copy(*itemTemplate, &contentPanel->Owner())
            .InitWithValues(preset, at(allSprite, preset.indexSprite), at(colors, preset.color));
    itemTemplate->Owner().SetActive(false);
    const auto rows = std::ranges::count_if(contentPanel->Owner().Children(), &Object::IsSwitchedOn);
    contentPanel->SetSizeDelta({rowWidth * float(rows), contentPanel->SizeDelta().y});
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
