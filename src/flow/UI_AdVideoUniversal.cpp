#include "flow/UI_AdVideoUniversal.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Templates.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/AdsController.h"
#include "modes/GameMissionController.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

UI_AdVideoUniversal& UI_AdVideoUniversal::InstallAdButton(Object& parent, RewardAction onReward,
                                                          std::string_view description, const FullCost* rewardCost,
                                                          std::string_view newAdKey)
{
    UI_AdVideoUniversal& made = Copy(Template<UI_AdVideoUniversal>("UniversalAdButton"), &parent, /*active*/ false);
    made.SetOnRewardAndKey(std::move(onReward), description, newAdKey);
    made.SetRewardCost(rewardCost);
    Rectangle::Of(made.Owner()).Fill();
    return made;
}

void UI_AdVideoUniversal::SetOnRewardAndKey(RewardAction reward, std::string_view description,
                                            std::string_view newAdKey)
{
    onReward = std::move(reward);
    descriptionText->SetText(isWordless ? "" : description);
    SetAdKey(newAdKey);
}

void UI_AdVideoUniversal::SetAnimateAppear(bool isAnimated)
{
    Owner().Get<AnimationPlayer>()->playAtStart = isAnimated;
}

void UI_AdVideoUniversal::SetRewardCost(const FullCost* cost)
{
    rewardDecimal->Owner().SetActive(cost);
    if (!cost)
        return;
    rewardDecimal->icon = cost->isCrystalCost ? "crystal" : "coin";
    rewardDecimal->SetText(Join("+", MoneyFormater::IntToMoneyString(cost->cost)));
}

void UI_AdVideoUniversal::RunAdChecker()
{
    const GameMissionController* round = GameMissionController::Instance();
    Owner().SetActive(PlayerScript::playerScript().data.adManager().IsCanShowAdToday(adKey) &&
                      !(round && (round->isTestCar || round->isNetwork)));
    button->interactable = true;
    DrawAttention(true);
}

void UI_AdVideoUniversal::DrawAttention(bool on)
{
    AnimationPlayer& hop = *descriptionText->Owner().Get<AnimationPlayer>();
    hop.playAtStart = on; // also when the window is shown again
    hop.Restart(hop.clip);
    if (!on)
        hop.Stop(); // at the start of the animation
}

void UI_AdVideoUniversal::HideButton()
{
    Owner().SetActive(false);
}

void UI_AdVideoUniversal::AdClicked()
{
    AudioSystemManager::ClickSound();
    if (!AdsController::IsCanShowRewardedVido())
        return FailShowAD();
    const auto reward = [self = Ref<UI_AdVideoUniversal>(this)] // the button might be destroyed by then
    {
        if (self)
            self->ReciveReward();
    };
    AdsController::ShowRewardedVideo(reward, {}, adKey); // no message if the player closes the video early
}

void UI_AdVideoUniversal::ReciveReward()
{
    HideButton();
    if (onReward)
        onReward();
}

void UI_AdVideoUniversal::FailShowAD()
{
    ModalWindows::Message("", Texts::Get("ID_sh2_no_video_content"),
                          [self = Ref<UI_AdVideoUniversal>(this)]
                          {
                              if (self)
                                  self->DisableButton();
                          });
}

void UI_AdVideoUniversal::DisableButton()
{
    button->interactable = false;
    DrawAttention(false);
    descriptionText->SetKey("ID_sh2_no_reward_video");
}

DESCRIBE(UI_AdVideoUniversal, Component, descriptionText, rewardDecimal, button, isWordless, AdClicked);
