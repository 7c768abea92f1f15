#include "older/UI_FullCostPanel.h"

#include "app/MoneyFormater.h"
#include "engine/interface/Text.h"
#include "profile/PlayerScript.h"

void UI_FullCostPanel::SetFullCost(const FullCost* cost)
{
    const FullCost price = cost ? *cost : FullCost();
    texts.at(0)->icon = price.isCrystalCost ? "crystal" : "coin";
    for (std::size_t i = 0; i < texts.size(); ++i)
    {
        const int amount = i == 0 ? price.cost : price.materials[int(i) - 1];
        texts[i]->Owner().SetActive(amount > 0);
        texts[i]->SetText(MoneyFormater::IntToMoneyString(amount));
    }
}

void MoneyShower::OnEnabled()
{
    PlayerScript::onMoneyChange.Add(this, &MoneyShower::Show);
    Show();
}

void MoneyShower::OnDisabled()
{
    PlayerScript::onMoneyChange.RemoveAll(this);
}

void MoneyShower::Show()
{
    if (cointText)
        cointText->SetText(Join(PlayerScript::playerCoins()));
    if (cryText)
        cryText->SetText(Join(PlayerScript::playerCry()));
}

DESCRIBE(UI_FullCostPanel, Component, texts);
DESCRIBE(MoneyShower, Component, cointText, cryText);
