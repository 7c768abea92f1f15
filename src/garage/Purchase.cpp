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
        if (BoxholdWindow::TopCommand() != BoxholdCommands::shop) // there he stays with what he was looking at
            UI_Shop::OpenShop(ShopPages::real);
    };
    ModalWindows::Message(Texts::Get("error"), Texts::Get("need more crystals"), lookForMore);
}

void Ask(const std::string& what, int price, bool isCrystals, Grant ifYes, const Words& own)
{
    ModalWindows::Confirm(own.question.empty() ? Texts::Get("ID_purchase_confirm", "Store") : own.question,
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

void ByCrystals(const std::string& what, int price, Grant grant, bool isThanked, const Words& own)
{
    if (PlayerScript::playerCry() < price)
        return TooFew();
    const auto buy = [price, grant = std::move(grant), isThanked, thanks = own.thanks]
    {
        if (!Pay(price, grant))
        {
            LogInfo("DFaq! ", PlayerScript::playerCry(), " ", price);
            return TooFew();
        }
        AudioSystemManager::ClickSound("ui_buy");
        if (isThanked)
            ModalWindows::Message(thanks.empty() ? Texts::Get("ID_thanks_for_purchase", "Store") : thanks,
                                  Texts::Get("ID_sh2_transaction_completed"));
    };
    AudioSystemManager::ClickSound();
    Ask(what, price, /*isCrystals*/ true, buy, own);
}
}
