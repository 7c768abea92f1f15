#include "garage/UI_GasRefillWindow.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "engine/core/FirstCopy.h"
#include "engine/interface/Text.h"
#include "flow/AdsController.h"
#include "garage/Purchase.h"
#include "profile/PlayerScript.h"
#include "ui/PriceTag.h"

void UI_GasRefillWindow::ShowWindow(std::function<void()> refiled)
{
    UI_GasRefillWindow& own = FirstCopy(instance, "GasRefill", /*active*/ false);
    const Constants& constants = Constants::instance();
    PriceTag::Show(*own.price, constants.kGasFullRefillCost, /*isCrystals*/ true);
    own.forVideo->SetText(Join("+", constants.kGasRefillAdCount));
    own.forCrystals->SetText(Join("+", constants.kGasRefillHardCount));
    own.onRefiled = std::move(refiled);
    own.Owner().SetActive(true);
}

void UI_GasRefillWindow::Cancel()
{
    LogInfo("Cancel");
    AudioSystemManager::ClickSound("ui_back");
    onRefiled = {};
    Owner().SetActive(false);
}

void UI_GasRefillWindow::Refill(int units)
{
    PlayerScript::playerScript().data.gas().AddGas(units);
    const auto then = onRefiled;
    Cancel(); // first, because the callback can open this window again
    if (then)
        then();
}

void UI_GasRefillWindow::RefillCry()
{
    LogInfo("Cry");
    const Constants& constants = Constants::instance();
    if (Purchase::Pay(constants.kGasFullRefillCost, [&] { Refill(constants.kGasRefillHardCount); }))
        return;
    LogInfo("Cry need more");
    AudioSystemManager::ClickSound("ui_poor");
}

void UI_GasRefillWindow::RefillAd()
{
    LogInfo("Ad");
    AudioSystemManager::ClickSound();
    if (!AdsController::IsCanShowRewardedVido())
        return LogInfo("No Ad Ready");
    AdsController::ShowRewardedVideo([] { instance->Refill(Constants::instance().kGasRefillAdCount); }, {},
                                     "RefillGas");
}

DESCRIBE(UI_GasRefillWindow, Component, price, forVideo, forCrystals, Cancel, RefillCry, RefillAd);
