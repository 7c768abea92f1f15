#include "spare/VideoWidgets.h"

#include "app/RealTimeManager.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/AdsController.h"
#include "flow/UI_AdVideoUniversal.h"
#include "older/UI_ConfirmWindow.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

void UI_WatchRewardedViedeo::OnEnabled()
{
    AdManager& today = PlayerScript::playerScript().data.adManager();
    isRewardCry = today.IsCanShowAdToday(AdManager::kShopCry);
    rewardCount = isRewardCry ? 1 : 500;
    rewardedVideo = isRewardCry ? AdManager::kShopCry : AdManager::kShopCoins;
    const bool isThere = today.IsCanShowAdToday(rewardedVideo);
    sprite.at(0)->Owner().SetActive(isThere && isRewardCry);
    sprite.at(1)->Owner().SetActive(isThere && !isRewardCry);
    count->SetText(isThere ? Join(rewardCount) : "");
    mainText->SetKey(isThere ? "ID_sh2_extra_currency" : "ID_sh2_no_reward_video");
    button->interactable = isThere;
}

void UI_WatchRewardedViedeo::ClickMe()
{
    LogInfo("ClickMe on UI_WatchRewardedViedeo");
    if (!std::exchange(_isOnClick, true))
        ShowAd();
}

void UI_WatchRewardedViedeo::ShowAd()
{
    LogInfo("ShowAd ", rewardedVideo);
    const Ref<UI_WatchRewardedViedeo> self = this;
    const auto watched = [self]
    {
        if (self)
            self->ReciveReward();
    };
    const auto cancelled = [self]
    {
        LogInfo("Fail Show Ads");
        if (self)
            self->_isOnClick = false;
        ModalWindows::Message(Texts::Get("ID_sh2_no_video_content"), "");
    };
    AdsController::ShowRewardedVideo(watched, cancelled, rewardedVideo);
}

void UI_WatchRewardedViedeo::ReciveReward()
{
    _isOnClick = false;
    LogInfo("Rewarder Video ReciveReward ", rewardCount, isRewardCry ? " CRY" : " COINS");
    PlayerScript& player = PlayerScript::playerScript();
    if (isRewardCry)
        player.AddCry(rewardCount, false);
    else
        player.AddGold(rewardCount, false);
    OnEnabled();
}

UI_AdVideoUniversal& UI_AdsAndReplayBtns::adButton()
{
    if (!_adButton)
    {
        _adButton = &UI_AdVideoUniversal::InstallAdButton(
            Owner(), [this] { AdClicked(); }, Texts::Get("ID_sh2_extra_loot"), nullptr, AdManager::kDoubleReward);
        _adButton->SetAnimateAppear(true);
    }
    return *_adButton;
}

void UI_AdsAndReplayBtns::AdClicked()
{
    adButton().HideButton();
}

void UI_AdsUseBtn::ClickOnIt()
{
    if (!RealTimeManager::ready())
        return UI_ConfirmWindow::ShowErrorInfo("ID_sh2_connection_lost", "ID_sh2_connect_try_again");
    const auto complete = [self = Ref<UI_AdsUseBtn>(this)]
    {
        if (self)
            self->Complete();
    };
    AdsController::ShowRewardedVideo(complete, Fail, AdManager::kRepaint);
}

void UI_AdsUseBtn::Complete() const
{
    buyBtn->Tap();
}

void UI_AdsUseBtn::Fail()
{
    UI_ConfirmWindow::ShowErrorInfo("ID_sh2_no_video_content", "ID_sh2_no_reward_video");
}

DESCRIBE(UI_WatchRewardedViedeo, Component, button, count, mainText, sprite, ClickMe);
DESCRIBE(UI_AdsAndReplayBtns, Component);
DESCRIBE(UI_AdsUseBtn, Component, buyBtn, ClickOnIt);
