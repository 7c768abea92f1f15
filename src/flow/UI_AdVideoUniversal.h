#pragma once
#include "engine/core/Component.h"
#include "profile/ResourceCost.h"
#include <functional>
#include <string>

class Button;
class Text;

// Button that offers a reward for watching a video.
class UI_AdVideoUniversal : public Component
{
public:
    using RewardAction = std::function<void()>;
    // Adds a button that fills the parent. It is hidden until RunAdChecker is called. rewardCost: value of the reward,
    // shown beside the description, or null.
    static UI_AdVideoUniversal& InstallAdButton(Object& parent, RewardAction onReward, std::string_view description,
                                                const FullCost* rewardCost, std::string_view newAdKey);
    void SetOnRewardAndKey(RewardAction onReward, std::string_view description, std::string_view newAdKey);
    void SetAdKey(std::string_view newK) { adKey = newK; } // key of the counter in AdManager
    void SetAnimateAppear(bool isAnimated);
    void SetRewardCost(const FullCost* cost);
    void RunAdChecker(); // shows the button, except after its daily limit, in online rounds and in test drives
    void HideButton();

    void AdClicked();
    bool isWordless = false; // only has room for the icon

private:
    void ReciveReward();
    void FailShowAD();
    void DisableButton();
    void DrawAttention(bool on); // animates the text while a video is available
    RewardAction onReward;
    std::string adKey;
    Ref<Text> descriptionText, rewardDecimal;
    Ref<Button> button;
};
