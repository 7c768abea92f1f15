#include "garage/Purchase.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "engine/storage/Texts.h"
#include "garage/UI_Shop.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

using namespace BoxholdUI;

namespace Purchase
{
static void TooFew()
{
    AudioSystemManager::ClickSound("ui_poor");
    const auto lookForMore = []
    {
        if (BoxholdWindow::TopCommand() != BoxholdCommands::shop) // in the shop, the player stays on the current page
            UI_Shop::OpenShop(ShopPages::real);
    };
    ModalWindows::Message(Texts::Get("error"), Texts::Get("need more crystals"), lookForMore);
}

void LookForCrystals()
{
    if (UI_Shop::IsOpenForPlayer())
        UI_Shop::OpenShop(ShopPages::real);
    else
        TooFew();
}

void Ask(const std::string& what, int price, bool isCrystals, Grant ifYes)
{
    ModalWindows::Confirm(Texts::Get("ID_purchase_confirm", "Store"),
                          Join("<size=44><b>", what, "</b></size>\n<size=52><sprite=", isCrystals ? "crystal" : "coin",
                               "> <b>", MoneyFormater::IntToMoneyString(price), "</b></size>\n",
                               Texts::Get("ID_buy_now", "Store")),
                          std::move(ifYes));
}

bool Pay(int price, const Grant& grant)
{
    PlayerScript& player = PlayerScript::playerScript();
    if (price < 0 || !player.BuyByCrystals(price))
        return false;
    grant();
    player.Save();
    return true;
}

void ByCrystals(const std::string& what, int price, Grant grant, bool isThanked)
{
    if (PlayerScript::playerCry() < price)
        return TooFew();
    const auto buy = [price, grant = std::move(grant), isThanked]
    {
        if (!Pay(price, grant))
            return TooFew();
        AudioSystemManager::ClickSound("ui_buy");
        if (isThanked)
            ModalWindows::Message(Texts::Get("ID_thanks_for_purchase", "Store"),
                                  Texts::Get("ID_sh2_transaction_completed"));
    };
    AudioSystemManager::ClickSound();
    Ask(what, price, /*isCrystals*/ true, buy);
}
}
