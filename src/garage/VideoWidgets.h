#pragma once
// Buttons that offer a video and settle everything themselves.
#include "engine/core/Component.h"
#include <string>

class Button;
class Image;
class Text;
class UI_AdVideoUniversal;

// A crystal; when today's are gone, coins.
class UI_WatchRewardedViedeo : public Component
{
public:
    void ClickMe();

private:
    void OnEnabled() override;
    void ShowAd();
    void ReciveReward();
    Ref<Button> button;
    Ref<Text> count, mainText;
    std::vector<Ref<Image>> sprite; // crystal, coin
    std::string rewardedVideo;      // the counter it is watched for
    int rewardCount = 1;
    bool isRewardCry = true;
    bool _isOnClick = false; // one is running
};

// Twice the reward of a round.
class UI_AdsAndReplayBtns : public Component // placed by nobody
{
public:
    UI_AdVideoUniversal& adButton();

private:
    void OnCreated() override { adButton(); }
    void AdClicked();
    Ref<UI_AdVideoUniversal> _adButton;
};

// Presses another button once a video has been watched.
class UI_AdsUseBtn : public Component // placed by nobody
{
public:
    void ClickOnIt();

private:
    void Complete() const;
    static void Fail();
    Ref<Button> buyBtn;
};
