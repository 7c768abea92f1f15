#pragma once
// Buttons that offer a rewarded video.
#include "engine/core/Component.h"
#include <string>

class Button;
class Image;
class Text;
class UI_AdVideoUniversal;

// One crystal per video, or coins once today's crystals are used up. Only the test scene GaragePieces uses it.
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
    std::string rewardedVideo;      // key of its daily counter
    int rewardCount = 1;
    bool isRewardCry = true;
    bool _isOnClick = false; // a video is playing
};

// Offers a video to double a round's reward. It doesn't grant anything itself: the button only disappears.
class UI_AdsAndReplayBtns : public Component
{
public:
    UI_AdVideoUniversal& adButton();

private:
    void OnCreated() override { adButton(); }
    void AdClicked();
    Ref<UI_AdVideoUniversal> _adButton;
};

// Presses another button after a video has been watched.
class UI_AdsUseBtn : public Component
{
public:
    void ClickOnIt();

private:
    void Complete() const;
    static void Fail();
    Ref<Button> buyBtn;
};
