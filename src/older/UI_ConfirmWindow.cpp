#include "older/UI_ConfirmWindow.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "engine/core/Log.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/GarageItems.h"
#include "garage/lessons/ShopTutorial.h"
#include "older/Gui.h"
#include "older/UI_FullCostPanel.h"
#include "profile/Library.h"
#include "profile/ResourceCost.h"
#include "ui/ModalWindows.h"

static std::string Localized(const std::string& keyOrText)
{
    return Texts::Has(keyOrText) ? Texts::Get(keyOrText) : keyOrText;
}

static std::string InWords(const FullCost& price)
{
    return Join("<sprite=", price.isCrystalCost ? "crystal" : "coin", "> ",
                MoneyFormater::IntToMoneyString(price.cost));
}

// Opens the window with its texts and buttons; the caller adds icons and prices. Returns null if ModalWindows shows the
// dialog instead.
UI_ConfirmWindow* UI_ConfirmWindow::Open(Mod mod, const std::string& head, const std::string& body, CallBack onOk)
{
    ShopGUIControllerGamma* gui = Gui();
    const bool isAsking = mod != ModInfo;
    if (!gui)
    {
        isAsking ? ModalWindows::Confirm(head, body, std::move(onOk))
                 : ModalWindows::Message(head, body, std::move(onOk));
        return nullptr;
    }
    UI_ConfirmWindow& window = gui->confirmWindow();
    window.okAction = std::move(onOk);
    window.infoFirstText->SetText(head);
    window.infoFirstText->icon = "info";
    window.infoSecondaryText->SetText(body);
    const bool hasPrice = mod == ModConfirmBuy || mod == ModUpgradeAdd;
    window.infoSecondaryText->Owner().SetActive(!hasPrice && !body.empty());
    window.buyPanel->SetActive(hasPrice);
    window.upgradeNewCryCost->Owner().SetActive(mod == ModUpgradeAdd);
    window.missing->SetActive(mod == ModNotEnoth);
    window.itemBack->SetActive(false);
    window.ask->SetActive(isAsking);
    window.tell->SetActive(!isAsking);
    window.Owner().SetActive(true);
    return &window;
}

void UI_ConfirmWindow::ShowConfirmBuyItem(const FullCost& costConfirm, const std::string& descriptionText,
                                          CallBack ifBuy, const ShopItemObj* item)
{
    UI_ConfirmWindow* window = Open(ModConfirmBuy, descriptionText, InWords(costConfirm), std::move(ifBuy));
    if (!window)
        return;
    window->buyCostPanel->SetFullCost(&costConfirm);
    if (item)
        window->ShowPicture(*item);
    if (ShopTutorial::IsRunning()) // no questions during a tutorial
        window->YESPressed();
}

void UI_ConfirmWindow::ShowNotEnothMoney(const std::string& description, CallBack onOk, const FullCost& needsMats)
{
    UI_ConfirmWindow* window = Open(ModNotEnoth, Texts::Get("ID_Popup_Not_Enough1"), description, std::move(onOk));
    if (!window)
        return;
    window->notEnothGoldIcon->SetActive(needsMats.cost > 0 && !needsMats.isCrystalCost);
    window->notEnothCryIcon->SetActive(needsMats.cost > 0 && needsMats.isCrystalCost);
    for (int i = 0; i < int(window->notEnothMaterials.size()); ++i)
        window->notEnothMaterials[std::size_t(i)]->SetActive(needsMats.materials[i] > 0);
}

void UI_ConfirmWindow::ShowConfirmUpgrade(const FullCost& cost, CallBack ifBuy, int cryPrice)
{
    UI_ConfirmWindow* window = Open(ModUpgradeAdd, Texts::Get("ID_sh2_upgrade"), InWords(cost), std::move(ifBuy));
    if (!window)
        return;
    window->buyCostPanel->SetFullCost(&cost);
    window->upgradeNewCryCost->SetText(MoneyFormater::IntToMoneyString(cryPrice));
}

// If a dialog is still open, this also clears its callback: OK on an error must not buy anything.
void UI_ConfirmWindow::ShowErrorInfo(const std::string& head, const std::string& body, const std::string& errorCode)
{
    LogInfo(" >> ShowErrorInfo\n", head, "\n", body, "\n", errorCode);
    Open(ModInfo, Localized(head), errorCode.empty() ? Localized(body) : Localized(body) + " " + errorCode);
}

void UI_ConfirmWindow::ShowInfoRename(const std::string& head, const std::string& body, CallBack onOk)
{
    Open(ModAdd, Localized(head), body, std::move(onOk));
}

void UI_ConfirmWindow::ShowInfoWithCall(const std::string& head, const std::string& body, CallBack onOk)
{
    LogInfo(" >> ShowInfoWithCall\n", head, "\n", body);
    Open(ModAdd, Localized(head), Localized(body), std::move(onOk));
}

void UI_ConfirmWindow::ShowAddInfo(const std::string& head, const std::string& body, CallBack onOk)
{
    LogInfo(" >> ShowAddInfo\n", head, "\n", body);
    if (UI_ConfirmWindow* window = Open(ModAdd, Localized(head), Localized(body), std::move(onOk)))
        window->infoFirstText->icon = "ad-video";
}

void UI_ConfirmWindow::ShowWeaponsUpgradeInfo(const ShopPowerUp& item, int lvl, CallBack onOk)
{
    LogInfo("UpdateComplete");
    if (UI_ConfirmWindow* window = Open(ModInfo, Texts::Get("ID_sh2_weapon_upgrade_completed"),
                                        UpgradeMessageForWeapon(item, lvl), std::move(onOk)))
        window->ShowPicture(item);
}

std::string UI_ConfirmWindow::UpgradeMessageForWeapon(const ShopPowerUp& item, int lvl)
{
    return Join(item.itemNameTranslated(), ": ", Texts::Get("ID_sh2_upgrade"), " ", lvl, "/", item.maxLevel());
}

void UI_ConfirmWindow::ShowPicture(const ShopItemObj& item)
{
    const bool isPaint = item.type == ShopItemTypes::color;
    itemBack->SetActive(true);
    itemBack->Get<Shape>()->color =
        isPaint                ? static_cast<const ShopColor&>(item).color
        : IsPowerUp(item.type) ? weaponBackColors[std::size_t(item.type) - std::size_t(ShopItemTypes::powerUpFire)]
                               : Color(0, 0, 0, 0);
    icon->sprite = isPaint ? "" : item.type == ShopItemTypes::car ? keyOfCarSprite : GarageItems::PictureOf(item);
}

void UI_ConfirmWindow::YESPressed()
{
    Owner().SetActive(false);
    if (const CallBack action = std::exchange(okAction, {}))
        action(); // last, because the action can open the next dialog
}

void UI_ConfirmWindow::NOPressed()
{
    AudioSystemManager::ClickSound("ui_back");
    Owner().SetActive(false);
    okAction = {};
}

DESCRIBE(UI_ConfirmWindow, Component, infoFirstText, infoSecondaryText, upgradeNewCryCost, buyCostPanel, ask, tell,
         missing, notEnothGoldIcon, notEnothCryIcon, notEnothMaterials, buyPanel, itemBack, icon, weaponBackColors,
         YESPressed, NOPressed);
