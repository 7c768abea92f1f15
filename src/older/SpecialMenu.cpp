#include "older/SpecialMenu.h"

#include "app/CountdownText.h"
#include "app/MoneyFormater.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/GarageItems.h"
#include "garage/Purchase.h"
#include "older/Gui.h"
#include "older/UI_ConfirmWindow.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

void SpecialMenu::Init()
{
    const auto offer = TestDriveOffer::Read();
    if (!offer)
        return;
    const auto parts = offer->Items();
    for (std::size_t i = 0; i < std::min(items.size(), parts.size()); ++i)
    {
        Object& tile = *items[i];
        tile.SetActive(offer->prices[i] > 0);
        tile.Get<Accent>()->color = parts[i]->rarityColor();
        tile.Find("Picture")->Get<Image>()->sprite = GarageItems::PictureOf(*parts[i]);
        tile.Find("Price")->Get<Text>()->SetText(MoneyFormater::IntToMoneyString(offer->prices[i]));
    }
    cost = offer->Price();
    oldAllPrice->SetText(MoneyFormater::IntToMoneyString(offer->FullPrice()));
    nowAllPrice->SetText(MoneyFormater::IntToMoneyString(cost));
    Owner().SetActive(true);
}

void SpecialMenu::OnFrame()
{
    timer->SetText(CountdownText(Gui()->specialCarTimer));
}

void SpecialMenu::ButSpecialCar()
{
    if (PlayerScript::playerCry() < cost)
        return Gui()->OpenShop();
    UI_ConfirmWindow::ShowConfirmBuyItem(FullCost(cost, /*isCrystalCost*/ true), Texts::Get("ID_sh2_buy_special"),
                                         [this] { BuyCar(); });
}

void SpecialMenu::BuyCar()
{
    const auto offer = TestDriveOffer::Read();
    if (offer && Purchase::Pay(offer->Price(), [&offer] { offer->Grant(); }))
        Gui()->EndOffer();
}

DESCRIBE(SpecialMenu, Component, items, oldAllPrice, nowAllPrice, timer, ButSpecialCar);
