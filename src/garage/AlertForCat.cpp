#include "garage/AlertForCat.h"

#include "engine/interface/Text.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

void AlertForCat::OnEnabled()
{
    Inventory::onAlertChanged.Add(this, &AlertForCat::OnAlertChange);
    PlayerScript::onMoneyChange.Add(this, &AlertForCat::VisualUpdate); // an upgrade might have become affordable
    VisualUpdate();
}

void AlertForCat::OnDisabled()
{
    Inventory::onAlertChanged.RemoveAll(this);
    PlayerScript::onMoneyChange.RemoveAll(this);
}

void AlertForCat::OnAlertChange(const ShopItemObj& item)
{
    if (IsEnabl(item.type))
        VisualUpdate();
}

bool AlertForCat::IsEnabl(ShopItemTypes type) const
{
    const std::pair<ShopItemTypes, bool> counted[] = {
        {ShopItemTypes::car, cars},          {ShopItemTypes::frontGear, frontG},  {ShopItemTypes::sideGear, sideG},
        {ShopItemTypes::backGear, backG},    {ShopItemTypes::powerUpFire, fireP}, {ShopItemTypes::powerUpDrop, dropP},
        {ShopItemTypes::powerUpBuff, buffP}, {ShopItemTypes::wheels, wheels}};
    return std::ranges::any_of(counted, [=](const auto& one) { return one.first == type && one.second; });
}

int AlertForCat::GetCount() const
{
    int count = 0;
    for (int type = int(ShopItemTypes::frontGear); type <= int(ShopItemTypes::powerUpBuff); ++type)
        if (IsEnabl(ShopItemTypes(type)))
            count += PlayerScript::playerScript().inventory().GetAlertsForType(ShopItemTypes(type));
    return count;
}

void AlertForCat::VisualUpdate()
{
    const int count = GetCount();
    root->SetActive(count > 0);
    txt->SetText(Join(count));
}

DESCRIBE(AlertForCat, Component, cars, frontG, sideG, backG, fireP, dropP, buffP, wheels, txt, root);
