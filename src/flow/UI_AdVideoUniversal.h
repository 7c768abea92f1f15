#pragma once
#include "engine/core/Component.h"
#include "profile/ResourceCost.h"
#include <functional>
#include <string>

class Button;
class Text;

// The button of every offer to watch a video for something.
class UI_AdVideoUniversal : public Component
{
public:
    using RewardAction = std::function<void()>;
    // Fills the parent. What the reward is worth is written beside the description, if it is told.
    static UI_AdVideoUniversal& InstallAdButton(Object& parent, RewardAction onReward, std::string_view description,
                                                const FullCost* rewardCost, std::string_view newAdKey);
    void SetOnRewardAndKey(RewardAction onReward, std::string_view description, std::string_view newAdKey);
    void SetAdKey(std::string_view newK) { adKey = newK; } // of its counter in AdManager
    void SetAnimateAppear(bool isAnimated);                // else it is simply there
    void SetRewardCost(const FullCost* cost);
    void RunAdChecker(); // shows it, unless there is no video for this today, or not in this round
    void HideButton();

    void AdClicked();
    bool isWordless = false; // where there is only room for its picture

private:
    void ReciveReward();
    void FailShowAD();
    void DisableButton();
    void Beckon(bool on); // while there is a video
    RewardAction onReward;
    std::string adKey;
    Ref<Text> descriptionText, rewardDecimal;
    Ref<Button> button;
};
