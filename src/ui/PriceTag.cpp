#include "ui/PriceTag.h"

#include "app/MoneyFormater.h"
#include "engine/interface/Text.h"
#include "profile/PlayerScript.h"

void PriceTag::Show(Text& label, int price, bool isCrystals)
{
    PriceTag* const known = label.Owner().Get<PriceTag>();
    PriceTag& tag = known ? *known : label.Owner().Add<PriceTag>();
    tag.price = price, tag.isCrystals = isCrystals;
    label.icon = isCrystals ? "crystal" : "coin";
    label.SetText(MoneyFormater::IntToMoneyString(price));
    tag.Compare();
}

void PriceTag::OnEnabled()
{
    PlayerScript::onMoneyChange.Add(this, &PriceTag::Compare);
    Compare();
}

void PriceTag::OnDisabled()
{
    PlayerScript::onMoneyChange.RemoveAll(this);
}

void PriceTag::Compare()
{
    Owner().Get<Text>()->isWarning = (isCrystals ? PlayerScript::playerCry() : PlayerScript::playerCoins()) < price;
}

DESCRIBE(PriceTag, Component);
